import { spawn } from "node:child_process";
import path from "node:path";
import type { Plugin, ViteDevServer } from "vite";

const SOURCES = "game";

/**
 * Compiles the game's documents before a build or the first page, and again whenever one of their sources changes,
 * comes or goes; then the page starts anew. Sources that do not compile are told, and the page stays as it is.
 */
export function documents(compile: () => Promise<void> = compileDocuments): Plugin {
  let compiled: Promise<void> | undefined;
  let isWaiting = false;

  /** Changes that come while an earlier one is compiled share the next run. */
  const recompile = async (server: ViteDevServer): Promise<void> => {
    if (isWaiting) return;
    isWaiting = true;
    await compiled?.catch(() => {});
    isWaiting = false;
    compiled = compile();
    try {
      await compiled;
      server.ws.send({ type: "full-reload" });
    } catch (error) {
      server.config.logger.error((error as Error).message);
    }
  };

  return {
    name: "documents",
    buildStart: () => {
      compiled ??= compile();
      return compiled;
    },
    configureServer(server) {
      const folder = path.join(server.config.root, SOURCES, path.sep);
      server.watcher.on("all", (_event, file) => {
        if (path.resolve(file).startsWith(folder)) recompile(server);
      });
    },
  };
}

function compileDocuments(): Promise<void> {
  return new Promise((resolve, reject) => {
    const child = spawn(process.execPath, ["tools/run.mjs", "tools/documents/build.ts"], {
      stdio: "inherit",
    });
    child.on("exit", (code) => (code === 0 ? resolve() : reject(new Error("the documents do not compile"))));
  });
}
