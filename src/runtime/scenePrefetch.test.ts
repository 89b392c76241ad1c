/*
 * Checks the order in which pictures are prefetched for the scenes that may follow, on a small
 * graph of scenes. The scene documents are served as script text that fills `GS.dataCache`, and a
 * stub of the resource manager records the requested paths.
 */
import { expect, it, vi } from "vitest";
import { provideFiles } from "../../tests/testFiles";
import { provide, type Services } from "../services";
import type { StoredCommand } from "./documents";
import { createParameters } from "./parameters";
import { ResourceLoader } from "./ResourceLoader";

const command = (id: string, params: StoredCommand["params"]): StoredCommand => ({ id, params, indent: 0 });
const changeScene = (uid: string) => command("vn.ChangeScene", { scene: { uid } });
const callScene = (uid: string) => command("vn.CallScene", { scene: { uid } });
const callEvent = (commonEventId: string) => command("gs.CallCommonEvent", { commonEventId });
const picture = (name: string) => command("gs.ShowPicture", { graphic: { name } });
const paper = command("gs.ShowImageMap", { ground: { name: "paper" } });

/** Commands of each scene. The tested commands change to `yard`, and call a common event that changes to `menu`. */
const scenes: Record<string, StoredCommand[]> = {
  yard: [picture("yard"), paper, callScene("gate"), changeScene("home")],
  gate: [picture("gate"), callScene("gate"), changeScene("street")],
  street: [picture("street")],
  home: [picture("home"), changeScene("yard"), changeScene("bed")],
  bed: [picture("bed")],
  menu: [picture("menu")],
};

provideFiles((path) => {
  // A path that does not match gives an empty `uid`. Like `gone`, it has no entry in `scenes`, so
  // the result is undefined instead of a script.
  const [, uid = ""] = /data\/(\w+)\.data/.exec(path) ?? [];
  const items = { type: "vn.scene", commands: scenes[uid] };
  return scenes[uid] && `GS.dataCache['${uid}'] = ${JSON.stringify({ uid, items })}`;
});

it("the pictures of the next scenes are prefetched before those of later scenes, and image map backgrounds first", async () => {
  const prefetchPictures = vi.fn();
  provide({
    $PARAMS: createParameters(),
    ResourceManager: { requestFonts: () => {}, prefetchPictures },
    RecordManager: { commonEvents: { openMenu: { commands: [changeScene("menu")] } } },
  } as unknown as Services);
  const commands = [callEvent("openMenu"), changeScene("gone"), changeScene("yard")];
  // At distance 1, `yard` brings `paper`, its own picture and that of `gate`, which it calls;
  // `menu` follows because the list of a common event is read after the list that calls it.
  // Distance 2 adds `home`, and `street` through `gate`. `bed` comes after `home` at distance 3,
  // beyond `PREFETCH_DEPTH`.
  const pictures = ["paper", "yard", "gate", "menu", "home", "street"].map(
    (name) => `Graphics/Pictures/${name}`,
  );
  const loader = new ResourceLoader();
  // The player leaves the first scene before its next scene has loaded.
  await Promise.all([loader.loadNextScenes([changeScene("bed")]), loader.loadNextScenes(commands)]);
  // A single call without `bed` also shows that the request for the first scene, overtaken by the
  // second, prefetches nothing.
  expect(prefetchPictures).toHaveBeenCalledExactlyOnceWith(pictures);
});
