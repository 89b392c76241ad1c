import type { ScriptLine } from "../../game/builders/command";

/** Formats an error in a script as "file:line: message", followed by the text of the line. */
export const formatLineError = ({ position, text }: ScriptLine, message: string): string =>
  `${position}: ${message}${text && `\n    ${text}`}`;
