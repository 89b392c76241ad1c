/*
 * Builds the single record of game-wide settings, such as the scenes for the intro and the start,
 * the menu pictures, the sounds and the pages for text input. The short helpers before the record
 * build values whose shape repeats in it.
 */
import { dataRecord } from "../builders/document";
import { colour, graphic, localizable } from "../builders/primitives";
import { type PictureName, renamedBackgrounds } from "../names/pictures";
import { type SceneName, sceneUid } from "../names/scenes";

/**
 * Uid and name come from the same argument, so a reference cannot name one scene and point to
 * another.
 */
const scene = (name: SceneName) => ({ scene: { uid: sceneUid(name), name } });
const sound = (name: string) => ({ name, volume: 100, playbackRate: 100 });
/**
 * The title music and both menu sounds share this one object, so a change here affects all three.
 */
const silence = sound("");
/**
 * Used for the title screen, the language screen and the menu background alike.
 */
const builtInMenus = graphic<PictureName>("bg-generic");

/** Settings of the whole game. */
export const systemDocument = dataRecord({
  uid: "2C26A99BK03D7A4EC4SAA29EE1DB000A7E1E",
  category: "system",
  name: "System",
  data: {
    useIntroScene: true,
    introInfo: scene("Title Screen"),
    startInfo: scene("Prologue"),
    cursor: { name: null, hx: 0, hy: 0 },
    titleScreen: builtInMenus,
    languageScreen: builtInMenus,
    menuBackground: builtInMenus,
    titleMusic: silence,
    menuSelectSound: silence,
    menuCancelSound: silence,
    menuTransition: { graphic: graphic(""), vague: 30 },
    // Text codes and commands refer to the items of these three lists by index.
    colors: [colour(59, 59, 59), colour(36, 36, 36)],
    sounds: [sound("door_open_creaky")],
    objectPositions: [
      "Top-Left",
      "Top",
      "Top-Right",
      "Right",
      "Bottom-Right",
      "Bottom",
      "Bottom-Left",
      "Left",
      "Center",
    ].map((name) => ({ name })),
    textInputPages: ["ABCDEFGHIJKLMNOPQRSTUVWXYZ", "abcdefghijklmnopqrstuvwxyz", "0123456789", ""].map(
      (page) => localizable(page),
    ),
    textMacros: [],
    renamedBackgrounds,
  },
});
