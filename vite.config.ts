import { createHash } from "node:crypto";
import { defineConfig, type Plugin } from "vite";
import { documents } from "./tools/documents/documentsPlugin.ts";

/** A phone shell opens the page from packaged files, where browsers refuse module scripts. */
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
          .replace(
            "<head>",
            `<head>\n    <script id="game" defer fetchpriority="high" charset="utf-8" ${address}></script>`,
          );
      },
    },
  };
}

/** Lets the page's own scripts run, and none that gets into it later. */
function scriptPolicy(): Plugin {
  return {
    name: "script-policy",
    transformIndexHtml: {
      order: "post",
      handler(html) {
        // Browsers hash a script with LF line ends, whatever its file has.
        const hashes = [...html.replaceAll("\r\n", "\n").matchAll(/<script>(.*?)<\/script>/gs)].map(
          ([, script = ""]) => `'sha256-${createHash("sha256").update(script).digest("base64")}'`,
        );
        return html.replace("script-src 'self'", (start) => [start, ...hashes].join(" "));
      },
    },
  };
}

/**
 * Evaluates the package that packs texts when it is first used: the tables that it makes take a cheap phone 40 ms, for
 * which the title would wait.
 */
function lazyCompression(): Plugin {
  const [late, whole] = ["\0late-packing", "\0packing"];
  const functions = ["strFromU8", "strToU8", "unzipSync", "unzlibSync", "zlibSync"];
  return {
    name: "late-packing",
    apply: "build",
    enforce: "pre",
    resolveId: (id, importer) => (id === "fflate" && importer !== whole ? late : id === whole ? whole : null),
    load(id) {
      if (id === whole) return `export { ${functions} } from "fflate";`;
      if (id !== late) return null;
      return functions
        .map((name) => `export const ${name} = (...args) => require("${whole}").${name}(...args);`)
        .join("\n");
    },
  };
}

export default defineConfig({
  appType: "mpa",
  base: "./",
  plugins: [documents(), lazyCompression(), classicScript(), scriptPolicy()],
  build: {
    target: ["safari15", "chrome91", "firefox90"],
    modulePreload: false,
    chunkSizeWarningLimit: 2000,
    // What the packages inside the script ask for.
    license: { fileName: "LICENSES.md" },
    rolldownOptions: {
      output: { format: "iife", entryFileNames: "assets/veyla-[hash].js" },
      // Compiling the documents is most of a build, and no fault.
      checks: { bundlerTimings: false },
    },
  },
});
