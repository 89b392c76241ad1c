/*
 * Turns the names and words of a script line into checked values: scenes, characters, backgrounds,
 * gallery uids and switches. The checks report mistakes through the `ScriptLines` they receive,
 * with advice for correcting the line. Names are looked up with `lines.requireName` in a list of
 * permitted names, and the pictures of characters on the stage are also checked for their file and
 * position.
 */
import { type CharacterName, characters } from "../../game/database/characters";
import { expressionDocuments } from "../../game/database/expressions";
import { galleryUids } from "../../game/database/gallery";
import { type Point, type Size, screenSize } from "../../game/geometry";
import type { BackgroundName } from "../../game/names/pictures";
import type { StorySceneName } from "../../game/names/scenes";
import { globalNumbers, globalSwitch, type Variable } from "../../game/names/variables";
import { findFileNameError, listBackgroundNames, listPictureNames, readPictureSize } from "./pictureFiles";
import type { ScriptLines } from "./ScriptLines";

/** Like `Object.keys`, but keeps the type of the names. */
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
    "each scene is a file in game/story, such as scene-7.txt for Scene 7; to continue at a [label] in this scene, write [jump …] or [choices]",
  );

export const requireCharacter = (lines: ScriptLines, name: string): CharacterName =>
  lines.requireName(
    "character",
    name,
    keysOf(characters),
    "game/database/characters.ts lists all characters; a message without a speaker begins with narrator:",
  );

/**
 * Returns the character `name`. Fails if the character has no picture, or would be outside the screen at this position.
 */
export function requireStageCharacter(lines: ScriptLines, name: string, { x, y }: Point): CharacterName {
  const character = requireCharacter(lines, name);
  const expression = expressionDocuments.find(({ uid }) => uid === characters[character].expression);
  // A character without an expression document, or with an empty `idle` list, leaves `idle`
  // undefined, so the script's writer gets the advice below and not a TypeError. Only the first
  // idle picture counts.
  const [idle] =
    (expression?.items.data as { idle?: { resource: { name: string } }[] } | undefined)?.idle ?? [];
  if (!idle) lines.fail(`"${name}" has no picture; add one in game/database/characters.ts: { picture: "…" }`);
  const picture = idle.resource.name;
  if (!listPictureNames("Characters").has(picture))
    lines.fail(
      findFileNameError("Characters", picture) ??
        `the picture of "${name}" is missing; save it as public/resources/Graphics/Characters/${picture}.png, or correct its name in game/database/characters.ts`,
    );
  // A file that is not a PNG picture has no size; `findPictureErrors` reports it.
  const size = readPictureSize("Characters", picture) ?? screenSize;
  const middle = x + size.width / 2;
  // Sideways the middle of the picture must be on the screen: with a width of 400, an x of -200
  // gives the middle 0 and passes, but -201 gives -1 and fails. Vertically the picture may be
  // partly cut off.
  if (middle < 0 || middle > screenSize.width || y > screenSize.height || y + size.height < 0)
    lines.fail(
      `"${name}" would be outside the screen; for the middle, write [join ${name} ${centeredPosition(size)}]`,
    );
  return character;
}

/**
 * Gives x and y as [join …] expects them, with the picture centred and its lower edge at the
 * bottom of the screen. On a screen of 1280 by 720, a picture of 400 by 600 gets "440 120".
 */
const centeredPosition = ({ width, height }: Size): string =>
  `${(screenSize.width - width) / 2} ${screenSize.height - height}`;

export function requireBackground(lines: ScriptLines, name: string): BackgroundName {
  const all = listBackgroundNames();
  // A problem with the file's name is reported first, because `requireName` below could only say
  // that the background is unknown.
  const fileNameError = !all.includes(name as BackgroundName) && findFileNameError("Backgrounds", name);
  if (fileNameError) lines.fail(fileNameError);
  const advice = "all backgrounds are PNG files in public/resources/Graphics/Backgrounds";
  return lines.requireName("background", name, all, advice);
}

export const requireGalleryUid = (lines: ScriptLines, name: string): string =>
  galleryUids[
    lines.requireName(
      "gallery picture",
      name,
      keysOf(galleryUids),
      "all pictures of the gallery are in game/database/gallery.ts",
    )
  ];

/** Reads the words of a [switch …] or [if …], such as `"Tidak Kerja Kelompok" on`. */
export function readSwitch(lines: ScriptLines, words: string): [Variable<"switch">, boolean] {
  // Accepts straight and curly quotation marks. The state may be missing here: `"A"` gives the
  // name A and an empty state, which `readOnOff` then rejects with its own message.
  const [, name = "", state = ""] =
    /^["“](.*)["”]\s*(\S*)$/.exec(words) ??
    lines.fail(
      'write the name of the switch in quotation marks, then on or off, as in "Tidak Kerja Kelompok" on',
    );
  const advice = "all switches are in game/names/variables.ts";
  return [
    globalSwitch(lines.requireName("switch", name, keysOf(globalNumbers.switch), advice)),
    readOnOff(lines, state),
  ];
}

export function readOnOff(lines: ScriptLines, state: string): boolean {
  if (state !== "on" && state !== "off") lines.fail("this line must end with on] or off]");
  return state === "on";
}
