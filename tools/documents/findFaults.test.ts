import { expect, test } from "vitest";
import { command, type Steps } from "../../game/builders/command";
import { sceneDocument } from "../../game/builders/document";
import { jump, label } from "../../game/builders/flow";
import { jumpButton, showImageMap } from "../../game/builders/imageMaps";
import { unlockGalleryPicture } from "../../game/builders/system";
import { documents } from "../../game/database/documents";
import { galleryUids } from "../../game/database/gallery";
import { eventUids } from "../../game/names/events";
import { globalSwitch } from "../../game/names/variables";
import { findFaults } from "./findFaults";
import { findVariableErrors } from "./findVariableErrors";
import { storyDocuments } from "./storyDocuments";

const place = { uid: "A1A1A1A1A1A1A1A1", name: "Test", parentId: "", chapterUid: "", order: 0 };
const faultsOf = (...steps: Steps) => findFaults([...documents, sceneDocument({ ...place, steps })]);

test.each<[string, Steps]>([
  ['there is no label "end"', [jump("end"), label("End")]],
  ['the label "end" stands twice', [label("end"), label("end")]],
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
  ['the engine knows no job "dance"', [command("gs.Script", { script: "dance" })]],
  ["scene.uid is missing", [command("vn.CallScene", { scene: { uid: undefined } })]],
])("finds and places the fault: %s", (fault, steps) => {
  const faults = faultsOf(...steps);
  expect(faults).toHaveLength(1);
  expect(faults[0]).toMatch(/^Test \(A1A1A1A1A1A1A1A1\): /);
  expect(faults[0]).toContain(fault);
});

test("lets films, sounds and the labels of others be", () => {
  const steps = [
    command("gs.PlayVideo", { video: { name: "rain" } }),
    command("gs.StopSound", { sound: { name: "bell" } }),
    command("gs.JumpToLabel", { name: "end", target: "activeScene" }),
  ];
  expect(faultsOf(steps)).toEqual([]);
});

test("finds a uid that two documents share", () => {
  const scene = sceneDocument({ ...place, steps: [] });
  expect(findFaults([...documents, scene, scene])).toEqual(["two documents have the uid A1A1A1A1A1A1A1A1"]);
});

test("finds events and screens that stand in no list", () => {
  const faults = findFaults(
    documents.filter(({ items }) => items.name !== "Confirm" && items.name !== "Save Menu"),
  );
  expect(faults).toEqual([
    expect.stringContaining('game/events/confirm.ts: "Confirm" is in no list'),
    expect.stringContaining('game/screens/saveMenu.ts: "Save Menu" is in no list'),
  ]);
});

test("finds a uid that is none", () => {
  const scene = sceneDocument({ ...place, uid: "", steps: [] });
  expect(findFaults([...documents, scene])).toEqual([expect.stringContaining('"Test" has the uid ""')]);
});

test("finds a script that asks for a switch that nothing sets", () => {
  const ask = '[if "Tidak Kerja Kelompok" on]\n[end if]\n[if "In Game" on]\n[end if]';
  const story = (text: string) => storyDocuments([{ scene: "Scene 1", file: "scene-1.txt", text }]);
  expect(findFaults([...documents, ...story(ask)])).toEqual([
    expect.stringContaining("scene-1.txt:1: nothing ever sets this switch"),
  ]);
  expect(findFaults([...documents, ...story(`${ask}\n[switch "Tidak Kerja Kelompok" on]`)])).toEqual([]);
  const area = { x: 0, y: 0, width: 9, height: 9 };
  const menu = showImageMap(0, {
    pictures: { ground: "titlescreen_idle", hover: "titlescreen_hover" },
    buttons: [jumpButton(area, "a", { toggles: globalSwitch("Tidak Kerja Kelompok") })],
  });
  const steps = [menu, label("a")];
  expect(findFaults([...documents, ...story(ask), sceneDocument({ ...place, steps })])).toEqual([]);
});

test.each<[string, object | undefined]>([
  ['gallery.ts: "Home" has a uid, but no entry', undefined],
  ['gallery.ts: "Home" needs a slot of its own, from 1 to 40; the next free one is 2', { slot: 1 }],
  ['gallery.ts: "Home" needs a slot of its own, from 1 to 40; the next free one is 2', { slot: 41 }],
  ['gallery.ts: "Home" has to name two pictures', { thumb: "HomeThumb" }],
  ['gallery.ts: the picture "Hoem" is missing', { graphic: { name: "Hoem" } }],
  ['gallery.ts: the picture "HomeTumb" is missing', { thumb: { name: "HomeTumb" } }],
  ["Home.png is 1280 × 720 pixels; the gallery needs 166 × 94", { thumb: { name: "Home" } }],
])("finds a picture that is unlocked for nothing: %s", (fault, change) => {
  const others = documents.filter(({ uid }) => uid !== galleryUids.Home);
  const home = documents.find(({ uid }) => uid === galleryUids.Home)!;
  const data = { ...(home.items.data as object), ...change };
  const changed = change ? [{ ...home, items: { ...home.items, data } }] : [];
  const story = sceneDocument({ ...place, steps: [unlockGalleryPicture(galleryUids.Home)] });
  expect(findFaults([...others, ...changed, story])).toEqual([expect.stringContaining(fault)]);
});

test("finds variables that share a number", () => {
  expect(findVariableErrors()).toEqual([]);
  expect(findVariableErrors({ number: { Uang: 0 }, switch: { Lapar: 0, Hujan: 1, Haus: 0 } })).toEqual([
    'game/names/variables.ts: the switch "Haus" has the number of "Lapar"; the next free one is 2',
  ]);
});
