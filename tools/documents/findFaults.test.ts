/*
 * Plants mistakes in the game's data and checks the messages that report them. The tests of
 * findFaults start from the real database documents, then add a scene or drop or change entries.
 * Because they compare the complete list of errors, a fault in the real documents, pictures or
 * variable numbers makes them fail too. Each call provides its records anew, so the tests need no
 * order.
 */
import { expect, test } from "vitest";
import { command, type Steps } from "../../game/builders/command";
import { sceneDocument } from "../../game/builders/document";
import { jump, label } from "../../game/builders/flow";
import { jumpButton, showImageMap } from "../../game/builders/imageMaps";
import { unlockGalleryPicture } from "../../game/builders/system";
import { setSwitch } from "../../game/builders/values";
import { documents } from "../../game/database/documents";
import { galleryUids } from "../../game/database/gallery";
import { eventUids } from "../../game/names/events";
import { globalSwitch, localSwitch } from "../../game/names/variables";
import { findFaults } from "./findFaults";
import { findVariableErrors } from "./findVariableErrors";
import { storyDocuments } from "./storyDocuments";

const sceneFields = { uid: "A1A1A1A1A1A1A1A1", name: "Test", parentId: "", chapterUid: "", order: 0 };
const findErrors = (...steps: Steps) => findFaults([...documents, sceneDocument({ ...sceneFields, steps })]);

// Each row must give exactly one error. Labels are compared with their case, so "End" does not
// answer a jump to "end". The check of local switches compares neighbours in the scene's list, so
// the single error also shows that the repeated "Hujan" is listed once.
test.each<[string, Steps]>([
  ['there is no label "end"', [jump("end"), label("End")]],
  ['there are two labels "end"', [label("end"), label("end")]],
  ['there is no picture "door"', [command("gs.ShowPicture", { graphic: { name: "door" } })]],
  ['there is no picture "Home"', [command("vn.ChangeBackground", { graphic: { name: "Home" } })]],
  [
    'there is no picture "Home" in Graphics/Masks',
    [command("gs.ChangeTransition", { graphic: { name: "Home" } })],
  ],
  [
    'there is no picture "Prompt"',
    [command("gs.CallCommonEvent", { commonEventId: eventUids.Confirm, parameters: { values: ["Prompt"] } })],
  ],
  ['the engine has no operation "dance"', [command("gs.Script", { script: "dance" })]],
  [
    'the local switch "Lapar" has the same number as "Hujan"',
    ["Hujan", "Lapar", "Hujan"].map((name) => setSwitch(localSwitch(5, name), true)),
  ],
  ["scene.uid has no value", [command("vn.CallScene", { scene: { uid: undefined } })]],
])("an error is reported with the name of its scene: %s", (error, steps) => {
  const errors = findErrors(...steps);
  expect(errors).toHaveLength(1);
  expect(errors[0]).toMatch(/^Test \(A1A1A1A1A1A1A1A1\): /);
  expect(errors[0]).toContain(error);
});

test("missing movies, missing sounds and labels of another scene are not reported", () => {
  // The jump names a label that this scene lacks; its target "activeScene" exempts it from the
  // label check.
  const steps = [
    command("gs.PlayVideo", { video: { name: "rain" } }),
    command("gs.StopSound", { sound: { name: "bell" } }),
    command("gs.JumpToLabel", { name: "end", target: "activeScene" }),
  ];
  expect(findErrors(steps)).toEqual([]);
});

test("a uid that two documents share is reported", () => {
  const scene = sceneDocument({ ...sceneFields, steps: [] });
  // The first occurrence is not counted, so two copies give one error and three would give two.
  expect(findFaults([...documents, scene, scene])).toEqual([
    expect.stringContaining("two entries in the folder game have the uid A1A1A1A1A1A1A1A1"),
  ]);
});

