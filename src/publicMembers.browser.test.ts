import { beforeAll, expect, it } from "vitest";
import { openTestInterface } from "../tests/testInterface";
import { $PARAMS, GameManager, SceneManager } from "./services";

const method = expect.any(Function);

/**
 * Members that the engine itself may not use, but host pages, extensions and scripts can, with their first values. Do
 * not remove or rename them.
 */
const publicMembers: [owner: string, create: () => object, members: Record<string, unknown>][] = [
  ["$PARAMS", () => $PARAMS, { test: false }],
  ["GameManager", () => GameManager, { dispose: method, readSaveGame: method, writeSaveGame: method }],
  ["SceneManager", () => SceneManager, { initialize: method }],
];

beforeAll(() => openTestInterface());

it.each(publicMembers)("%s has the members that pages and extensions use", (_owner, create, members) => {
  const object = create() as Record<string, unknown>;
  const found = Object.fromEntries(Object.keys(members).map((name) => [name, object[name]]));
  expect(found).toEqual(members);
});
