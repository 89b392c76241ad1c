import { LanguageManager } from "../services";
import type { LocalizableText } from "./documents";

/** The text to show for a localizable text. Anything else is given back as it is. */
export function lcs(value: LocalizableText | string): string;
export function lcs<T>(value: T): T | string;
export function lcs(value: unknown): unknown {
  if (!isLocalizable(value)) return value;
  const { lcId, defaultText } = value;
  const text = LanguageManager.string(lcId);
  if (text) return text;
  return typeof defaultText === "object" && "t" in defaultText ? defaultText.t : lcs(defaultText);
}

/** The text under a string id; empty when there is none. */
export function lcsi(id: string | null | undefined): string {
  return (id && LanguageManager.string(id)) || "";
}

/** The text of a message. */
export const lcsm = lcs;

function isLocalizable(value: unknown): value is LocalizableText {
  return typeof value === "object" && value !== null && Boolean((value as LocalizableText).lcId);
}
