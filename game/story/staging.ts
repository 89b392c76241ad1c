import type { Command, Steps } from "../builders/command";
import { callEvent, jump, label } from "../builders/flow";
import { changeMessageSettings, clearMessage } from "../builders/messages";
import { changeBackground, changeScene, setTransition, showCharacter } from "../builders/scenes";
import { waitForTap } from "../builders/system";
import { type CharacterName, characters } from "../database/characters";
import type { Point } from "../geometry";
import { eventUids } from "../names/events";
import type { BackgroundName } from "../names/pictures";
import { type StorySceneName, storyScene } from "../names/scenes";
import { globalNumber, oneBasedIndex } from "../names/variables";

// What the script leaves to the stage hands: settings and transitions that carry no story.

/** The first school day plays in the game scene of "Scene 1", whose branches set their messages anew. */
function isFirstSchoolDay(scene: string): boolean {
  const { parent } = storyScene(scene);
  return scene === "Scene 1" || (parent !== "Chapter 1" && isFirstSchoolDay(parent));
}

/** The place where a scene begins. */
export const showFirstBackground = (scene: StorySceneName, place: BackgroundName): Steps => [
  changeBackground(place),
  isFirstSchoolDay(scene) ? [changeMessageSettings({ autoErase: 1 })] : [],
];

/** Empties the message box before a menu. */
export const clearLastMessage = (scene: StorySceneName): Command =>
  clearMessage({ wait: !isFirstSchoolDay(scene) });

/** On these ways a scene leaves its pictures and texts to the next one. On all others it takes them with it. */
const keepObjectsBetween: Partial<Record<StorySceneName, StorySceneName>> = {
  "Scene 1": "Scene 2",
  "Group Chat": "Scene 5",
};

/** Leaves for another scene for good. */
export function changeStoryScene(scene: StorySceneName, next: StorySceneName): Steps {
  // The prologue waits behind the first school day, which nobody sees, and the log goes on.
  if (scene === "Prologue" && next === "Scene 1") return [changeScene(next, { keepScene: true })];
  return [
    setTransition({ plain: isFirstSchoolDay(scene) }),
    changeScene(next, { keepObjects: keepObjectsBetween[scene] === next }),
  ];
}

/**
 * A called scene comes back by itself. The last command of these leads to a scene that was kept; none is where the story
 * plays them, and they come back like all others.
 */
const scenesWithReturnCommand: readonly StorySceneName[] = [
  "Hear Brother Out",
  "Say It Was Wrong",
  "Ask Brother",
  "Advise Apology",
  "Forget It",
  "Another Time",
];

export const hasReturnCommand = (scene: StorySceneName): boolean => scenesWithReturnCommand.includes(scene);

/** The last line of a road stays on the screen: there is nothing to read on to. */
export const showLastMessage = (message: Command): Steps => [
  changeMessageSettings({ waitAtEnd: 0 }),
  message,
];

/** Behind it a tap asks whether to leave. On "No" all stays as it is, and the next tap asks again. */
export const offerReturnToTitle = (place: string): Steps => [
  label(place),
  waitForTap("left"),
  callEvent(
    "Confirm",
    "Prompt_Ending",
    eventUids["Back to Title"],
    oneBasedIndex(globalNumber("Confirmation Result")),
  ),
  jump(place),
];

const softEntrances: readonly CharacterName[] = ["Julius", "Sebastian"];

export const showStoryCharacter = (name: CharacterName, at: Point): Command =>
  showCharacter(characters[name].uid, at, { softEasing: softEntrances.includes(name) });
