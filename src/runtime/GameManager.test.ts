/*
 * Checks how GameManager keeps settings, progress and saved games in the browser's storage, which
 * is replaced by the plain object `stored`. Tests edit its texts directly to imitate damage, other
 * versions and other tabs, then call `start` to read them as a new game would. Each `start`
 * replaces `game` but leaves earlier instances usable, so two instances over one storage act as
 * two browser tabs. Failures are provoked by making storage functions throw or do nothing, and are
 * observed through the returned null, the mocked notice and the unchanged records.
 */
import { beforeEach, describe, expect, it, vi } from "vitest";
import { GameStorage } from "../engine/platform/GameStorage";
import { showNotice } from "../engine/platform/notice";
import { register } from "../namespaces";
import { provide, type Services } from "../services";
import { GameManager } from "./GameManager";
import { createParameters } from "./parameters";

// Vitest moves this call above the imports, so GameManager also receives the mocked notice.
vi.mock("../engine/platform/notice", () => ({ showNotice: vi.fn() }));

/**
 * Prefix of the storage keys: slot 3 uses the key with "_SaveGame_3" for the game and the same key
 * with "_Header" added for what the slot shows.
 */
const UID = "58FFB60E8E9C3249E088ECC5976A86C0D0EB";
/**
 * Both scenes belong to chapter "one". A uid that is not listed here, such as "sequel", acts as a
 * scene that the game does not have.
 */
const summaries: Record<string, object | undefined> = {
  story: { items: { name: "Prologue", chapterUid: "one" } },
  next: { items: { name: "Scene 1", chapterUid: "one" } },
  one: { items: { name: "Chapter 1" } },
};
class Scene {}
const SceneManager = {
  nextScene: null as object | null,
  switchTo: vi.fn((scene: object) => {
    SceneManager.nextScene = scene;
  }),
  clear: () => {},
};
const stopAllMusic = vi.fn();
let storage: GameStorage;
let stored: Record<string, string>;
/** Keys that the storage refuses because it is full. */
let refused: RegExp;
let game: GameManager;

/** Starts the game again with the same storage. */
function start(): GameManager {
  game = new GameManager();
  game.loadPlayerData();
  return game;
}

/**
 * Sets the captured state directly instead of calling `prepareSaveGame`, which would need a real
 * scene. `data` refers to entry 3 of the object store, the one with the note, so a loaded game can
 * be recognized by it. The result is null if nothing was saved.
 */
function save(slot: number, note: string, sceneUid = "story"): unknown {
  game.saveGame = {
    encodedObjectStore: [null, null, null, { note }],
    sceneUid,
    data: "$$qzr_obj_ref 3",
  };
  return game.save(slot);
}

beforeEach(() => {
  stored = {};
  // Matches none of the keys in use, so the storage accepts everything until a test sets another
  // pattern.
  refused = /^$/;
  SceneManager.nextScene = null;
  SceneManager.switchTo.mockClear();
  stopAllMusic.mockClear();
  vi.mocked(showNotice).mockClear();
  vi.spyOn(console, "error").mockImplementation(() => {});
  // The functions look up `stored` when they are called, so a test can clear the storage by
  // assigning a new object. They are own properties, which lets tests spread this object and
  // replace single functions.
  vi.stubGlobal("localStorage", {
    getItem: (key: string) => stored[key] ?? null,
    setItem: (key: string, text: string) => {
      if (refused.test(key)) throw new Error("full");
      stored[key] = text;
    },
    removeItem: (key: string) => delete stored[key],
  });
  register("vn", { Object_Scene: Scene });
  storage = new GameStorage();
  provide({
    $PARAMS: createParameters(),
    GameStorage: storage,
    Graphics: { isFullscreen: () => true },
    RecordManager: {
      charactersArray: [{ index: "anna" }, { index: "bert" }],
      cgGalleryArray: [{ index: "cg" }],
    },
    DataManager: { getDocumentSummary: (uid: string) => summaries[uid] ?? null },
    ResourceManager: { getCustomBitmap: () => null },
    AudioManager: { stopAllMusic },
    LanguageManager: { string: () => undefined },
    SceneManager,
  } as unknown as Services);
  // Comes last because the game needs the services. It already writes the default settings and
  // progress, so no test begins with an empty storage.
  start();
});

