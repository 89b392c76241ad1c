import { ObjectCodec } from "../engine/platform/ObjectCodec";
import type { EncodedObject } from "../engine/platform/ObjectCodecContext";
import { compressText, decompressText } from "../engine/platform/textCompression";
import { DataManager, GameStorage } from "../services";
import { LIVE_OBJECT_COUNT, type SaveGame } from "./captureScene";
import { findSnapshot } from "./thumbnails";

export interface SaveGameHeader {
  date: string;
  chapterUid: string;
  sceneUid: string;
  /** Thumbnail of the screen, as a data URL. */
  image?: string;
}

/** Save slot as menus show it. An empty slot has no date. */
export interface SaveGameSlot {
  date: string;
  chapter: string;
  scene: string;
  image: string | null;
}

/** Shown instead of an unknown date or name. */
const UNKNOWN = "?";
const BLANK_HEADER = "{}";

/** Delay before a captured game is compressed, so that the save menu can open first. */
const PACKING_DELAY_MS = 800;

export function createEmptySlot(): SaveGameSlot {
  return { date: "", chapter: "", scene: "", image: null };
}

/** Compressed captured games, ready to be stored. */
const packedGames = new WeakMap<object, string>();

/** Compresses a captured game and creates its snapshot while the player is choosing a slot, so that saving is fast. */
export function schedulePacking(saveGame: SaveGame): void {
  setTimeout(() => {
    packedGames.set(saveGame, toPackedJson(saveGame));
    findSnapshot();
  }, PACKING_DELAY_MS);
}

const toPackedJson = (value: object): string => compressText(JSON.stringify(value));

/**
 * Returns the slot that menus show for a header. The slot has a date even if the chapter or scene no longer exists, so
 * that the slot does not look empty.
 */
export function createSlot({ date, chapterUid, sceneUid, image }: SaveGameHeader): SaveGameSlot {
  const nameOf = (uid: string): string => {
    const document = DataManager.getDocumentSummary(uid);
    return document ? (document.items.name ?? "") : UNKNOWN;
  };
  return {
    date,
    chapter: nameOf(chapterUid),
    scene: nameOf(sceneUid),
    image: isThumbnail(image) ? image : null,
  };
}

/** Accepts only data URLs. The browser would request any other address that a manipulated header contains. */
const isThumbnail = (image: unknown): image is string => /^data:image\/(jpeg|png);/.test(String(image));

/**
 * Stores a game with its header. If the storage is full, restores the earlier game and returns false. If that fails
 * too, keeps the new game with a blank header and returns true. `readHeader` replaces a blank header, which also
 * remains if the page closes during the write.
 */
export function writeSaveGame(key: string, saveGame: SaveGame, header?: SaveGameHeader): boolean {
  const earlier = GameStorage.getData(key);
  const earlierHeader = GameStorage.getData(headerKey(key));
  if (!GameStorage.setData(headerKey(key), BLANK_HEADER)) return false;
  if (writePacked(key, saveGame)) {
    // The header is stored without compression, since its thumbnail is already compressed.
    if (setOrRemove(headerKey(key), header ? JSON.stringify(header) : null)) return true;
    if (!setOrRemove(key, earlier)) return true;
  }
  setOrRemove(headerKey(key), earlierHeader);
  return false;
}

/** Stores a text, or removes the key if `text` is null. */
function setOrRemove(key: string, text: string | null): boolean {
  if (text !== null) return GameStorage.setData(key, text);
  GameStorage.remove(key);
  return true;
}

/** Returns a saved game, or null if it is missing, damaged or needs a newer version of the game. */
export function readSaveGame(key: string): SaveGame | null {
  const saveGame = readPacked<SaveGame>(key);
  if (!saveGame || !Array.isArray(saveGame.encodedObjectStore)) return null;
  stripDisposedScenes(saveGame.encodedObjectStore);
  return isPlayable(saveGame) ? saveGame : null;
}

/**
 * Removes the contents of ended scenes from a saved game. Earlier builds saved these scenes and, with them, the whole
 * database.
 */
function stripDisposedScenes(store: EncodedObject[]): void {
  store.forEach((record, index) => {
    const { $class, $ns, disposed } = (record ?? {}) as Record<string, unknown>;
    if ($class === "Object_Scene" && disposed) store[index] = { disposed, $class, $ns };
  });
}

/** Whether this version of the game has the scene and all classes that a saved game uses. */
function isPlayable({ sceneUid, encodedObjectStore: store, data }: SaveGame): boolean {
  return (
    Boolean(DataManager.getDocumentSummary(sceneUid)) && ObjectCodec.canDecode(data, store, LIVE_OBJECT_COUNT)
  );
}

/**
 * Returns the header of a saved game, or null if the slot is empty. A damaged or missing header is recovered from the
 * game, so that its slot does not look empty.
 */
export function readHeader(key: string): SaveGameHeader | null {
  const header = readPacked<Partial<SaveGameHeader>>(headerKey(key));
  const isWhole = [header?.date, header?.chapterUid, header?.sceneUid].every(
    (text) => typeof text === "string",
  );
  return isWhole ? (header as SaveGameHeader) : recoverHeader(key);
}

/** Creates a header for a stored game, even if the game itself is damaged. */
function recoverHeader(key: string): SaveGameHeader | null {
  if (!GameStorage.exists(key)) return null;
  const sceneUid = readSaveGame(key)?.sceneUid ?? "";
  const chapterUid = DataManager.getDocumentSummary(sceneUid)?.items.chapterUid ?? "";
  return { date: UNKNOWN, chapterUid, sceneUid };
}

/** Empties a slot. The saved game is kept as a backup that no menu shows. */
export function moveSaveGameToBackup(key: string): void {
  GameStorage.putAside(headerKey(key));
  GameStorage.putAside(key);
}

const headerKey = (key: string): string => `${key}_Header`;

function writePacked(key: string, value: object): boolean {
  return GameStorage.setData(key, packedGames.get(value) ?? toPackedJson(value));
}

function readPacked<T>(key: string): T | null {
  const text = GameStorage.getData(key);
  if (text === null) return null;
  try {
    return JSON.parse(decompressText(text)) as T;
  } catch (error) {
    console.error(`[GameManager] "${key}" is damaged and counts as empty`, error);
    return null;
  }
}
