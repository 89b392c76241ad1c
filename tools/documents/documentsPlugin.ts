import { execFile } from "node:child_process";
import { existsSync, readFileSync } from "node:fs";
import path from "node:path";
import type { ErrorPayload, Plugin, ViteDevServer } from "vite";
import { parseStartScript } from "../../src/startScript.ts";
import { isProjectFile } from "../projectFiles.ts";
import { fontSheetWithHashes } from "./fontSheet.ts";

/** What the documents are made of. The small pictures are packed beside them. */
const sources = ["game", "public/resources"];

/**
 * Compiles the game's documents before a build, and beside the running game whenever one of their sources changes,
 * comes or goes; then the page starts anew. A mistake stops a build. The running page shows it until it is mended.
 */
export function documents(compile: () => Promise<void> = compileDocuments): Plugin {
  let running: Promise<void> | undefined;
  let isWaiting = false;
  let mistake: ErrorPayload | null = null;

  /** Changes that come while an earlier one is compiled share the next run. */
  const recompileAndReload = async (server: ViteDevServer): Promise<void> => {
    if (isWaiting) return;
    isWaiting = true;
    await running;
    isWaiting = false;
    running = compile().then(
      () => {
        mistake = null;
        server.ws.send({ type: "full-reload" });
      },
      ({ message }: Error) => {
        mistake = { type: "error", err: { message, stack: "" } };
        server.config.logger.error(message);
        server.ws.send(mistake);
      },
    );
    await running;
  };

  return {
    name: "documents",
    async buildStart() {
      if (this.environment.mode !== "build") return;
      await compile().catch(({ message }: Error) => {
        // Thrown, it would drown in the places of the bundler that it came through.
        console.error(message);
        process.exit(1);
      });
    },
    transformIndexHtml: addContentHashes,
    generateBundle() {
      this.emitFile({ type: "asset", fileName: "resources/fonts.css", source: fontSheetWithHashes() });
    },
    configureServer(server) {
      const folders = sources.map((source) => path.join(source, path.sep));
      server.watcher.on("all", (_event, changed) => {
        const file = path.relative(server.config.root, changed);
        if (isProjectFile(file) && folders.some((folder) => file.startsWith(folder)))
          recompileAndReload(server);
      });
      server.ws.on("connection", () => mistake && server.ws.send(mistake));
      // Until then the server tells nothing, not even its address.
      server.config.logger.info("Compiling the story …");
      return recompileAndReload(server).then(() => {});
    },
  };
}

/** Names the files that the page asks for by itself under their marks, so that no cache gives older ones. */
function addContentHashes(html: string): string {
  const file = "public/data/start.js";
  // A mistake may have kept the documents from being compiled.
  if (!existsSync(file)) return html;
  const { build, pictures } = parseStartScript(readFileSync(file, "utf8"));
  const marks = new Map(Object.values(pictures).map(([, , mark, copy]) => [copy, mark]));
  marks.set("data/start.js", build);
  return html.replace(/data\/[\w/]+\.\w+/g, (name) => `${name}?${marks.get(name)}`);
}

/** In a process of its own, so that it reads its sources anew. */
function compileDocuments(): Promise<void> {
  return new Promise((resolve, reject) => {
    execFile(process.execPath, ["tools/run.mjs", "tools/documents/build.ts"], (error, _output, mistakes) => {
      if (error) reject(new Error(mistakes.trim() || error.message));
      else resolve();
    });
  });
}
