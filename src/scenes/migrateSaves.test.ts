/*
 * Checks which renames apply to a saved background, depending on the save's format and its stored
 * rename count.
 */
import { expect, it } from "vitest";
import { provide } from "../services";
import { migrateBackgroundNames } from "./migrateSaves";

/**
 * Order matters, oldest first: a save skips the leading entries it already knows. The
 * single-letter pairs bring the count before the last entry to six, matching
 * RENAMES_BEFORE_FORMAT_3.
 */
const renames = [
  ["a", "b"],
  ["c", "d"],
  ["e", "f"],
  ["g", "h"],
  ["sofa", "home_sofa"],
  ["guests", "sofa"],
  // This background was renamed after the first games of format 3 had been saved.
  ["home_sofa", "living_room"],
];

// Format 2 skips nothing, format 3 skips six, and a stored count of 7 skips the whole list.
it.each([
  { saved: {}, name: "sofa", current: "living_room", why: "renamed twice" },
  { saved: { format: 2 }, name: "guests", current: "sofa", why: "old name, since reused" },
  { saved: { format: 3 }, name: "sofa", current: "sofa", why: "already the new name" },
  { saved: { format: 3 }, name: "home_sofa", current: "living_room", why: "renamed once" },
  {
    saved: { format: 3, backgroundRenames: 7 },
    name: "home_sofa",
    current: "home_sofa",
    why: "name of a newer picture",
  },
])("the background $name of a game saved with $saved becomes $current: $why", ({ saved, name, current }) => {
  provide({ RecordManager: { system: { renamedBackgrounds: renames } } as never });
  const encodedObjectStore = [{ image: name, path: `Graphics/Backgrounds/${name}` }] as never;
  expect(migrateBackgroundNames({ ...saved, encodedObjectStore, sceneUid: "", data: "" })).toEqual([
    { image: current, path: `Graphics/Backgrounds/${current}` },
  ]);
});
