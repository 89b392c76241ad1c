import { spawn } from "node:child_process";
import { defineConfig, type Plugin } from "vite";

/** Compiles the game's documents before a build or the first page, and again whenever one of them changes. */
function documents(): Plugin {
  let running: Promise<void> | undefined;
  const compile = (): Promise<void> => {
    running ??= new Promise<void>((resolve, reject) => {
      const child = spawn(process.execPath, ["tools/run.mjs", "tools/documents/build.ts"], {
        stdio: "inherit",
      });
      child.on("exit", (code) =>
        code === 0 ? resolve() : reject(new Error("the documents do not compile")),
      );
    }).finally(() => {
      running = undefined;
    });
    return running;
  };
  return {
    name: "documents",
    buildStart: compile,
    configureServer(server) {
      server.watcher.add("game");
      server.watcher.on("change", (file) => {
        if (!/[\\/]game[\\/]/.test(file)) return;
        compile().then(
          () => server.ws.send({ type: "full-reload" }),
          (error: Error) => server.config.logger.error(error.message),
        );
      });
    },
  };
}

/**
 * A phone shell opens the page from packaged files, where browsers refuse module scripts. The script is the first
 * thing that the page asks for: everything else waits for it.
 */
function classicScript(): Plugin {
  return {
    name: "classic-script",
    apply: "build",
    transformIndexHtml: {
      order: "post",
      handler(html) {
        const [tag = "", address] =
          /\s*<script type="module" crossorigin (src="[^"]+")><\/script>/.exec(html) ?? [];
        return html
          .replace(tag, "")
          .replace("<head>", `<head>\n    <script defer fetchpriority="high" ${address}></script>`);
      },
    },
  };
}

export default defineConfig({
  appType: "mpa",
  base: "./",
  plugins: [documents(), classicScript()],
  build: {
    target: "es2022",
    modulePreload: false,
    chunkSizeWarningLimit: 2000,
    rolldownOptions: { output: { format: "iife", entryFileNames: "assets/veyla-[hash].js" } },
  },
});
