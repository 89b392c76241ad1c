import { type Choice, choices, type MenuRow, menu } from "../../game/builders/choices";
import type { Steps } from "../../game/builders/command";
import { type Rect, screenSize } from "../../game/geometry";
import { type StorySceneName, sceneUid } from "../../game/names/scenes";
import { checkChoice, checkMenuRow } from "./checkText";
import type { Labels } from "./Labels";
import { plainWords, type ScriptLines } from "./ScriptLines";
import { findScene } from "./scriptNames";

/** A fourth row would lie under the message box. */
const mostMenuRows = 3;
export const rowForm = 'a row looks like this: > "Mau." -> Drink Cola';
/** A uid that no scene has stands for a scene that is still to be written: the row plays nothing. */
const unwrittenScene = /^[0-9A-F]{36}$/;

/** Rows such as `> "Mau. Makasih, ya." -> Drink Cola`. */
export function readMenu(lines: ScriptLines, scenes: readonly StorySceneName[]): Steps {
  const rows = readRows(lines, (text, target): MenuRow => {
    checkMenuRow(text, lines);
    if (target === '""') return { text, sceneUid: "" };
    if (unwrittenScene.test(target)) return { text, sceneUid: target };
    return { text, sceneUid: sceneUid(findScene(lines, target, scenes)) };
  });
  if (rows.length > mostMenuRows) lines.fail(`a menu holds ${mostMenuRows} rows at most`);
  return menu(rows);
}

/** Rows such as `> "Kita butuh uangnya, Ma." -> alasan @ 306 388 608 50`; the place is optional. */
export function readChoices(lines: ScriptLines, labels: Labels): Steps {
  const above: Choice[] = [];
  const rows = readRows(lines, (text, target): Choice => {
    const [label = "", place] = target.split(/\s*@\s*/);
    const area = place === undefined ? undefined : readArea(lines, place);
    checkChoice(text, area, lines);
    const row = { text, label: labels.target(label), area };
    checkPlace(row, above, lines);
    above.push(row);
    return row;
  });
  return choices(rows);
}

/** A row that no finger finds, or that hides another one. */
function checkPlace({ area }: Choice, above: readonly Choice[], lines: ScriptLines): void {
  if (above[0] && !above[0].area !== !area)
    lines.fail("where one row has a place of its own behind @, all of them need one");
  if (!area) return;
  const { width, height } = screenSize;
  if (area.x + area.width > width || area.y + area.height > height)
    lines.fail(`the row leaves the screen, which is ${width} wide and ${height} high`);
  const covered = above.find((row) => row.area && overlap(row.area, area));
  if (covered) lines.fail(`the row lies on another one: "${covered.text}"`);
}

const overlap = (a: Rect, b: Rect): boolean =>
  a.x < b.x + b.width && b.x < a.x + a.width && a.y < b.y + b.height && b.y < a.y + a.height;

function readArea(lines: ScriptLines, place: string): Rect {
  if (!/^\d+ \d+ \d+ \d+$/.test(place))
    lines.fail("behind @ belong x, y, width and height: @ 306 388 608 50");
  const [x = 0, y = 0, width = 0, height = 0] = place.split(" ").map(Number);
  return { x, y, width, height };
}

function readRows<Row>(lines: ScriptLines, read: (text: string, target: string) => Row): Row[] {
  const rows: Row[] = [];
  while (lines.peek()?.startsWith(">")) {
    const row = lines.tryToRead(() => {
      // Some editors turn quotes and arrows into signs of their own.
      const [, text = "", target = ""] =
        /^>\s*["“](.+)["”]\s*(?:->|→)\s*(.+)$/.exec(lines.take()!) ?? lines.fail(rowForm);
      return read(text.replaceAll("\\n", "\n"), plainWords(target));
    });
    if (row) rows.push(row);
  }
  if (rows.length > 0) return rows;
  lines.stopAtFaults();
  // Mostly what was meant to be the first one.
  if (lines.peek()) lines.take();
  return lines.fail(`rows belong right below a menu; ${rowForm}`);
}
