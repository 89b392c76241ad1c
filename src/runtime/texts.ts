import { LanguageManager } from "../services";
import type { LocalizableText } from "./documents";
import { splitAtBreaks } from "./messageParts";

/** Returns a localizable text in the current language. Any other value is returned unchanged. */
export function lcs(value: LocalizableText | string): string;
export function lcs<T>(value: T): T | string;
export function lcs(value: unknown): unknown {
  if (!isLocalizable(value)) return value;
  const text = LanguageManager.string(value.lcId) || fallbackText(value);
  return value.part === undefined ? text : (splitAtBreaks(String(text ?? ""))[value.part]?.text ?? "");
}

/** Returns a localizable text in the default language. The text is not split into parts. */
export function defaultText(value: unknown): unknown {
  return isLocalizable(value) ? LanguageManager.stringFromDefault(value.lcId) || fallbackText(value) : value;
}

function fallbackText({ defaultText }: LocalizableText): unknown {
  return defaultText && typeof defaultText === "object" && "t" in defaultText
    ? defaultText.t
    : lcs(defaultText);
}

/** Returns the text for an id in the current language, or an empty text if the id is unknown. */
export function lcsi(id: string | null | undefined): string {
  return (id && LanguageManager.string(id)) || "";
}

/** Another name of `lcs` for host pages. */
export const lcsm = lcs;

/** Returns a localizable text in the current language, always as a string. A missing text is empty. */
export const textOf = (value: unknown): string => String(lcs(value) ?? "");

export function isLocalizable(value: unknown): value is LocalizableText {
  return typeof value === "object" && value !== null && Boolean((value as LocalizableText).lcId);
}
