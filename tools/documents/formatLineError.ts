import type { ScriptLine } from "../../game/builders/command";

/** A fault of a script, with the line that has it. */
export const formatLineError = ({ position: place, text }: ScriptLine, fault: string): string =>
  `${place}: ${fault}${text && `\n    ${text}`}`;
