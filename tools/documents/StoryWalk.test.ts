/*
 * Walks the real story once from the title screen, and checks the result of that single walk in
 * all tests. The lists of scene names are exact: joining a scene to the story, cutting one off or
 * adding a row without a scene makes a test fail until its list is changed too.
 */
import { expect, test } from "vitest";
import { documents } from "../../game/database/documents";
import { eventUids } from "../../game/names/events";
import { screenUids, storyScenes } from "../../game/names/scenes";
import type { Command } from "../../game/words/command";
import { commandsOf } from "./findFaults";
import { StoryWalk } from "./StoryWalk";
import { storyDocuments } from "./storyDocuments";

const story = storyDocuments();
const walk = new StoryWalk([...documents, ...story], screenUids["Title Screen"]);
const sceneNames = new Map(Object.entries(storyScenes).map(([name, { uid }]) => [uid, name]));
/**
 * A uid that is not in `storyScenes` becomes undefined, which `sort` puts last, so an unexpected
 * scene shows up in a list instead of vanishing.
 */
const namesOf = (uids: Iterable<string>) => [...uids].map((uid) => sceneNames.get(uid)).sort();

test("every road from the title ends where the story ends", () => {
  expect(namesOf(walk.ends.keys())).toEqual([
    "Apologize To Mother",
    "Decline Shift",
    "Free For Shift",
    "Leave For School",
    "Obey Mother A",
    "Wait For Mother To Calm",
  ]);
});

test("the scenes that no road reaches yet are known", () => {
  const reached = new Set(namesOf(walk.scenes));
  // These names keep the order of `storyScenes`, because the filtered keys are not sorted.
  expect(Object.keys(storyScenes).filter((name) => !reached.has(name))).toEqual([
    "Arvan Stub",
    "Julius Stub",
    "Group Chat",
    "Forget It",
    "Scene 6",
    "Low Boss Reputation",
    "Call Boss",
    "Accept Work",
    "Refuse Work",
    "Ignore Stub",
    "Low Mother Reputation",
    "Go With Mother",
    "Reason With Mother B",
    "Obey Mother B",
    "Group Work Success",
    "Good Reputation",
    "No Group Work Yet",
    "Cannot Join",
    "Rushed Group Work",
    "Offer Help",
    "Talk To Julius",
    "Focus On Own Work",
    "Prefer Reading",
  ]);
});

test("no line of a reached scene is lost between its labels", () => {
  const isMessage = ({ id }: Command) => id === "gs.ShowMessage";
  // Scenes that no road reaches are left out, since none of their messages can be heard.
  const lost = story
    .filter(({ uid }) => walk.scenes.has(uid))
    .flatMap((scene) =>
      commandsOf(scene).filter((command) => isMessage(command) && !walk.heard.has(command)),
    );
  expect(lost).toEqual([]);
});

test("only rows whose scenes are still to be written lead nowhere", () => {
  // The second value of an "Add Choice" call is the uid of the scene that its row leads to. The
  // row counts as dead if `storyScenes` lacks this uid.
  const deadRows = story.flatMap((scene) =>
    commandsOf(scene)
      .map(({ params }) => params as { commonEventId?: string; parameters?: { values: string[] } })
      .filter(({ commonEventId }) => commonEventId === eventUids["Add Choice"])
      .filter(({ parameters }) => !sceneNames.has(parameters!.values[1]!))
      .map(() => scene.uid),
  );
  // A scene is listed once for each dead row, so two such rows in "Talk To Julius" give its name
  // twice.
  expect(namesOf(deadRows)).toEqual([
    "Hear Brother Out",
    "No Group Work Yet",
    "Offer Help",
    "Prefer Reading",
    "Prefer Reading",
    "Rushed Group Work",
    "Rushed Group Work",
    "Talk To Julius",
    "Talk To Julius",
  ]);
});
