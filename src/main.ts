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

/** Line spacings are given for a screen of so many lines. */
const REFERENCE_HEIGHT = 240;
/** Documents that did not come are asked for again so much later. */
const RETRY_DELAY_MS = 2500;
/** How often the display of the frame time changes. */
const FRAME_TIME_INTERVAL = 30;

/** What pages find as `gs.Main`. They may put operations of their own in the place of these. */
export const Main = {
  start: startGame,
  frameCallback: runFrame,
  updateFrame,
  /** Whether the index of all documents is there, and so what the others are. */
  get languagesLoaded(): boolean {
    return DataManager.summaries?.loaded === true;
  },
};

/**
 * Starts the game: the documents in two waves and meanwhile the screen, the player's settings, and at last the first
 * scene, which loads what it shows. Rejects, with a text for the player, when the game cannot run.
 */
async function startGame(): Promise<void> {
  // Files are asked for first: the screen is set up while they come.
  const database = loadDatabase();
  startGraphics();
  Input.initialize();
  Input.Mouse.initialize();
  await database;
  const startUid = findStartSceneUid();
  // Once it is there, the scene asks for its pictures as soon as it begins.
  if (startUid) DataManager.getDocument(startUid);
  await GameStorage.initialize();
  GameManager.loadPlayerData();
  applyAspectRatio();
  loadAndShowCursor();
  // Nobody waits for it yet. Once it has come, fonts load as soon as they are asked for; who asks hears what went wrong.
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

/** A frame that fails in a preview ends it, until the editor asks anew. */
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
 * What is pressed while the picture stands still, or a scene loads, reaches nobody, however long it is held: a hasty
 * second tap on a menu's button was not meant for the slider that fades in under the finger.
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

/** An editor that holds the page in a frame of its own says first what it wants to see. */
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

/** The index tells what the second wave consists of. */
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
}

/** Asks for documents until they have come whole: without these the game cannot begin. Meanwhile the player is told. */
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

/** It belongs to no scene. Everything else is asked for by the first scene that shows it. */
async function loadAndShowCursor(): Promise<void> {
  const { cursor } = RecordManager.system;
  if (!cursor?.name) return;
  ResourceManager.getBitmap(`Graphics/Pictures/${cursor.name}`);
  await waitUntilLoaded(ResourceManager.events);
  GameManager.setupCursor();
}

/** The managers look once a frame whether everything that was asked for is there. */
function waitUntilLoaded(events: Component_EventEmitter): Promise<void> {
  return new Promise((resolve) => events.once("loaded", () => resolve()));
}

/** The scene that an editor asks for, or the game's own first one. */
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
