import type { FirstDocuments } from "./firstDocuments";

/** The script that brings the first documents. It holds them as a text, which browsers read faster than a script. */
export function writeStartScript(documents: object): string {
  return `$DOCUMENTS = JSON.parse(${JSON.stringify(JSON.stringify(documents))});\n`;
}

/** What that script brings, without running it. */
export function readStartScript(script: string): FirstDocuments {
  return JSON.parse(JSON.parse(script.slice(script.indexOf("(") + 1, script.lastIndexOf(")"))));
}