test("events and screens that are missing from the lists are reported", () => {
  // The names come from the source files and are looked up among the documents, so dropping a
  // document has the same effect as not listing it.
  const errors = findFaults(
    documents.filter(({ items }) => items.name !== "Confirm" && items.name !== "Save Menu"),
  );
  expect(errors).toEqual([
    expect.stringContaining('game/events/confirm.ts: "Confirm" is not listed'),
    expect.stringContaining('game/screens/saveMenu.ts: "Save Menu" is not listed'),
  ]);
});

test("an invalid uid is reported", () => {
  const scene = sceneDocument({ ...sceneFields, uid: "", steps: [] });
  expect(findFaults([...documents, scene])).toEqual([
    expect.stringContaining('"Test" has the invalid uid ""'),
  ]);
});

test("a condition is reported if no command and no button sets its switch", () => {
  // Only the first condition is expected as an error, because the real documents already change
  // "In Game".
  const ask = '[if "Tidak Kerja Kelompok" on]\n[end if]\n[if "In Game" on]\n[end if]';
  const story = (text: string) => storyDocuments([{ scene: "Scene 1", file: "scene-1.txt", text }]);
  expect(findFaults([...documents, ...story(ask)])).toEqual([
    expect.stringContaining("scene-1.txt:1: this switch never changes"),
  ]);
  // The switch is set below the condition that reads it. This suffices, because all setting
  // commands are gathered before any condition is checked.
  expect(findFaults([...documents, ...story(`${ask}\n[switch "Tidak Kerja Kelompok" on]`)])).toEqual([]);
  const area = { x: 0, y: 0, width: 9, height: 9 };
  const menu = showImageMap(0, {
    pictures: { ground: "titlescreen_idle", hover: "titlescreen_hover" },
    buttons: [jumpButton(area, "a", { toggles: globalSwitch("Tidak Kerja Kelompok") })],
  });
  // Labels are looked up within one document, so the button's target must be in this scene.
  const steps = [menu, label("a")];
  expect(findFaults([...documents, ...story(ask), sceneDocument({ ...sceneFields, steps })])).toEqual([]);
});

// Another entry uses slot 1, and 41 lies past the last slot. A thumb that is a plain string has no
// name property, so it counts as missing.
test.each<[string, object | undefined]>([
  ['gallery.ts: "Home" has a uid, but no block', undefined],
  ['gallery.ts: "Home" needs its own slot from 1 to 40; slot 2 is free', { slot: 1 }],
  ['gallery.ts: "Home" needs its own slot from 1 to 40; slot 2 is free', { slot: 41 }],
  ['gallery.ts: "Home" needs the names of two files', { thumb: "HomeThumb" }],
  ['gallery.ts: the picture "Hoem" is missing', { graphic: { name: "Hoem" } }],
  ['gallery.ts: the picture "HomeTumb" is missing', { thumb: { name: "HomeTumb" } }],
  ["Home.png has 1280 × 720 pixels; the gallery needs 166 × 94", { thumb: { name: "Home" } }],
])("an unlocked picture is reported if the gallery cannot show it: %s", (error, change) => {
  const others = documents.filter(({ uid }) => uid !== galleryUids.Home);
  const home = documents.find(({ uid }) => uid === galleryUids.Home)!;
  const data = { ...(home.items.data as object), ...change };
  const changed = change ? [{ ...home, items: { ...home.items, data } }] : [];
  // Without this command the gallery check would skip the picture.
  const story = sceneDocument({ ...sceneFields, steps: [unlockGalleryPicture(galleryUids.Home)] });
  // The changed entry must follow the others: the first entry with a slot keeps it, so with slot 1
  // the error falls on Home.
  expect(findFaults([...others, ...changed, story])).toEqual([expect.stringContaining(error)]);
});

test("variables that share a number are reported", () => {
  expect(findVariableErrors()).toEqual([]);
  // Each kind is numbered separately, so Uang and Lapar may both have 0. The highest switch number
  // is 1, hence the advice 1 + 1 = 2.
  expect(findVariableErrors({ number: { Uang: 0 }, switch: { Lapar: 0, Hujan: 1, Haus: 0 } })).toEqual([
    'game/names/variables.ts: the switch "Haus" has the same number as "Lapar"; use 2 instead',
  ]);
});
