/*
 * Checks how `GameStorage` reads, writes, removes and backs up texts in its three kinds of store.
 * Before each test the browser's storage is replaced by a small fake over the plain object
 * `stored`, so a test can inspect the raw keys and texts. A desktop shell or hosting service is
 * chosen by setting it in the shared `hosts` object, and a test that does so deletes it again, or
 * later tests could use that store. `console.error` is silenced and its calls are counted, because
 * failures are logged and not thrown.
 */
import { beforeEach, describe, expect, it, vi } from "vitest";
import { createParameters } from "../../runtime/parameters";
import { provide } from "../../services";
import { GameStorageLocations } from "./enumerations";
import { GameStorage } from "./GameStorage";
import { type DesktopShell, hosts } from "./hosts";

let stored: Record<string, string>;
/**
 * Longest single text that the fake accepts. It is compared with each text by itself, not with the
 * total of all texts.
 */
let capacity: number;
const report = vi.spyOn(console, "error").mockImplementation(() => {});

beforeEach(() => {
  stored = {};
  capacity = 100;
  report.mockClear();
  provide({ $PARAMS: createParameters() });
  vi.stubGlobal("localStorage", {
    getItem: (key: string) => stored[key] ?? null,
    setItem: (key: string, text: string) => {
      if (text.length > capacity) throw new DOMException("full", "QuotaExceededError");
      stored[key] = text;
    },
    removeItem: (key: string) => delete stored[key],
  });
});

describe("GameStorage", () => {
  it("values are stored under the game's uid", () => {
    const storage = new GameStorage();
    expect(storage.setObject("settings", { volume: 5 })).toBe(true);
    expect(Object.keys(stored)).toEqual(["58FFB60E8E9C3249E088ECC5976A86C0D0EB_settings"]);
    expect(storage.getObject("settings")).toEqual({ volume: 5 });
    storage.remove("settings");
    expect([storage.exists("settings"), storage.getData("settings"), storage.getObject("settings")]).toEqual([
      false,
      null,
      null,
    ]);
  });

  it("`clear` deletes the data of this game only", () => {
    // `clear` finds its keys with `Object.keys(localStorage)`, so here the entries must be own
    // properties of the fake. `removeItem` sits on the prototype, where `Object.keys` does not
    // list it.
    const removal = { removeItem: (key: string) => delete stored[key] };
    stored = Object.assign(Object.create(removal), { other_settings: "1" });
    vi.stubGlobal("localStorage", stored);
    stored["58FFB60E8E9C3249E088ECC5976A86C0D0EB_settings"] = "1";
    new GameStorage().clear();
    expect(Object.keys(stored)).toEqual(["other_settings"]);
  });

  it("a full storage keeps the old value and logs an error", () => {
    const storage = new GameStorage();
    storage.setData("save", "old");
    expect(storage.setData("save", "x".repeat(101))).toBe(false);
    expect(storage.getData("save")).toBe("old");
    expect(report).toHaveBeenCalledOnce();
  });

  it("damaged data counts as missing and is kept as a backup", () => {
    const storage = new GameStorage();
    // The first text moves to "settings_Damaged_1". The second finds that key taken and moves to
    // "settings_Damaged_2", so neither backup overwrites the other.
    for (const text of ["{broken", "broken}"]) {
      storage.setData("settings", text);
      expect(storage.getObject("settings")).toBeNull();
    }
    // Invalid JSON is logged for each damaged text, not once per cause.
    expect(report).toHaveBeenCalledTimes(2);
    expect(Object.values(stored)).toEqual(["{broken", "broken}"]);
  });

  it("a desktop shell stores files in the folder that `location` names", () => {
    const files: Record<string, string> = {};
    hosts.desktopShell = {
      dataFolder: "/home/player/data",
      readFile: (path) => files[path] ?? null,
      writeFile: (path, text) => {
        files[path] = text;
      },
    } as DesktopShell;
    const storage = new GameStorage();
    storage.setData("save", "next to the game");
    // The folder is looked up at each access, so a change takes effect at the next write without a
    // new storage.
    storage.location = GameStorageLocations.APP_DATA_DIRECTORY;
    storage.setData("save", "in the player's folder");
    delete hosts.desktopShell;
    expect(files).toEqual({
      ".//save.vndata": "next to the game",
      "/home/player/data/save.vndata": "in the player's folder",
    });
  });

  it("a hosting service stores the data instead of the browser", async () => {
    vi.stubGlobal("addEventListener", () => {});
    const key = "58FFB60E8E9C3249E088ECC5976A86C0D0EB_save";
    const service = {
      loadItems: () => Promise.resolve([{ key, value: "old" }]),
      storeItems: vi.fn(),
      removeItem: vi.fn(),
    };
    hosts.hostingService = service as unknown as typeof hosts.hostingService;
    const storage = new GameStorage();
    // Reading inside the handler shows that the service's items are already loaded when the event
    // is emitted.
    const onReady = vi.fn(() => storage.getData("save"));
    storage.on("finishInitialize", null, onReady);
    await storage.initialize();
    expect(onReady).toHaveReturnedWith("old");
    storage.setData("save", "new");
    expect([storage.getData("save"), service.storeItems.mock.calls]).toEqual([
      "new",
      [[[{ key, value: "new" }]]],
    ]);
    storage.remove("save");
    expect([storage.exists("save"), service.removeItem.mock.calls, stored]).toEqual([false, [[key]], {}]);
    delete hosts.hostingService;
  });

  it("asks the browser only once to keep the data, since some browsers then ask the player", () => {
    const persist = vi.fn(() => Promise.resolve(true));
    vi.stubGlobal("navigator", { storage: { persist } });
    const storage = new GameStorage();
    for (let save = 0; save < 2; save++) storage.requestPersistence();
    expect(persist).toHaveBeenCalledOnce();
  });

  it("a forbidden storage counts as empty and is logged once", () => {
    vi.stubGlobal("localStorage", {
      getItem: () => {
        throw new DOMException("denied", "SecurityError");
      },
    });
    const storage = new GameStorage();
    // All three reads fail with the same text, "SecurityError: denied", which is the cause that
    // the storage remembers, so only the first is logged.
    expect(["settings", "globalData", "save"].map((key) => storage.getData(key))).toEqual([null, null, null]);
    expect(report).toHaveBeenCalledOnce();
  });
});
