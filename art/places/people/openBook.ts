import { text } from "../../lib/lettering";
import { area, ink, shape } from "../../lib/svg";

const bindings = {
  terracotta: { fill: "#C8654A", line: "#6E3428", spine: "#8E4434" },
  blue: { fill: "#4F7FA8", line: "#233F5E", spine: "#35618C" },
};

/** Draws an open book from the outside, as seen by somebody opposite its reader. */
export function drawOpenBook(binding: keyof typeof bindings, title = ""): string {
  const { fill, line, spine } = bindings[binding];
  const crease = ink("0,320 0,390 0,450", 8, spine, { start: 1, end: 1 });
  return (
    shape("-96,312* 0,328* 96,312* 100,428* 0,446* -100,428*", {
      fill,
      line,
      lineWidth: 2.6,
      inside: crease + title,
    }) + area("-90,303* 0,320* 90,303* 94,313* 0,330* -94,313*", "#FFF8E8")
  );
}

/** Draws the title of a book that is held upside down. */
export const drawUpsideDownTitle = (title: string): string =>
  `<g transform="translate(47 356) rotate(171)">${text(title, 0, 0, 21, "#FFF6E2", { face: "textBold", anchor: 0.5 })}</g>`;
