import { type Choice, type MenuRow, showChoiceRows, showMenu } from "../../game/builders/choices";
import type { Steps } from "../../game/builders/command";
import { type Rect, screenSize } from "../../game/geometry";
import { type StorySceneName, sceneUid } from "../../game/names/scenes";
import { requireReadableChoice, requireReadableMenuRow } from "./checkText";
import type { Labels } from "./Labels";
import { replaceNoBreakSpaces, type ScriptLines } from "./ScriptLines";
import { requireScene } from "./scriptNames";

/** A fourth row would lie under the message box. */
const maxMenuRows = 3;
export const rowExample = 'a row looks like this: > "Mau." -> Drink Cola';
/** A uid that no scene has stands for a scene that is still to be written: the row plays nothing. */
const unwrittenScene = /^[0-9A-F]{36}$/;

/** Rows such as `> "Mau. Makasih, ya." -> Drink Cola`. */
export function compileMenu(lines: ScriptLines, scenes: readonly StorySceneName[]): Steps {
  const rows = readRows(lines, (text, target): MenuRow => {
    requireReadableMenuRow(text, lines);
    if (target === '""') return { text, sceneUid: "" };
    if (unwrittenScene.test(target)) return { text, sceneUid: target };
    return { text, sceneUid: sceneUid(requireScene(lines, target, scenes)) };
  });
  if (rows.length > maxMenuRows) lines.fail(`a menu holds ${maxMenuRows} rows at most`);
  return showMenu(rows);
}

/** Rows such as `> "Kita butuh uangnya, Ma." -> alasan @ 306 388 608 50`; the place is optional. */
export function compileChoices(lines: ScriptLines, labels: Labels): Steps {
  const above: Choice[] = [];
  const rows = readRows(lines, (text, target): Choice => {
    const [label = "", place] = target.split(/\s*@\s*/);
    const area = place === undefined ? undefined : readArea(lines, place);
    requireReadableChoice(text, area, lines);
    const row = { text, label: labels.addReference(label), area };
    requireFreePosition(row, above, lines);
    above.push(row);
    return row;
  });
  return showChoiceRows(rows);
}

/** A row that no finger finds, or that hides another one. */
function requireFreePosition({ area }: Choice, above: readonly Choice[], lines: ScriptLines): void {
  if (above[0] && !above[0].area !== !area)
    lines.fail("where one row has a place of its own behind @, all of them need one");
  if (!area) return;
  const { width, height } = screenSize;
  if (area.x + area.width > width || area.y + area.height > height)
    lines.fail(`the row leaves the screen, which is ${width} wide and ${height} high`);
  const covered = above.find((row) => row.area && isOverlapping(row.area, area));
  if (covered) lines.fail(`the row lies on another one: "${covered.text}"`);
}

const isOverlapping = (a: Rect, b: Rect): boolean =>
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
        /^>\s*["“](.+)["”]\s*(?:->|→)\s*(.+)$/.exec(lines.readLine()!) ?? lines.fail(rowExample);
      return read(text.replaceAll("\\n", "\n"), replaceNoBreakSpaces(target));
    });
    if (row) rows.push(row);
  }
  if (rows.length > 0) return rows;
  lines.throwCollectedErrors();
  // Mostly what was meant to be the first one.
  if (lines.peek()) lines.readLine();
  return lines.fail(`rows belong right below a menu; ${rowExample}`);
}
