import type { Component_EventEmitter } from "./components/Component_EventEmitter";
import { Effect } from "./engine/graphics/Effect";
import { TextureFilter } from "./engine/graphics/enumerations";
import { installLive2DKit, live2DKit } from "./engine/graphics/live2dKit";
import { type Live2DPage, startPageKit } from "./engine/graphics/pageLive2DKit";
import { Texture2D } from "./engine/graphics/Texture2D";
import { loadFontRules } from "./engine/graphics/webFonts";
import { builtInNotices, showNotice } from "./engine/platform/notice";
import { FileNotFoundError } from "./engine/platform/readFile";
import { gs, vn } from "./namespaces";
import type { SceneObject } from "./objects/stageKinds";
import type { GameDocument } from "./runtime/documents";
import { Fonts } from "./runtime/Fonts";
import { Sprite_Debug } from "./runtime/Sprite_Debug";
import { applyAspectRatio } from "./runtime/settings";
import {
  $PARAMS,
  DataManager,
  GameManager,
  GameStorage,
  Graphics,
  Input,
  LanguageManager,
  RecordManager,
  ResourceManager,
  SceneManager,
  UIManager,
} from "./services";
import { registerDefinitions } from "./ui/definitions/registerDefinitions";

/** Half of 480, the screen height in pixels for which line spacings are defined. */
const REFERENCE_HEIGHT = 240;
/** Delay before missing documents are requested again. */
const RETRY_DELAY_MS = 2500;
/** Number of frames after which the displayed frame time is updated. */
const FRAME_TIME_INTERVAL = 30;

/** Published as `gs.Main`. Host pages can replace these functions. */
export const Main = {
  start: startGame,
  frameCallback: runFrame,
  updateFrame,
  /** Whether the document index, which also lists the languages, has loaded. */
  get languagesLoaded(): boolean {
    return DataManager.summaries?.loaded === true;
  },
};

/** Loads the database, sets up the screen and the settings, and opens the first scene. */
async function startGame(): Promise<void> {
  // Request the files first, so that they load while the screen is set up.
  const database = loadDatabase();
  startGraphics();
  Input.initialize();
  Input.Mouse.initialize();
  await database;
  const startUid = findStartSceneUid();
  // Request the scene's document now, so that the scene can request its pictures as soon as it starts.
  if (startUid) DataManager.getDocument(startUid);
  await GameStorage.initialize();
  GameManager.loadPlayerData();
  applyAspectRatio();
  loadAndShowCursor();
  // Prefetch the fonts' style sheet. The code that loads the fonts awaits the same request and handles its errors.
  loadFontRules().catch(() => {});
  registerDefinitions(UIManager, $PARAMS.resolution);
  UIManager.setup();
  SceneManager.switchTo(createStartScene(startUid));
}

function startGraphics(): void {
  Texture2D.filter = TextureFilter.LINEAR;
  for (const name of ["lod_blur", "pixelate"] as const)
    Effect.registerEffect(Effect.fragmentShaderInfos[name]);
  const { width, height } = $PARAMS.resolution;
  Graphics.initialize(width, height);
  Graphics.onDispose = () => ResourceManager.dispose();
  Graphics.scale = height / REFERENCE_HEIGHT / 2;
  Fonts.initialize();
  if (!live2DKit) installLive2DKit(startPageKit(globalThis as Partial<Live2DPage>));
  Graphics.onEachFrame(Main.frameCallback);
}

/** Runs a frame. An error in a preview pauses the game until the authoring editor requests another preview. */
function runFrame(): void {
  if (isWaitingForEditor()) return;
  try {
    Main.updateFrame();
  } catch (error) {
    if ($PARAMS.preview) $PARAMS.preview = { error };
    throw error;
  }
}

function updateFrame(): void {
  Graphics.frameStart = performance.now();
  updateSceneAndInput();
  Graphics.frameCount++;
  showFrameTime(performance.now() - Graphics.frameStart);
}

