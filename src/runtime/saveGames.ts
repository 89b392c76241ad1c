import { ObjectCodec } from "../engine/platform/ObjectCodec";
import { type EncodedObject, ObjectCodecContext } from "../engine/platform/ObjectCodecContext";
import { packText, unpackText } from "../engine/platform/textPacking";
import type { Object_Scene } from "../objects/Object_Scene";
import {
  AudioManager,
  DataManager,
  GameManager,
  GameStorage,
  Graphics,
  RecordManager,
  SceneManager,
} from "../services";
import type { Object_Message } from "../ui/framework/Object_Message";
import type { SavedScene } from "./SceneData";
import { findSnapshot } from "./thumbnails";

/**
 * Goes up when something is stored in another way, so that loading can go by it. From 1 on the rows of a choice tell
 * whose variables they show, from 2 on messages what theirs held.
 */
const FORMAT = 2;

/** A captured game as it is stored. */
export interface SaveGame {
  /** Games of earlier builds have none. */
  format?: number;
  encodedObjectStore: EncodedObject[];
  sceneUid: string;
  /** Refers to the saved scene in the store. */
  data: string;
}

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

/** The screen, the scene and its behaviour are not saved: whoever loads brings their own. */
const LIVE_OBJECTS = 3;
/** Stands for a date or a name that cannot be found. */
const UNKNOWN = "?";
const BLANK_HEADER = "{}";

/** Until then the menu stands in which the player chooses a slot. */
const PACKING_DELAY_MS = 800;

/** The built-in message boxes, with the control that shows messages in each. */
const MESSAGE_BOXES = [
  ["messageBox", "gameMessage_message"],
  ["nvlMessageBox", "nvlGameMessage_message"],
  ["messageMenu", null],
] as const;

export function emptySlot(): SaveGameSlot {
  return { date: "", chapter: "", scene: "", image: null };
}

/** The scene as records. */
export function captureScene(scene: Object_Scene): SaveGame {
  const live = [Graphics.viewport, scene, scene.behavior];
  const context = new ObjectCodecContext(live, new Array(LIVE_OBJECTS).fill(null));
  const data = ObjectCodec.encode(collectScene(scene), context) as string;
  const sceneUid = scene.sceneDocument!.uid;
  return { format: FORMAT, encodedObjectStore: context.encodedObjectStore, sceneUid, data };
}

/** Captured games in the form in which they are stored. */
const packedGames = new WeakMap<object, string>();

/** Packs a captured game and fetches its picture while the player looks for a slot, so that saving takes no time. */
export function packSoon(saveGame: SaveGame): void {
  setTimeout(() => {
    packedGames.set(saveGame, pack(saveGame));
    findSnapshot();
  }, PACKING_DELAY_MS);
}

const pack = (value: object): string => packText(JSON.stringify(value));

function collectScene(scene: Object_Scene): SavedScene {
  const { audioLayers, soundReferences } = AudioManager;
  return {
    resourceContext: scene.behavior.resourceContext?.toDataBundle() ?? [],
    currentCharacter: scene.currentCharacter,
    characterParams: GameManager.characterParams,
    frameCount: Graphics.frameCount,
    tempFields: GameManager.tempFields,
    viewport: scene.viewport,
    characters: scene.characters,
    characterNames: RecordManager.charactersArray.map(({ name, index }) => ({ name, index })),
    backgrounds: scene.backgrounds,
    pictures: scene.pictureContainer.subObjectsByDomain,
    texts: scene.textContainer.subObjectsByDomain,
    videos: scene.videoContainer.subObjectsByDomain,
    viewports: scene.viewportContainer.subObjects,
    commonEvents: scene.commonEventContainer.subObjects,
    hotspots: scene.hotspotContainer.subObjectsByDomain,
    timers: scene.timerContainer.subObjectsByDomain,
    interpreter: scene.interpreter,
    messageBoxes: MESSAGE_BOXES.map(([id, controlId]) => ({
      visible: (SceneManager.objectById(id) as { visible?: boolean } | null)?.visible ?? false,
      id,
      message: controlId && (SceneManager.objectById(controlId) as Object_Message | null),
    })),
    backlog: GameManager.backlog,
    variableStore: GameManager.variableStore,
    defaults: GameManager.defaults,
    transitionData: SceneManager.transitionData,
    audio: { audioLayers, soundReferences },
    messageAreas: scene.messageAreaContainer.subObjectsByDomain,
    domains: scene.behavior.domains,
  };
}

/** What a slot shows for a header. It never looks free, not even when its chapter or scene is no longer in the game. */
export function describeSlot({ date, chapterUid, sceneUid, image }: SaveGameHeader): SaveGameSlot {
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
  if (write(key, saveGame)) {
    // Its picture is packed already.
    if (put(headerKey(key), header ? JSON.stringify(header) : null)) return true;
    if (!put(key, earlier)) return true;
  }
  put(headerKey(key), earlierHeader);
  return false;
}

/** Stores a text, or nothing. */
function put(key: string, text: string | null): boolean {
  if (text !== null) return GameStorage.setData(key, text);
  GameStorage.remove(key);
  return true;
}

/** Null when nothing is stored there, the record is damaged or this version of the game cannot play it. */
export function readSaveGame(key: string): SaveGame | null {
  const saveGame = read<SaveGame>(key);
  return saveGame && isPlayable(saveGame) ? saveGame : null;
}

/** A later version may have saved scenes that this one lacks. */
function isPlayable({ sceneUid, encodedObjectStore: store, data }: SaveGame): boolean {
  return (
    Boolean(DataManager.getDocumentSummary(sceneUid)) &&
    Array.isArray(store) &&
    ObjectCodec.isWhole(data, store, LIVE_OBJECTS)
  );
}

/** Null when nothing is stored there. A game whose header is damaged or missing gets a new one: its slot must not look free. */
export function readHeader(key: string): SaveGameHeader | null {
  const header = read<Partial<SaveGameHeader>>(headerKey(key));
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
export function putSaveGameAside(key: string): void {
  GameStorage.putAside(headerKey(key));
  GameStorage.putAside(key);
}

const headerKey = (key: string): string => `${key}_Header`;

function write(key: string, value: object): boolean {
  return GameStorage.setData(key, packedGames.get(value) ?? pack(value));
}

function read<T>(key: string): T | null {
  const text = GameStorage.getData(key);
  if (text === null) return null;
  try {
    return JSON.parse(unpackText(text)) as T;
  } catch (error) {
    console.error(`[GameManager] "${key}" is damaged and counts as empty`, error);
    return null;
  }
}
