/*
 * Builds small scenes from steps and checks the lists that the scene document derives from them:
 * translatable texts and named variables.
 */
import { expect, test } from "vitest";
import { localNumber, localSwitch, localText } from "../names/variables";
import { choices } from "./choices";
import { sceneDocument } from "./document";
import { say } from "./messages";
import { add, setSwitch, setText } from "./values";

const place = { uid: "0123456789ABCDEF", name: "Test", parentId: "", chapterUid: "", order: 0 };

test("a scene lists its texts for translators, with who says each and in which command", () => {
  const steps = [say("STEVEN", "Halo."), choices([{ text: "Ya.", label: "yes" }])];
  const { commands, localizableStrings } = sceneDocument({ ...place, steps }).items;
  expect(Object.values(localizableStrings as object)).toEqual([
    { t: "Halo.", d: { cid: "STEVEN", eid: "01234567-0" } },
    { t: "Ya.", d: { eid: "01234567-1" } },
  ]);
  // The two steps give three commands. Each uid joins the first eight characters of the scene's
  // uid to the command's position from 0, and the `eid` of a text above repeats it.
  expect(commands).toMatchObject([{ uid: "01234567-0" }, { uid: "01234567-1" }, { uid: "01234567-2" }]);
});

test("a scene declares its named variables once, by kind, for text codes and the editor", () => {
  const page = localNumber(1, "Page");
  const steps = [
    add(page, page),
    add(page, localNumber(0, "Slot")),
    setSwitch(localSwitch(0, "Open"), true),
    setText(localText(0), ""),
  ];
  const { numberVariables, booleanVariables, stringVariables } = sceneDocument({ ...place, steps }).items;
  // Page occurs three times but is listed once. Slot, with index 0, comes first although the steps
  // use Page earlier.
  expect(numberVariables).toMatchObject([{ name: "Slot" }, { name: "Page", index: 1 }]);
  expect(booleanVariables).toMatchObject([{ name: "Open" }]);
  // The only text variable has no name, so the list is absent rather than empty.
  expect(stringVariables).toBeUndefined();
});
