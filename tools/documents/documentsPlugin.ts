import { execFile } from "node:child_process";
import { existsSync, readFileSync } from "node:fs";
import path from "node:path";
import type { ErrorPayload, Plugin, ViteDevServer } from "vite";
import { parseStartScript } from "../../src/startScript.ts";
import { isProjectFile } from "../projectFiles.ts";
import { fontSheetWithHashes } from "./fontSheet.ts";

/**
 * Folders from which the documents are compiled. The pictures are included, because the build also stores their sizes.
 */
const sources = ["game", "public/resources"];

/**
 * Vite plugin that compiles the game's documents: before a build, and in `npm run dev` after every change of their
 * sources, followed by a reload of the page. A mistake in the sources stops a build. In `npm run dev`, the page shows
 * the error until the mistake is corrected.
 */
export function documents(compile: () => Promise<void> = compileDocuments): Plugin {
  let running: Promise<void> | undefined;
  let isWaiting = false;
  let lastError: ErrorPayload | null = null;

  /** Compiles the documents and reloads the page. Changes during a compilation are compiled together after it. */
  const recompileAndReload = async (server: ViteDevServer): Promise<void> => {
    if (isWaiting) return;
    isWaiting = true;
    await running;
    isWaiting = false;
    running = compile().then(
      () => {
        lastError = null;
        server.ws.send({ type: "full-reload" });
      },
      ({ message }: Error) => {
        lastError = { type: "error", err: { message, stack: "" } };
        server.config.logger.error(message);
        server.ws.send(lastError);
      },
    );
    await running;
  };

  return {
    name: "documents",
    async buildStart() {
      if (this.environment.mode !== "build") return;
      await compile().catch(({ message }: Error) => {
        // Prints the message instead of throwing the error, because the bundler would hide the message in a stack
        // trace.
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
      server.ws.on("connection", () => lastError && server.ws.send(lastError));
      // Explain the delay, because the server prints its address only after the first compilation.
      server.config.logger.info("Compiling the story …");
      return recompileAndReload(server).then(() => {});
    },
  };
}

/** Adds content hashes to the URLs of the files that the page preloads, so that caches do not return old versions. */
function addContentHashes(html: string): string {
  const file = "public/data/start.js";
  // The file does not exist if the documents have a mistake and were never compiled.
  if (!existsSync(file)) return html;
  const { build, pictures } = parseStartScript(readFileSync(file, "utf8"));
  const hashes = new Map(Object.values(pictures).map(([, , hash, copy]) => [copy, hash]));
  hashes.set("data/start.js", build);
  return html.replace(/data\/[\w/]+\.\w+/g, (name) => `${name}?${hashes.get(name)}`);
}

/** Compiles the documents in a new process, because this one would reuse the old versions of the imported sources. */
function compileDocuments(): Promise<void> {
  return new Promise((resolve, reject) => {
    execFile(process.execPath, ["tools/run.mjs", "tools/documents/build.ts"], (error, _output, errors) => {
      if (error) reject(new Error(errors.trim() || error.message));
      else resolve();
    });
  });
}
