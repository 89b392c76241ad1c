const PAGE_MARK = "{P}";
const CLEAR_MARK = "{CP}";

/** What is shown of a message at a time. */
interface MessagePart {
  text: string;
  /** The parts before it are taken away first. */
  isFresh: boolean;
}

/** "A{P}B{CP}C" shows A, then B, takes both away and shows C. */
export function messageParts(text: string): MessagePart[] {
  return text.split(CLEAR_MARK).flatMap((screen, index) =>
    screen.split(PAGE_MARK).map((page, pageIndex) => ({
      text: pageIndex === 0 ? page : page.replace("\n", ""),
      isFresh: index > 0 && pageIndex === 0,
    })),
  );
}