/**
 * Updates the current scene and the input. Discards presses while the screen is frozen or a scene loads, because a
 * hasty second tap on a menu button is not meant for the next screen.
 */
function updateSceneAndInput(): void {
  const isWaiting = Graphics.frozen || SceneManager.scene?.loading === true;
  if (isWaiting) {
    Input.Mouse.clear();
    Input.update();
  }
  try {
    SceneManager.update();
  } finally {
    if (!isWaiting) Input.update();
  }
}

/** Whether the game has to wait until the authoring editor requests a preview. */
function isWaitingForEditor(): boolean {
  const { preview, testOffline } = $PARAMS;
  if (preview) return preview.error !== undefined;
  return Boolean(testOffline) && window.parent !== window && !SceneManager.scene;
}

let debugSprite: Sprite_Debug | null = null;

function showFrameTime(milliseconds: number): void {
  if ($PARAMS.showDebugInfo) debugSprite ??= new Sprite_Debug();
  if (!debugSprite) return;
  debugSprite.visible = $PARAMS.showDebugInfo;
  if (Graphics.frameCount % FRAME_TIME_INTERVAL !== 0) return;
  debugSprite.frameTime = milliseconds.toFixed(1);
  debugSprite.redraw();
}

/** Loads the database: first the index of the game's documents, then the documents that every scene needs. */
async function loadDatabase(): Promise<void> {
  await loadDocumentsWithRetries(() => ["RESOURCES", "SUMMARIES"].map((uid) => DataManager.getDocument(uid)));
  RecordManager.load();
  await loadDocumentsWithRetries(() =>
    ["global_variables", "language_profile", "vn.chapter"].flatMap((type) =>
      DataManager.getDocumentsByType(type),
    ),
  );
  RecordManager.initialize();
  GameStorage.location = RecordManager.system.gameDataPath ?? GameStorage.location;
  LanguageManager.initialize();
  SceneManager.initialize();
}

/**
 * Requests documents until all of them have arrived. Shows a notice after the first failure. Throws if a file does not
 * exist.
 */
async function loadDocumentsWithRetries(request: () => (GameDocument | null)[]): Promise<void> {
  let notice: HTMLElement | undefined;
  let errors: Error[];
  while (true) {
    const documents = request();
    if (!DataManager.documentsLoaded) await waitUntilLoaded(DataManager.events);
    errors = documents.flatMap((document) => document?.error ?? []);
    if (errors.length === 0 || errors.some((error) => error instanceof FileNotFoundError)) break;
    notice ??= showNotice(builtInNotices.offline, () => location.reload());
    await new Promise((resolve) => setTimeout(resolve, RETRY_DELAY_MS));
  }
  notice?.remove();
  if (errors.length > 0) throw new Error("The game's files are missing.");
}

async function loadAndShowCursor(): Promise<void> {
  const { cursor } = RecordManager.system;
  if (!cursor?.name) return;
  ResourceManager.getBitmap(`Graphics/Pictures/${cursor.name}`);
  await waitUntilLoaded(ResourceManager.events);
  GameManager.setupCursor();
}

/** Waits until a manager reports that all requested files have loaded. */
function waitUntilLoaded(events: Component_EventEmitter): Promise<void> {
  return new Promise((resolve) => events.once("loaded", () => resolve()));
}

/** Returns the uid of the scene that the authoring editor previews, or else of the game's intro scene, if any. */
function findStartSceneUid(): string | null {
  const { useIntroScene, introInfo } = RecordManager.system;
  const introUid = useIntroScene ? introInfo?.scene?.uid : undefined;
  return (
    $PARAMS.preview?.scene?.uid ?? (introUid && DataManager.getDocumentSummary(introUid) ? introUid : null)
  );
}

function createStartScene(uid: string | null): SceneObject {
  if (!uid)
    return new gs.Object_Layout(LanguageManager.languages.length > 1 ? "languageMenuLayout" : "titleLayout");
  return new vn.Object_Scene({ uid });
}
