import { type Command, flatten, type Steps } from "../builders/command";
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

// Settings and transitions that the build adds to the story scripts, so that writers do not have to repeat them.

/** Whether a scene is "Scene 1" or one of its branches, which have their own message settings and transitions. */
function isFirstSchoolDay(scene: string): boolean {
  const { parent } = storyScene(scene);
  return scene === "Scene 1" || (parent !== "Chapter 1" && isFirstSchoolDay(parent));
}

/** Shows the first background of a scene. On the first school day, also sets the message settings. */
export const showFirstBackground = (scene: StorySceneName, name: BackgroundName): Steps => [
  changeBackground(name),
  isFirstSchoolDay(scene) ? [changeMessageSettings({ autoErase: 1 })] : [],
];

/** Fades out the last message before a menu or choices. */
export const clearLastMessage = (scene: StorySceneName): Command =>
  clearMessage({ wait: !isFirstSchoolDay(scene) });

/**
 * Clears the last message before choices. Otherwise, the message would stay visible, and the next one would continue its
 * text. On the first school day, Steven's "…" is continued on purpose. After other commands than a message or a label,
 * the message has already disappeared, and clearing it again would only delay the choices.
 */
export function clearMessagesBeforeChoices(scene: StorySceneName, steps: Steps): Steps {
  if (isFirstSchoolDay(scene)) return steps;
  return flatten(steps).map((step, index, all) => {
    const previous = all[index - 1]?.id;
    const needsClear = step.id === "vn.Choice" && (previous === "gs.ShowMessage" || previous === "gs.Label");
    return needsClear ? [{ ...step, ...clearLastMessage(scene), indent: step.indent }, step] : step;
  });
}

/** Scene changes that keep the pictures, texts and videos, as `from: to`. All others remove them. */
const keepObjectsBetween: Partial<Record<StorySceneName, StorySceneName>> = {
  "Scene 1": "Scene 2",
  "Group Chat": "Scene 5",
};

/** Ends `scene` and starts `next`, with the transition that belongs to `scene`. */
export function changeStoryScene(scene: StorySceneName, next: StorySceneName): Steps {
  // Keep the prologue in memory, although the player never returns to it. Otherwise the log would lose its messages.
  if (scene === "Prologue" && next === "Scene 1") return [changeScene(next, { keepScene: true })];
  return [
    setTransition({ plain: isFirstSchoolDay(scene) }),
    changeScene(next, { keepObjects: keepObjectsBetween[scene] === next }),
  ];
}

/**
 * Scenes whose last line, `[return]`, is compiled to `returnToPreviousScene` instead of a jump to the end. The result
 * is the same, because no previous scene is kept.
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

/** Shows the last message of an ending, which stays on the screen. */
export const showLastMessage = (message: Command): Steps => [
  changeMessageSettings({ waitAtEnd: 0 }),
  message,
];

/** Waits for a tap, then asks whether to return to the title. After "No", the next tap asks again. */
export const offerReturnToTitle = (labelName: string): Steps => [
  label(labelName),
  waitForTap("left"),
  callEvent(
    "Confirm",
    "Prompt_Ending",
    eventUids["Back to Title"],
    oneBasedIndex(globalNumber("Confirmation Result")),
  ),
  jump(labelName),
];

const softEntrances: readonly CharacterName[] = ["Julius", "Sebastian"];

export const showStoryCharacter = (name: CharacterName, at: Point): Command =>
  showCharacter(characters[name].uid, at, { softEasing: softEntrances.includes(name) });
