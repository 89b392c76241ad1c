import { expect, test } from "vitest";
import { choices } from "./choices";
import { sceneDocument } from "./document";
import { say } from "./messages";

test("a scene lists its texts for translators, with who says each and in which command", () => {
  const place = { uid: "0123456789ABCDEF", name: "Test", parentId: "", chapterUid: "", order: 0 };
  const steps = [say("STEVEN", "Halo."), choices([{ text: "Ya.", label: "yes" }])];
  const { commands, localizableStrings } = sceneDocument({ ...place, steps }).items;
  expect(Object.values(localizableStrings as object)).toEqual([
    { t: "Halo.", d: { cid: "STEVEN", eid: "01234567-0" } },
    { t: "Ya.", d: { eid: "01234567-1" } },
  ]);
  expect(commands).toMatchObject([{ uid: "01234567-0" }, { uid: "01234567-1" }, { uid: "01234567-2" }]);
});
