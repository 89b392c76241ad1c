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
  /** A small picture of the screen, as a data URL. */
  image?: string;
}

/** What menus show of a slot. An empty one has no date. */
export interface SaveGameSlot {
  date: string;
  chapter: string;
  scene: string;
  image: string | null;
}

/** Stands for a date or a name that cannot be found. */
const UNKNOWN = "?";
const BLANK_HEADER = "{}";

/** Until then the menu stands in which the player chooses a slot. */
const PACKING_DELAY_MS = 800;

export function createEmptySlot(): SaveGameSlot {
  return { date: "", chapter: "", scene: "", image: null };
}

/** Captured games in the form in which they are stored. */
const packedGames = new WeakMap<object, string>();

/** Packs a captured game and fetches its picture while the player looks for a slot, so that saving takes no time. */
export function schedulePacking(saveGame: SaveGame): void {
  setTimeout(() => {
    packedGames.set(saveGame, toPackedJson(saveGame));
    findSnapshot();
  }, PACKING_DELAY_MS);
}

const toPackedJson = (value: object): string => compressText(JSON.stringify(value));

/** What a slot shows for a header. It never looks free, not even when its chapter or scene is no longer in the game. */
export function createSlot({ date, chapterUid, sceneUid, image }: SaveGameHeader): SaveGameSlot {
  const nameOf = (uid: string): string => {
    const document = DataManager.getDocumentSummary(uid);
    return document ? document.items.name || "DELETED" : UNKNOWN;
  };
  return {
    date,
    chapter: nameOf(chapterUid),
    scene: nameOf(sceneUid),
    image: isThumbnail(image) ? image : null,
  };
}

/** An image of its own: a path would be requested from wherever it leads to. */
const isThumbnail = (image: unknown): image is string => /^data:image\/(jpeg|png);/.test(String(image));

/**
 * Stores both or neither, and tells which. While the game is written its header is blank, and whoever reads it makes one
 * from the game: so a slot shows what it holds, in whichever moment the page ends. If the store takes neither the header
 * nor the earlier game back, the new game stays.
 */
export function writeSaveGame(key: string, saveGame: SaveGame, header?: SaveGameHeader): boolean {
  const earlier = GameStorage.getData(key);
  const earlierHeader = GameStorage.getData(headerKey(key));
  if (!GameStorage.setData(headerKey(key), BLANK_HEADER)) return false;
  if (writePacked(key, saveGame)) {
    // Its picture is packed already.
    if (setOrRemove(headerKey(key), header ? JSON.stringify(header) : null)) return true;
    if (!setOrRemove(key, earlier)) return true;
  }
  setOrRemove(headerKey(key), earlierHeader);
  return false;
}

/** Stores a text, or nothing. */
function setOrRemove(key: string, text: string | null): boolean {
  if (text !== null) return GameStorage.setData(key, text);
  GameStorage.remove(key);
  return true;
}

/** Null when nothing is stored there, the record is damaged or this version of the game cannot play it. */
export function readSaveGame(key: string): SaveGame | null {
  const saveGame = readPacked<SaveGame>(key);
  if (!saveGame || !Array.isArray(saveGame.encodedObjectStore)) return null;
  stripDisposedScenes(saveGame.encodedObjectStore);
  return isPlayable(saveGame) ? saveGame : null;
}

/** In earlier builds a button of an ended scene brought all of that along, and the whole database with it. */
function stripDisposedScenes(store: EncodedObject[]): void {
  store.forEach((record, index) => {
    const { $class, $ns, disposed } = (record ?? {}) as Record<string, unknown>;
    if ($class === "Object_Scene" && disposed) store[index] = { disposed, $class, $ns };
  });
}

/** A later version may have saved scenes that this one lacks. */
function isPlayable({ sceneUid, encodedObjectStore: store, data }: SaveGame): boolean {
  return (
    Boolean(DataManager.getDocumentSummary(sceneUid)) && ObjectCodec.canDecode(data, store, LIVE_OBJECT_COUNT)
  );
}

/** Null when nothing is stored there. A game whose header is damaged or missing gets a new one: its slot must not look free. */
export function readHeader(key: string): SaveGameHeader | null {
  const header = readPacked<Partial<SaveGameHeader>>(headerKey(key));
  const isWhole = [header?.date, header?.chapterUid, header?.sceneUid].every(
    (text) => typeof text === "string",
  );
  return isWhole ? (header as SaveGameHeader) : recoverHeader(key);
}

/** Also for a game that cannot be read. */
function recoverHeader(key: string): SaveGameHeader | null {
  if (!GameStorage.exists(key)) return null;
  const sceneUid = readSaveGame(key)?.sceneUid ?? "";
  const chapterUid = DataManager.getDocumentSummary(sceneUid)?.items.chapterUid ?? "";
  return { date: UNKNOWN, chapterUid, sceneUid };
}

/** Frees a slot. What it held is kept where no menu shows it. */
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
