import { defineConfig, type Plugin } from "vite";
import { documents } from "./tools/documents/documentsPlugin.ts";

/**
 * A phone shell opens the page from packaged files, where browsers refuse module scripts. Only the documents go
 * before it: everything else waits for it.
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
            /<script defer .*/,
            (start) => `${start}\n    <script defer fetchpriority="high" ${address}></script>`,
          );
      },
    },
  };
}

export default defineConfig({
  appType: "mpa",
  base: "./",
  plugins: [documents(), classicScript()],
  build: {
    target: ["safari15", "chrome91", "firefox90"],
    modulePreload: false,
    chunkSizeWarningLimit: 2000,
    // What the packages inside the script ask for.
    license: { fileName: "LICENSES.md" },
    rolldownOptions: { output: { format: "iife", entryFileNames: "assets/veyla-[hash].js" } },
  },
});
