import { type Choice, type MenuRow, playSceneFromMenu, showChoiceRows } from "../../game/builders/choices";
import type { Steps } from "../../game/builders/command";
import { type Rect, screenSize } from "../../game/geometry";
import { type StorySceneName, sceneUid } from "../../game/names/scenes";
import { requireReadableChoice, requireReadableMenuRow } from "./checkText";
import type { Labels } from "./Labels";
import { replaceNoBreakSpaces, type ScriptLines } from "./ScriptLines";
import { requireScene } from "./scriptNames";

/** A fourth row would be hidden by the message box. */
const maxMenuRows = 3;
export const rowExample =
  'an answer looks like this: > "Mau." -> Drink Cola (a scene, below [menu]) or > "Mau." -> minum (a label, below [choices])';
/** Matches the uid of a scene that is not written yet. A row can contain this uid instead of a scene's name. */
const unwrittenScene = /^[0-9A-F]{36}$/;

/** Compiles the rows below [menu], such as `> "Mau. Makasih, ya." -> Drink Cola`. */
export function compileMenu(lines: ScriptLines, scenes: readonly StorySceneName[]): Steps {
  const rows = readRows(lines, (text, target): MenuRow => {
    requireReadableMenuRow(text, lines);
    if (target === '""') return { text, sceneUid: "" };
    if (unwrittenScene.test(target)) return { text, sceneUid: target };
    return { text, sceneUid: sceneUid(requireScene(lines, target, scenes)) };
  });
  if (rows.length > maxMenuRows) lines.fail(`a [menu] can have at most ${maxMenuRows} answers`);
  return playSceneFromMenu(rows);
}

/**
 * Compiles the rows below [choices], such as `> "Kita butuh uangnya, Ma." -> alasan @ 306 388 608 50`. The position and
 * size after `@` are optional.
 */
export function compileChoices(lines: ScriptLines, labels: Labels): Steps {
  const above: Choice[] = [];
  const rows = readRows(lines, (text, target): Choice => {
    const [label = "", numbers] = target.split(/\s*@\s*/);
    if (label === '""')
      lines.fail(
        'only an answer of a [menu] can have the target ""; write the name of a label, as in > "Mau." -> minum',
      );
    const area = numbers === undefined ? undefined : readArea(lines, numbers);
    requireReadableChoice(text, area, lines);
    const row = { text, label: labels.addReference(label, rowExample), area };
    requireFreePosition(row, above, lines);
    above.push(row);
    return row;
  });
  return showChoiceRows(rows);
}

/**
 * Fails if a row is partly outside the screen or overlaps a row above. Also fails if only some rows have a position.
 */
function requireFreePosition({ area }: Choice, above: readonly Choice[], lines: ScriptLines): void {
  if (above[0] && !above[0].area !== !area)
    lines.fail("write a position after @ for all of these answers, or for none of them");
  if (!area) return;
  const { width, height } = screenSize;
  if (area.x + area.width > width || area.y + area.height > height)
    lines.fail(`the whole answer must be on the screen, which is ${width} wide and ${height} high`);
  const covered = above.find((row) => row.area && isOverlapping(row.area, area));
  if (covered) lines.fail(`the answer overlaps the answer "${covered.text}"; change its position or size`);
}

const isOverlapping = (a: Rect, b: Rect): boolean =>
  a.x < b.x + b.width && b.x < a.x + a.width && a.y < b.y + b.height && b.y < a.y + a.height;

function readArea(lines: ScriptLines, numbers: string): Rect {
  if (!/^\d+ \d+ \d+ \d+$/.test(numbers))
    lines.fail(
      "write four numbers after @, with one space between them, as in @ 306 388 608 50: distance from the left, distance from the top, width and height",
    );
  const [x = 0, y = 0, width = 0, height = 0] = numbers.split(" ").map(Number);
  return { x, y, width, height };
}

function readRows<Row>(lines: ScriptLines, read: (text: string, target: string) => Row): Row[] {
  const rows: Row[] = [];
  while (lines.peek()?.startsWith(">")) {
    const row = lines.tryToRead(() => {
      // Some editors replace straight quotes and arrows with typographic ones.
      const [, text = "", target = ""] =
        /^>\s*["“](.+)["”]\s*(?:->|→)\s*(.+)$/.exec(lines.readLine()!) ?? lines.fail(rowExample);
      return read(text.replaceAll("\\n", "\n"), replaceNoBreakSpaces(target));
    });
    if (row) rows.push(row);
  }
  if (rows.length > 0) return rows;
  lines.throwCollectedErrors();
  // Read the next line, which is probably a mistyped row, so that the error quotes it.
  if (lines.peek()) lines.readLine();
  return lines.fail(`the answers must be directly below [menu] or [choices]; ${rowExample}`);
}
