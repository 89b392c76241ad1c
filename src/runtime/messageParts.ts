const PAGE_BREAK = "{P}";
const CLEARING_BREAK = "{CP}";

/** Section of a message between two page breaks. */
interface MessagePart {
  text: string;
  /** Whether the earlier parts disappear before this one is shown. */
  clearsEarlierParts: boolean;
}

/** Splits a message at its page breaks. "A{P}B{CP}C" shows A, adds B, clears both and shows C. */
export function splitAtBreaks(text: string): MessagePart[] {
  return text.split(CLEARING_BREAK).flatMap((screen, index) =>
    screen.split(PAGE_BREAK).map((page, pageIndex) => ({
      text: pageIndex === 0 ? page : page.replace("\n", ""),
      clearsEarlierParts: index > 0 && pageIndex === 0,
    })),
  );
}