describe("settings and progress", () => {
  it("are restored after a restart, including volumes of 0", () => {
    // 0 is falsy, so a default applied with a plain truth check would turn this volume back into
    // 100.
    game.settings.voicesByCharacter.anna = 0;
    // Earlier builds stored these values for a stretched screen.
    Object.assign(game.settings, { adjustAspectRatio: true, aspectRatio: 0 });
    game.saveSettings();
    game.globalData.cgGallery.cg = { unlocked: true };
    game.saveGlobalData();
    start();
    expect(game.settings).toMatchObject({ aspectRatio: 1, voicesByCharacter: { anna: 0, bert: 100 } });
    expect(game.globalData.cgGallery).toEqual({ cg: { unlocked: true } });
  });

  it.each([
    ["damaged settings keep the saved games", "{", true],
    ["settings without fields keep the saved games", "[]", true],
    [
      "settings with an old format of the voice volumes keep the saved games",
      '{"version":342,"voicesByCharacter":[]}',
      true,
    ],
    [
      "settings whose version is no number keep the saved games",
      '{"version":"341","autoMessage":null}',
      true,
    ],
    ["settings of another game version empty the slots and keep a backup", '{"version":341}', false],
  ])("%s", (_, settings, isKept) => {
    save(7, "mine");
    // Taken before the settings are replaced. Only the texts are compared later, because a backup
    // may lie under another key.
    const saved = Object.entries(stored).filter(([key]) => key.includes("SaveGame"));
    stored[`${UID}_settings`] = settings;
    start();
    // An empty date marks an empty slot. Only a numeric version other than 342 empties the slots;
    // the text "341" counts as a damaged field.
    expect(game.saveGameSlots[7].date !== "").toBe(isKept);
    expect(Object.values(stored)).toEqual(expect.arrayContaining(saved.map(([, text]) => text)));
    expect(game.settings).toMatchObject({ version: 342, voicesByCharacter: { anna: 100 } });
  });

  it("are stored at the first start, and invalid fields get their defaults", () => {
    expect(Object.keys(stored)).toEqual([`${UID}_settings`, `${UID}_globalData`]);
    stored[`${UID}_globalData`] = '{"version":342,"cgGallery":null,"messages":{"a":{"read":true}}}';
    stored[`${UID}_settings`] = '{"version":342,"messageSpeed":"fast","autoMessage":{"time":5}}';
    start();
    expect(game.globalData).toMatchObject({ cgGallery: { cg: { unlocked: false } }, messages: { a: {} } });
    // Fields are repaired one by one, also inside nested objects: the text "fast" gives way to the
    // default 4, while the time 5 stays and only the absent `enabled` is filled in.
    expect(game.settings).toMatchObject({ messageSpeed: 4, autoMessage: { time: 5, enabled: false } });
  });

  it("store read messages after some minutes, or at once when the page is hidden or closed or the app exits", () => {
    vi.useFakeTimers();
    // One event target serves as both document and window, so it receives "visibilitychange" as
    // well as "pagehide". The game was started before these stubs, so its listeners must be added
    // later, when messages are marked.
    const page = new EventTarget();
    vi.stubGlobal("document", page);
    vi.stubGlobal("addEventListener", page.addEventListener.bind(page));
    vi.stubGlobal("removeEventListener", page.removeEventListener.bind(page));
    const storedMessages = () => {
      const { messages } = JSON.parse(stored[`${UID}_globalData`]!);
      return Object.keys(messages).filter((message) => messages[message].read);
    };
    const storing = vi.spyOn(globalThis.localStorage, "setItem");
    // Marks 720 messages, one every 5 seconds for an hour.
    for (let second = 0; second < 3600; second += 5) {
      game.markMessageRead(`at ${second}`);
      vi.advanceTimersByTime(5000);
    }
    // Fewer than 30 writes show that messages are stored in groups.
    expect(storing.mock.calls.length).toBeLessThan(30);
    // More than 600 of the 720 must be stored without any page event, so new messages must not
    // keep postponing the write. At most 119 may still wait, which is just under ten minutes.
    expect(storedMessages().length).toBeGreaterThan(600);
    game.markMessageRead("the last");
    // No time passes after the last message, so only this event can have stored it.
    page.dispatchEvent(new Event("pagehide"));
    expect(storedMessages()).toContain("the last");
    // Marking a read message again also stores changed persistent variables.
    game.globalData.persistentNumbers.main = [5];
    game.markMessageRead("the last");
    page.dispatchEvent(new Event("visibilitychange"));
    expect(JSON.parse(stored[`${UID}_globalData`]!).persistentNumbers.main).toEqual([5]);
    game.markMessageRead("before leaving");
    game.exit();
    expect(storedMessages()).toContain("before leaving");
    vi.useRealTimers();
  });

  it("are not overwritten if they could not be read", () => {
    game.globalData.messages.hello = { read: true };
    game.saveGlobalData();
    const { localStorage } = globalThis;
    const refuse = () => {
      throw new DOMException("not now", "SecurityError");
    };
    vi.stubGlobal("localStorage", { ...localStorage, getItem: refuse });
    // This instance could not read the progress and knows nothing of "hello". Saving now must not
    // replace the record with its empty state.
    start().saveGlobalData();
    vi.stubGlobal("localStorage", localStorage);
    game.globalData.messages.bye = { read: true };
    game.saveGlobalData();
    // "hello" comes from the record, which is merged once it can be read again.
    expect(Object.keys(start().globalData.messages)).toEqual(["bye", "hello"]);
  });

  it("are merged when two browser tabs have changed them", () => {
    // Progress of an older build whose gallery did not have the picture `cg` yet.
    const progress = '{"version":342,"messages":{}}';
    stored[`${UID}_globalData`] = progress;
    const [first, second] = [start(), start()];
    // Filling in the absent gallery happens in memory only. Starting must not rewrite a valid
    // record, which another tab may be using.
    expect(stored[`${UID}_globalData`]).toBe(progress);
    first.globalData.cgGallery.cg = { unlocked: true };
    first.globalData.messages.first = { read: true };
    first.saveGlobalData();
    second.globalData.messages.second = { read: true };
    // The second instance still has `cg` locked in memory, and its save must not undo the
    // unlocking by the first.
    second.saveGlobalData();
    expect(start().globalData).toMatchObject({
      cgGallery: { cg: { unlocked: true } },
      messages: { first: { read: true }, second: { read: true } },
    });
    first.resetGlobalData();
    // The second instance still holds both messages in memory. Merging must notice the reset, or
    // this save would bring them back.
    second.saveGlobalData();
    expect(start().globalData.messages).toEqual({});
  });

  it("ignore records of another game version, which are backed up when the game starts", () => {
    const progress = '{"version":341,"messages":{"old":{"read":true}}}';
    stored[`${UID}_globalData`] = progress;
    // The running game meets a record of version 341 here and must not merge the message "old"
    // into its own progress.
    game.saveGlobalData();
    expect(game.globalData.messages).toEqual({});
    // Written again because the save above may have replaced it.
    stored[`${UID}_globalData`] = progress;
    stored[`${UID}_settings`] = '{"version":341,"messageSpeed":1}';
    start();
    expect(game.globalData.messages).toEqual({});
    expect(Object.values(stored)).toEqual(
      expect.arrayContaining([progress, '{"version":341,"messageSpeed":1}']),
    );
  });

  it("keep the saved games even if a script has changed the version of the settings", () => {
    save(7, "mine");
    // A version of 341 in the stored settings would empty the slots at the next start, so the
    // changed field must not take effect there.
    game.settings.version = 341;
    game.saveSettings();
    expect(start().saveGameSlots[7].date).not.toBe("");
  });

  it("keep the persistent variables that two browser tabs have set", () => {
    const first = game;
    const second = start();
    for (const page of [first, second]) declareVariables(page);
    first.variableStore.setNumberValueTo({ index: 2, scope: 2 }, 5);
    first.saveGlobalData();
    second.variableStore.setNumberValueTo({ index: 1, scope: 2 }, 6);
    second.saveGlobalData();
    // The first instance never set index 1 itself. Saving again must keep the 6 of the second
    // instance instead of writing its own gap over it.
    first.saveGlobalData();
    // Index 0 was never set, and JSON stores such a gap as null.
    expect(start().globalData.persistentNumbers.main).toEqual([null, 6, 5]);
  });

  it("lose the read messages in a reset, but not the persistent variables", () => {
    declareVariables(game);
    game.globalData.messages.hello = { read: true };
    game.variableStore.setNumberValueTo({ index: 0, scope: 2 }, 5);
    game.resetGlobalData();
    // Written after the reset to show that the variable store is still linked to the progress that
    // gets saved. A reset that broke the link would lose this 6.
    game.variableStore.setNumberValueTo({ index: 1, scope: 2 }, 6);
    game.saveGlobalData();
    start();
    expect(game.globalData.messages).toEqual({});
    expect(game.globalData.persistentNumbers.main).toEqual([5, 6]);
  });
});

