/*
 * Runs `needsInterface` on the flattened steps of the real title screen, which need no waiting,
 * and on lists that add a command, drop the first one or are empty, which do.
 */
import { expect, test } from "vitest";
import { flatten } from "../../game/builders/command";
import { titleScreen } from "../../game/screens/titleScreen";
import type { StoredCommand } from "./documents";
import { needsInterface } from "./needsInterface";

/**
 * Has to begin with `vn.UIAccess` and a `generalMenu` of 0, or the first row fails.
 */
const title = flatten(titleScreen.steps) as unknown as StoredCommand[];
const command = (id: string, params: object = {}): StoredCommand => ({
  id,
  params: { ...params },
  indent: 0,
});
/**
 * `gs.ShowImageMap` itself counts as textless, so only this hotspot's action turns the result to
 * true.
 */
const callingButton = { hotspots: [{ data: { action: 2, commonEventId: "Show Message Box" } }] };

test.each([
  ["the title", title, false],
  ["a title with a message", [...title, command("gs.ShowMessage")], true],
  ["a title with a command of the host page", [...title, command("page.Count")], true],
  [
    "a title with a button that calls a common event",
    [...title, command("gs.ShowImageMap", callingButton)],
    true,
  ],
  ["a title that does not disable the menus", title.slice(1), true],
  ["a scene without commands", [], true],
])("`needsInterface` finds out if a scene needs message boxes or menus: %s", (_name, commands, expected) => {
  expect(needsInterface(commands)).toBe(expected);
});
