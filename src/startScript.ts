import type { PreloadedDocuments } from "./preloadedDocuments";

/** Returns a script that defines the documents as JSON, which browsers parse faster than JavaScript. */
export function createStartScript(documents: object): string {
  return `$DOCUMENTS = JSON.parse(${JSON.stringify(JSON.stringify(documents))});\n`;
}

/** Returns the documents in a start script without running the script. */
export function parseStartScript(script: string): PreloadedDocuments {
  return JSON.parse(JSON.parse(script.slice(script.indexOf("(") + 1, script.lastIndexOf(")"))));
}
