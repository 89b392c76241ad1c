import { beforeAll, expect, it } from "vitest";
import { openTestInterface } from "../tests/testInterface";
import { gs } from "./namespaces";
import { $PARAMS, GameManager, SceneManager } from "./services";

const method = expect.any(Function);

/**
 * Members that the engine itself may not use, but host pages, extensions and scripts can, with their first values. Do
 * not remove or rename them.
 */
const publicMembers: [owner: string, create: () => object, members: Record<string, unknown>][] = [
  ["$PARAMS", () => $PARAMS, { test: false }],
  [
    "Component_HotspotBehavior",
    () => new gs.Component_HotspotBehavior(),
    { actionButtons: { left: 1, middle: 2, right: 3 } },
  ],
  ["GameManager", () => GameManager, { dispose: method, readSaveGame: method, writeSaveGame: method }],
  ["SceneManager", () => SceneManager, { initialize: method }],
  [
    "gs.Component_TextRenderer",
    () => new gs.Component_TextRenderer(),
    {
      createListToken: method,
      getRubyTextFont: method,
      parseVariableIdentifier: method,
      wordWrapJapanese: method,
      wordWrapNone: method,
      wordWrapSpaceBased: method,
    },
  ],
];

beforeAll(() => openTestInterface());

it.each(publicMembers)("%s has the members that pages and extensions use", (_owner, create, members) => {
  const object = create() as Record<string, unknown>;
  const found = Object.fromEntries(Object.keys(members).map((name) => [name, object[name]]));
  expect(found).toEqual(members);
});