/**
 * Needed for each new instance that uses variables, since each has its own store. In these tests,
 * scope 2 with index 1 ends up in `persistentNumbers.main[1]`.
 */
function declareVariables({ variableStore, globalData }: GameManager): void {
  variableStore.setupDomains(["main"]);
  variableStore.linkPersistent(globalData);
}

describe("saved games", () => {
  it("are refused for a slot that does not exist", () => {
    // Slots count from 0 in code but from 1 in messages, so slot 500 is reported as 501.
    expect(save(500, "mine")).toBeNull();
    expect(Object.keys(stored).filter((key) => key.includes("SaveGame"))).toEqual([]);
    expect(console.error).toHaveBeenLastCalledWith(expect.stringContaining("no save slot 501"));
  });

  it("show the captured scene in their slot and can be loaded", () => {
    // Fixes the date, where month 0 is January. The real clock returns before the restart, so the
    // date in the slot must come from the stored header.
    vi.setSystemTime(new Date(2026, 0, 2));
    save(3, "mine");
    vi.useRealTimers();
    expect(start().saveGameSlots[3]).toEqual({
      date: "Fri Jan 02 2026",
      chapter: "Chapter 1",
      scene: "Prologue",
      image: null,
    });
    game.load(3);
    expect(game.loadedSaveGame?.encodedObjectStore[3]).toEqual({ note: "mine" });
    expect(SceneManager.switchTo).toHaveBeenCalledOnce();
    expect(stopAllMusic).toHaveBeenCalledOnce();
  });

  it("are not written if capturing fails, even if an earlier capture exists", () => {
    save(3, "old");
    // Too incomplete to be captured, which makes `prepareSaveGame` throw.
    const scene = { layout: {}, behavior: {}, sceneDocument: null };
    Object.assign(SceneManager, { scene, nextScene: scene });
    Object.assign(game, { scene });
    expect(() => game.prepareSaveGame()).toThrow();
    // If the failed capture left the earlier one in place, this would write the note "old" into
    // slot 4 as if it were the current scene.
    expect(game.save(4)).toBeNull();
    expect(showNotice).toHaveBeenCalledOnce();
  });

  it("contain nothing of ended scenes, with which earlier builds saved the whole database", () => {
    const ended = { $ns: "vn", $class: "Object_Scene", disposed: true };
    const encodedObjectStore = [null, null, null, { ...ended, database: "large" }];
    stored[`${UID}_SaveGame_3`] = JSON.stringify({
      encodedObjectStore,
      sceneUid: "story",
      data: "$$qzr_obj_ref 3",
    });
    // Of a disposed scene only its class and the `disposed` flag remain; other fields such as
    // `database` are dropped on reading.
    expect(start().getSaveGame(3)?.encodedObjectStore[3]).toEqual(ended);
  });

  it("appear when another browser tab saves them and disappear when it clears the storage", async () => {
    const page = new EventTarget();
    vi.stubGlobal("addEventListener", page.addEventListener.bind(page));
    const sendStorageEvent = (key: string | null) =>
      page.dispatchEvent(Object.assign(new Event("storage"), { key }));
    // Must follow the stub above, so that the listener for storage events is attached to `page`.
    await storage.initialize();
    const first = game;
    expect(first.saveGameSlots[3].date).toBe("");
    start();
    save(3, "theirs");
    // Browsers send this event only to the other tabs, and the replaced storage sends none, so the
    // test dispatches it itself.
    sendStorageEvent(`${UID}_SaveGame_3`);
    expect(first.saveGameSlots[3].scene).toBe("Prologue");
    stored = {};
    // A null key is how browsers report that the whole storage was cleared.
    sendStorageEvent(null);
    expect(first.saveGameSlots[3].date).toBe("");
  });

  it("stay unchanged if the storage is full, and the player sees a notice", () => {
    save(3, "old");
    const before = { ...stored };
    // The first pattern refuses the game but not its header, the second only the header. Whichever
    // write fails, changes already made must be taken back.
    for (const keys of [/_3$/, /_Header$/]) {
      refused = keys;
      expect(save(3, "new")).toBeNull();
      expect(stored).toEqual(before);
    }
    expect(showNotice).toHaveBeenCalledTimes(2);
  });

  // The count covers writes and removals together. Later changes do nothing and throw nothing, as
  // if the page had closed at that moment.
  it.each([0, 1, 2, 3])("match their slot if the page closes after %i changes of the storage", (count) => {
    save(3, "old");
    const { localStorage } = globalThis;
    let left = count;
    const whilePageIsOpen =
      <T extends unknown[]>(change: (...values: T) => void) =>
      (...values: T) => {
        if (left-- > 0) change(...values);
      };
    vi.stubGlobal("localStorage", {
      ...localStorage,
      setItem: whilePageIsOpen(localStorage.setItem),
      removeItem: whilePageIsOpen(localStorage.removeItem),
    });
    save(3, "new", "next");
    vi.stubGlobal("localStorage", localStorage);
    const { sceneUid } = start().getSaveGame(3)!;
    // The slot must describe the game that is really stored, even if the header was not updated.
    // With 2 changes the new game is in place, so the slot has to show "Scene 1".
    expect(game.saveGameSlots[3].scene).toBe(sceneUid === "next" ? "Scene 1" : "Prologue");
    // The second change is the one that replaces the game; after 0 or 1 changes the old game must
    // still be readable.
    expect(sceneUid).toBe(count < 2 ? "story" : "next");
  });

  it("keep their slot if the header or the game is damaged, the scene is missing, or the header does not fit into the storage", () => {
    save(3, "mine");
    for (const damage of ["{", undefined]) {
      if (damage) stored[`${UID}_SaveGame_3_Header`] = damage;
      else delete stored[`${UID}_SaveGame_3_Header`];
      // Without a usable header the date is unknown, but the scene can still be found through the
      // `sceneUid` of the game itself.
      expect(start().saveGameSlots[3]).toMatchObject({ date: "?", scene: "Prologue" });
    }
    // A damaged saved game must not make its slot look empty.
    stored[`${UID}_SaveGame_3`] = "{";
    expect(start().saveGameSlots[3].date).toBe("?");
    stored[`${UID}_SaveGame_3_Header`] = '{"date":"today","chapterUid":"one","sceneUid":"sequel"}';
    expect(start().saveGameSlots[3]).toMatchObject({ date: "today", chapter: "Chapter 1", scene: "?" });
    save(3, "old");
    const { localStorage } = globalThis;
    const setItem = (key: string, text: string) => {
      // Once the game has been written, the pattern matches every further key, so the header that
      // follows is refused as if the storage had just become full.
      if (key.endsWith("_3")) refused = /./;
      stored[key] = text;
    };
    vi.stubGlobal("localStorage", {
      ...localStorage,
      setItem: (key: string, text: string) =>
        refused.test(key) ? localStorage.setItem(key, text) : setItem(key, text),
    });
    // The game matters more than its header: the save counts as successful, and the slot can be
    // loaded without the header.
    expect(save(3, "new")).not.toBeNull();
    start().load(3);
    expect(game.loadedSaveGame?.encodedObjectStore[3]).toEqual({ note: "new" });
  });

  it("never have a thumbnail with an external address", () => {
    const header = {
      date: "today",
      chapterUid: "one",
      sceneUid: "story",
      image: "https://example.org/a.png",
    };
    stored[`${UID}_SaveGame_3_Header`] = JSON.stringify(header);
    expect(start().saveGameSlots[3].image).toBeNull();
  });

  it("only show a notice if they are missing, damaged or of a later version", () => {
    save(3, "mine");
    const saved = { sceneUid: "story", encodedObjectStore: [null], data: "" };
    // Each record fails at another step: text that is not JSON, a scene that is not listed, an
    // unregistered class, and a reference to entry 7 in a store with one entry.
    for (const record of [
      "\u0001packed 5 ???",
      JSON.stringify({ ...saved, sceneUid: "sequel" }),
      JSON.stringify({ ...saved, encodedObjectStore: [{ $ns: "gs", $class: "Object_Dream" }] }),
      JSON.stringify({ ...saved, data: "$$qzr_obj_ref 7" }),
    ]) {
      stored[`${UID}_SaveGame_3`] = record;
      game.load(3);
    }
    // The header stays, so the slot looks used although its game is gone. This gives the fifth
    // notice after the four records above.
    delete stored[`${UID}_SaveGame_3`];
    game.load(3);
    expect(showNotice).toHaveBeenCalledTimes(5);
    // Slot 4 was never saved, and loading an empty slot does nothing, so the count stays at 5.
    game.load(4);
    expect(showNotice).toHaveBeenCalledTimes(5);
    // None of the failed attempts may leave a half-loaded game behind or leave the current scene.
    expect([game.loadedSaveGame, SceneManager.switchTo.mock.calls]).toEqual([null, []]);
  });
});
