import { type CharacterName, characters } from "../database/characters";
import type { Point } from "../geometry";
import type { BackgroundName } from "../names/pictures";
import { isStorySceneName, type StoryScene, type StorySceneName, storyScenes } from "../names/scenes";
import type { Command, Steps } from "../words/command";
import { clearMessage, messageSettings } from "../words/messages";
import { background, changeScene, join, transition } from "../words/scenes";

// What the script leaves to the stage hands: settings and transitions that carry no story.

/** The first school day plays in the game scene of "Scene 1", whose branches set their messages anew. */
function isFirstSchoolDay(scene: string): boolean {
  return scene === "Scene 1" || (isStorySceneName(scene) && isFirstSchoolDay(storyScenes[scene].parent));
}

/** The place where a scene begins. */
export const openingPlace = (scene: StorySceneName, place: BackgroundName): Steps => [
  background(place),
  isFirstSchoolDay(scene) ? [messageSettings({ autoErase: scene === "Scene 1" ? 0 : 1 })] : [],
];

/** Empties the message box before a menu. */
export const clear = (scene: StorySceneName): Command => clearMessage({ wait: !isFirstSchoolDay(scene) });

/** Leaves for another scene for good. */
export function leaveFor(scene: StorySceneName, next: StorySceneName): Steps {
  const { departure }: StoryScene = storyScenes[scene];
  if (departure === "stays behind") return [changeScene(next, { comeBack: true })];
  return [
    transition({ plain: isFirstSchoolDay(scene) }),
    changeScene(next, { handOver: departure === "hands over" }),
  ];
}

const softEntrances: readonly CharacterName[] = ["Julius", "Sebastian"];

export const enter = (name: CharacterName, at: Point): Command =>
  join(characters[name].uid, at, { gently: softEntrances.includes(name) });
