import { LanguageManager } from "../services";
import type { LocalizableText } from "./documents";
import { splitAtBreaks } from "./messageParts";

/** Returns a localizable text in the current language. Any other value is returned unchanged. */
export function lcs(value: LocalizableText | string): string;
export function lcs<T>(value: T): T | string;
export function lcs(value: unknown): unknown {
  if (!isLocalizable(value)) return value;
  return value.part === undefined ? wholeText(value) : (findPart(value, value.part) ?? "");
}

/** Whether the current language has a text for this part of a message. A translation can have fewer parts. */
export function hasPart(value: unknown): boolean {
  return !isLocalizable(value) || value.part === undefined || findPart(value, value.part) !== undefined;
}

/**
 * Returns a part of a message in the current language. `part` is the index of a part in the default language. If the
 * translation has more parts, the last part contains the rest. If it has fewer parts, the first ones are missing,
 * because a question may follow the last one.
 */
function findPart(message: LocalizableText, part: number): string | undefined {
  const parts = splitAtBreaks(String(wholeText(message) ?? "")).map(({ text }) => text);
  const count = splitAtBreaks(String(defaultText(message) ?? "")).length;
  const index = part - Math.max(count - parts.length, 0);
  return part === count - 1 ? parts.slice(index).join("\n") : parts[index];
}

function wholeText(value: LocalizableText): unknown {
  return LanguageManager.string(value.lcId) || fallbackText(value);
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
