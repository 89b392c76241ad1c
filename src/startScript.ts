import type { PreloadedDocuments } from "./preloadedDocuments";

/** The script that brings the first documents. It holds them as a text, which browsers read faster than a script. */
export function createStartScript(documents: object): string {
  return `$DOCUMENTS = JSON.parse(${JSON.stringify(JSON.stringify(documents))});\n`;
}

/** What that script brings, without running it. */
export function parseStartScript(script: string): PreloadedDocuments {
  return JSON.parse(JSON.parse(script.slice(script.indexOf("(") + 1, script.lastIndexOf(")"))));
}
