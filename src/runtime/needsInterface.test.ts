import { expect, test } from "vitest";
import { flatten } from "../../game/builders/command";
import { titleScreen } from "../../game/screens/titleScreen";
import type { StoredCommand } from "./documents";
import { needsInterface } from "./needsInterface";

const title = flatten(titleScreen.steps) as unknown as StoredCommand[];
const command = (id: string, params: object = {}): StoredCommand => ({
  id,
  params: { ...params },
  indent: 0,
});
const callingButton = { hotspots: [{ data: { action: 2, commonEventId: "Show Message Box" } }] };

test.each([
  ["the title", title, false],
  ["a title that speaks", [...title, command("gs.ShowMessage")], true],
  ["a title with a command of the page", [...title, command("page.Count")], true],
  ["a title whose button calls an event", [...title, command("gs.ShowImageMap", callingButton)], true],
  ["a title that leaves the way to the menus open", title.slice(1), true],
  ["a scene without commands", [], true],
])("the interface lies over a scene that may need it: %s", (_name, commands, expected) => {
  expect(needsInterface(commands)).toBe(expected);
});
