/*
 * Builds small scenes from the command builders and checks what ends up in the finished document:
 * strings for translators, command uids and variable lists. Uids are assigned before the strings
 * are collected, so each translator note can point to its command.
 */
import { expect, test } from "vitest";
import { localNumber, localSwitch, localText } from "../names/variables";
import { showChoiceRows } from "./choices";
import { type Command, flatten, type Steps } from "./command";
import { withUids } from "./commandUids";
import { sceneDocument } from "./document";
import { showMessage } from "./messages";
import { showCharacter } from "./scenes";
import { add, setSwitch, setText } from "./values";

const scene = { uid: "0123456789ABCDEF", name: "Test", parentId: "", chapterUid: "", order: 0 };

test("a scene document contains its translatable texts with their speaker and command", () => {
  const steps = [showMessage("STEVEN", "Halo."), showChoiceRows([{ text: "Ya.", label: "yes" }])];
  const { commands, localizableStrings } = sceneDocument({ ...scene, steps }).items;
  const [message, choice] = commands as Command[];
  // The choice has no `characterId` parameter, so its note has no `cid`.
  expect(Object.values(localizableStrings as object)).toEqual([
    { t: "Halo.", d: { cid: "STEVEN", eid: message!.uid } },
    { t: "Ya.", d: { eid: choice!.uid } },
  ]);
});

test("a command keeps its uid when lines are added before it or its speaker or a number changes", () => {
  const showAt = (x: number, name = "STEVEN") => showCharacter(name, { x, y: 0 }, { softEasing: false });
  const uidsOf = (steps: Steps) => withUids(flatten(steps)).map(({ uid }) => uid);
  // The first and third commands hash the same text, so the third gets the suffix "-1".
  const [halo, steven, again] = uidsOf([showMessage(0, "Halo."), showAt(5), showMessage(0, "Halo.")]);
  expect(again).toBe(`${halo}-1`);
  // `slice(1)` drops the added message, whose own uid is new.
  expect(uidsOf([showMessage(0, "Baru."), showMessage("STEVEN", "Halo."), showAt(9)]).slice(1)).toEqual([
    halo,
    steven,
  ]);
  // Without visible text, the hash covers all string parameters, so another character gives
  // another uid.
  expect(uidsOf([showAt(5, "JULIUS")])).not.toEqual([steven]);
});

test("a scene document declares each named variable once, in a list for its kind", () => {
  const page = localNumber(1, "Page");
  const steps = [
    add(page, page),
    add(page, localNumber(0, "Slot")),
    setSwitch(localSwitch(0, "Open"), true),
    setText(localText(0), ""),
  ];
  // `page` occurs twice in one command but is listed once. Slot comes first because of its index
  // 0, and the unnamed text variable creates no list.
  const { numberVariables, booleanVariables, stringVariables } = sceneDocument({ ...scene, steps }).items;
  expect(numberVariables).toMatchObject([{ name: "Slot" }, { name: "Page", index: 1 }]);
  expect(booleanVariables).toMatchObject([{ name: "Open" }]);
  expect(stringVariables).toBeUndefined();
});
