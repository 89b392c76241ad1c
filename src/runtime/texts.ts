import { LanguageManager } from "../services";
import type { LocalizableText } from "./documents";
import { splitAtBreaks } from "./messageParts";

/** The text to show for a localizable text. Anything else is given back as it is. */
export function lcs(value: LocalizableText | string): string;
export function lcs<T>(value: T): T | string;
export function lcs(value: unknown): unknown {
  if (!isLocalizable(value)) return value;
  const text = LanguageManager.string(value.lcId) || fallbackText(value);
  return value.part === undefined ? text : (splitAtBreaks(String(text ?? ""))[value.part]?.text ?? "");
}

/** The same, whole and in the default language. */
export function defaultText(value: unknown): unknown {
  return isLocalizable(value) ? LanguageManager.stringFromDefault(value.lcId) || fallbackText(value) : value;
}

function fallbackText({ defaultText }: LocalizableText): unknown {
  return defaultText && typeof defaultText === "object" && "t" in defaultText
    ? defaultText.t
    : lcs(defaultText);
}

/** The text under a string id; empty when there is none. */
export function lcsi(id: string | null | undefined): string {
  return (id && LanguageManager.string(id)) || "";
}

/** The text of a message. */
export const lcsm = lcs;

/** What the player reads of a text that may be missing: then nothing. */
export const textOf = (value: unknown): string => String(lcs(value) ?? "");

export function isLocalizable(value: unknown): value is LocalizableText {
  return typeof value === "object" && value !== null && Boolean((value as LocalizableText).lcId);
}
