import { type CharacterName, characters } from "../../game/database/characters";
import { expressionDocuments } from "../../game/database/expressions";
import { galleryUids } from "../../game/database/gallery";
import { type Point, type Size, screenSize } from "../../game/geometry";
import type { BackgroundName } from "../../game/names/pictures";
import type { StorySceneName } from "../../game/names/scenes";
import { globalNumbers, globalSwitch, type Variable } from "../../game/names/variables";
import { findFileNameError, listBackgroundNames, listPictureNames, readPictureSize } from "./pictureFiles";
import type { ScriptLines } from "./ScriptLines";

// The names that scripts use, each with the place that lists them all.

export const keysOf = <Name extends string>(table: Record<Name, unknown>) => Object.keys(table) as Name[];

export const requireScene = (
  lines: ScriptLines,
  name: string,
  scenes: readonly StorySceneName[],
): StorySceneName =>
  lines.requireName(
    "scene",
    name,
    scenes,
    "each has a file of its name in game/story; to a [label] lead [choices] and [jump]",
  );

export const requireCharacter = (lines: ScriptLines, name: string): CharacterName =>
  lines.requireName(
    "character",
    name,
    keysOf(characters),
    "game/database/characters.ts lists them, and what nobody says begins with narrator:",
  );

/** Somebody who can come on stage there. Figures stand in the middle of their pictures. */
export function requireStageCharacter(lines: ScriptLines, name: string, { x, y }: Point): CharacterName {
  const character = requireCharacter(lines, name);
  const expression = expressionDocuments.find(({ uid }) => uid === characters[character].expression);
  const [idle] =
    (expression?.items.data as { idle?: { resource: { name: string } }[] } | undefined)?.idle ?? [];
  if (!idle) lines.fail(`"${name}" has no picture; game/database/characters.ts can name one`);
  const picture = idle.resource.name;
  if (!listPictureNames("Characters").has(picture))
    lines.fail(
      findFileNameError("Characters", picture) ??
        `the picture of "${name}" is missing: public/resources/Graphics/Characters/${picture}.png`,
    );
  // What is no picture is told with all others.
  const size = readPictureSize("Characters", picture) ?? screenSize;
  const middle = x + size.width / 2;
  if (middle < 0 || middle > screenSize.width || y > screenSize.height || y + size.height < 0)
    lines.fail(`"${name}" would stand outside the screen; ${centeredPosition(size)} is its middle`);
  return character;
}

const centeredPosition = ({ width, height }: Size): string =>
  `${(screenSize.width - width) / 2} ${screenSize.height - height}`;

export function requireBackground(lines: ScriptLines, name: string): BackgroundName {
  const all = listBackgroundNames();
  const strange = !all.includes(name as BackgroundName) && findFileNameError("Backgrounds", name);
  if (strange) lines.fail(strange);
  const where = "public/resources/Graphics/Backgrounds holds them as .png files";
  return lines.requireName("background", name, all, where);
}

export const requireGalleryUid = (lines: ScriptLines, name: string): string =>
  galleryUids[
    lines.requireName("gallery picture", name, keysOf(galleryUids), "game/database/gallery.ts lists them")
  ];

/** What stands behind [switch] and [if]: `"Tidak Kerja Kelompok" on`. */
export function readSwitch(lines: ScriptLines, words: string): [Variable<"switch">, boolean] {
  const [, name = "", state = ""] =
    /^["“](.*)["”]\s*(\S*)$/.exec(words) ?? lines.fail('a switch looks like this: "Tidak Kerja Kelompok" on');
  const where = "game/names/variables.ts lists them";
  return [
    globalSwitch(lines.requireName("switch", name, keysOf(globalNumbers.switch), where)),
    readOnOff(lines, state),
  ];
}

export function readOnOff(lines: ScriptLines, state: string): boolean {
  if (state !== "on" && state !== "off") lines.fail("on or off belongs at the end");
  return state === "on";
}
