import { createHash } from "node:crypto";
import { defineConfig, type Plugin } from "vite";
import { documents } from "./tools/documents/documentsPlugin.ts";

/**
 * Replaces the module script of the built page with a classic script. A phone app opens the page from packaged files,
 * from which browsers do not load module scripts.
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
          .replace(
            "<head>",
            `<head>\n    <script id="game" defer fetchpriority="high" charset="utf-8" ${address}></script>`,
          );
      },
    },
  };
}

/** Adds hashes of the page's inline scripts to its security policy, so that browsers run no other inline scripts. */
function scriptPolicy(): Plugin {
  return {
    name: "script-policy",
    transformIndexHtml: {
      order: "post",
      handler(html) {
        // Browsers hash scripts with LF line ends, even if the file has CRLF.
        const hashes = [...html.replaceAll("\r\n", "\n").matchAll(/<script>(.*?)<\/script>/gs)].map(
          ([, script = ""]) => `'sha256-${createHash("sha256").update(script).digest("base64")}'`,
        );
        return html.replace("script-src 'self'", (start) => [start, ...hashes].join(" "));
      },
    },
  };
}

/**
 * Runs the code of the compression package at its first use instead of at the start. Creating its tables takes 40 ms on
 * a cheap phone, which would delay the title screen.
 */
function lazyCompression(): Plugin {
  const [lazyModule, fullModule] = ["\0lazy-compression", "\0compression"];
  const functions = ["strFromU8", "strToU8", "unzipSync", "unzlibSync", "zlibSync"];
  return {
    name: "lazy-compression",
    apply: "build",
    enforce: "pre",
    resolveId: (id, importer) =>
      id === "fflate" && importer !== fullModule ? lazyModule : id === fullModule ? fullModule : null,
    load(id) {
      if (id === fullModule) return `export { ${functions} } from "fflate";`;
      if (id !== lazyModule) return null;
      return functions
        .map((name) => `export const ${name} = (...args) => require("${fullModule}").${name}(...args);`)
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
    // The licenses of the packages in the bundle require this file.
    license: { fileName: "LICENSES.md" },
    rolldownOptions: {
      output: { format: "iife", entryFileNames: "assets/veyla-[hash].js" },
      // Do not warn that compiling the documents takes most of the build time.
      checks: { bundlerTimings: false },
    },
  },
});
