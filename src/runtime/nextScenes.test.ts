/*
 * Runs `fetchNextScenes` against a small story held in memory and checks which pictures it
 * requests, and in which order. The file provider turns an entry of `scenes` into the text of a
 * document, the loader reads it into the data cache, and the stubbed `fetchAhead` records the
 * resulting paths.
 */
import { beforeEach, expect, it, vi } from "vitest";
import { provideFiles } from "../../tests/testFiles";
import { provide, type Services } from "../services";
import type { StoredCommand } from "./documents";
import { createParameters } from "./parameters";
import { ResourceLoader } from "./ResourceLoader";

const command = (id: string, params: StoredCommand["params"]): StoredCommand => ({ id, params, indent: 0 });
const changeScene = (uid: string) => command("vn.ChangeScene", { scene: { uid } });
/**
 * `gate` calls itself below, so following calls has to end even when they form a circle.
 */
const callScene = (uid: string) => command("vn.CallScene", { scene: { uid } });
const callEvent = (commonEventId: string) => command("gs.CallCommonEvent", { commonEventId });
const picture = (name: string) => command("gs.ShowPicture", { graphic: { name } });

/** The story goes on in the yard, where somebody calls from the gate; a menu waits in an event. */
const scenes: Record<string, StoredCommand[]> = {
  yard: [picture("yard"), callScene("gate"), changeScene("home")],
  gate: [picture("gate"), callScene("gate")],
  home: [picture("home")],
  menu: [picture("menu")],
};
const fetchAhead = vi.fn();

// A uid without an entry, such as "gone", yields undefined instead of a document; the scenes after
// it must still be read.
provideFiles((path) => {
  const [, uid = ""] = /data\/(\w+)\.data/.exec(path) ?? [];
  const items = { type: "vn.scene", commands: scenes[uid] };
  return scenes[uid] && `GS.dataCache['${uid}'] = ${JSON.stringify({ uid, items })}`;
});

beforeEach(() => {
  provide({
    $PARAMS: createParameters(),
    RecordManager: { commonEvents: { openMenu: { commands: [changeScene("menu")] } } },
    ResourceManager: { fetchAhead },
  } as unknown as Services);
});

it("while the player reads, the pictures of the scenes that may follow are read, those of the story first", async () => {
  // The event stands first here, yet its menu has to come last in the expected paths.
  await new ResourceLoader().fetchNextScenes([
    callEvent("openMenu"),
    changeScene("gone"),
    changeScene("yard"),
  ]);
  const paths = ["yard", "gate", "menu"].map((name) => `Graphics/Pictures/${name}`);
  // Comparing all calls also proves that the paths arrive in one single request.
  expect(fetchAhead.mock.calls).toEqual([[paths]]);
});
