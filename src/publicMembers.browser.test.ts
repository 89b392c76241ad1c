/*
 * Checks that objects which host pages, extensions and scripts can reach still have certain
 * members with their first values. A table gives, for each owner, a function that creates or
 * returns the object and the members expected on it. One test runs per row: it calls the function,
 * reads the listed names and compares the result with the table. The functions run inside the
 * tests, after the test interface has been opened, so rows may use services and controls that do
 * not work earlier.
 */
import { beforeAll, expect, it } from "vitest";
import { createControl, openTestInterface } from "../tests/testInterface";
import { DEFAULT_DOMAIN } from "./components/Component_DomainContainer";
import { Bitmap } from "./engine/graphics/Bitmap";
import { Frame } from "./engine/graphics/Frame";
import { CanvasTransition } from "./engine/graphics/legacy/CanvasTransition";
import { Graphics_Canvas } from "./engine/graphics/legacy/Graphics_Canvas";
import { Renderer_Canvas } from "./engine/graphics/legacy/Renderer_Canvas";
import { TouchButton } from "./engine/graphics/legacy/TouchButton";
import { ScreenTransition } from "./engine/graphics/ScreenTransition";
import { Sprite } from "./engine/graphics/Sprite";
import { Texture2D } from "./engine/graphics/Texture2D";
import { ThreePartImage } from "./engine/graphics/ThreePartImage";
import { ObjectCodecContext } from "./engine/platform/ObjectCodecContext";
import { Rect } from "./engine/platform/Rect";
import { gs, ui, vn } from "./namespaces";
import { ObjectManager } from "./runtime/ObjectManager";
import { RecordManager } from "./runtime/RecordManager";
import { ResourceManager } from "./runtime/ResourceManager";
import { VariableStore } from "./runtime/VariableStore";
import { $PARAMS, GameManager, Graphics, SceneManager } from "./services";

/**
 * Accepts any function, so a row with `method` checks that the member exists and can be called,
 * not what it does. It may be inherited from a class, because the test reads members by name.
 */
const method = expect.any(Function);
/**
 * Shared by the buffer and the reference to a buffer, which both have to offer the real Web Audio
 * objects and not wrappers around them.
 */
const soundNodes = { context: expect.any(AudioContext), gainNode: expect.any(GainNode) };
/**
 * Size of the two parts of a ruby text before they have been measured.
 */
const noSize = { width: 0, height: 0 };
/**
 * Stands for settings whose contents are not checked here. `null` does not match it, so the
 * settings must exist from the start.
 */
const record = expect.any(Object);

function createSystemRecord(): object {
  // Both documents contain the same record. The row for `RecordManager.system` expects "book" once
  // in `iconSets`, so a repeated record must not add its icon a second time.
  const items = { category: "system", id: "system", data: { icon: { name: "book" } } };
  const records = Object.assign(new RecordManager(), { documents: [{ items }, { items }] });
  // Builds `system` from the documents, which therefore have to be assigned before this call. A
  // new manager is used, so the shared one from the services keeps its records.
  records.initialize();
  return records.system;
}

/** Returns a disposed video. Otherwise the video would log an error, because its file is missing. */
function createVideo(): object {
  // The row for this video reads `sequenceNumber` after `dispose()`, so the member has to remain
  // readable on a disposed video.
  const video = new gs.Video("Movies/nothing");
  video.dispose();
  return video;
}

/**
 * Members that the engine itself may not use, but host pages, extensions and scripts can, with their first values. Do
 * not remove or rename them.
 */
const publicMembers: [owner: string, create: () => object, members: Record<string, unknown>][] = [
  ["$PARAMS", () => $PARAMS, { test: false }],
  ["GameManager", () => GameManager, { dispose: method, readSaveGame: method, writeSaveGame: method }],
  ["Graphics", () => Graphics, { transitionSnapshot: null }],
  [
    "Graphics.transitionData",
    () => new ScreenTransition(new Texture2D(), new Texture2D(), 10, null, 30),
    { vague: 30 },
  ],
  ["Graphics_Canvas", () => new Graphics_Canvas(), { screenDiff: 0, screenDiffW: 0 }],
  [
    "Graphics_Canvas.transitionData",
    () => new CanvasTransition(new Bitmap(1, 1), new Bitmap(1, 1), 10, null, 30),
    { transitionBitmap: null },
  ],
  ["gs.Audio", () => gs.Audio, { audioBuffers: expect.any(Array) }],
  [
    "gs.AudioBuffer",
    () => new gs.AudioBuffer(),
    { ...soundNodes, decoded: false, errorObject: null, loopLength: 0, loopStart: 0 },
  ],
  ["gs.AudioBufferReference", () => new gs.AudioBufferReference(), soundNodes],
  [
    "gs.Component_CommandInterpreter",
    () => new gs.Component_CommandInterpreter(),
    {
      isInputDataCommand: method,
      isWaiting: false,
      previewData: null,
      previewInfo: expect.objectContaining({ executedCommands: 0, waiting: false }),
      restore: method,
      toDataBundle: method,
    },
  ],
  [
    "gs.Component_CommonEventBehavior",
    () => new gs.Object_CommonEvent().behavior,
    {
      callDepth: 0,
      erase: method,
      initialized: false,
      readyToStart: false,
      restore: method,
      startParameters: null,
      toDataBundle: method,
    },
  ],
  ["gs.Component_Frame", () => new gs.Component_Frame(), { frame: expect.any(Frame) }],
  [
    "gs.Component_FrameAnimation",
    () => new gs.Component_FrameAnimation(),
    { firstRun: true, frameCount: 1, graphic: null, position: 0 },
  ],
  [
    "gs.Component_HotspotBehavior",
    () => new gs.Component_HotspotBehavior(),
    { actionButtons: { left: 1, middle: 2, right: 3 } },
  ],
  [
    "gs.Component_MessageTextRenderer",
    () => new ui.Object_Message().textRenderer,
    {
      calculateDurationForLine: method,
      calculateDurationForToken: method,
      calculateMaxLines: method,
      clearCustomObjects: method,
      customData: {},
      drawFormattedTextImmediately: method,
      isBatchInProgress: method,
      isBatched: method,
      line: 0,
      maxLines: 0,
      message: "",
      minLineHeight: 0,
      waitAtEndTime: 0,
      waitForKey: false,
    },
  ],
  ["gs.Component_ShakeAnimation", () => new gs.Component_ShakeAnimation(), { startOffset: null }],
  ["gs.Component_Sprite", () => new gs.Component_Sprite(), { visible: false }],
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
  [
    "gs.Component_ThreePartImage",
    () => new gs.Component_ThreePartImage(),
    { threePartImage: expect.any(ThreePartImage) },
  ],
  [
    "gs.Component_TilingPlane",
    () => new gs.Component_TilingPlane(),
    { tilingPlane: null, tilingSprite: null },
  ],
  ["gs.Frame", () => new gs.Frame(), { srcRect: new Rect() }],
  ["gs.Live2DObject", () => new gs.Live2DObject(), { useRenderTexture: true }],
  ["gs.Object_Timer", () => new gs.Object_Timer(), { minutes: 0, seconds: 0 }],
  [
    "gs.Object_Timer.toDataBundle()",
    () => new gs.Object_Timer().toDataBundle(),
    { components: [], minutes: 0, seconds: 0, stopWatch: false },
  ],
  ["gs.Object_Video.visual", () => new gs.Object_Video().visual, { sprite: expect.any(Sprite) }],
  [
    "gs.ObjectCodecContext",
    () => new ObjectCodecContext([], [], ["entered"]),
    { mode: 0, tempObjectStore: new Set(["entered"]) },
  ],
  ["gs.ObjectManager", () => new ObjectManager(), { active: true }],
  ["gs.RendererTextLine", () => new gs.RendererTextLine(), { descent: 0 }],
  [
    "gs.RendererToken",
    () => new gs.RendererToken(),
    { applyFormat: method, customData: {}, takeFormat: method },
  ],
  [
    "gs.RendererToken of a ruby text",
    () => new gs.Component_TextRenderer().createToken("RT", "text/reading/2") as object,
    { rb: "text", rbSize: noSize, rt: "reading", rtSize: noSize, rtStyleId: 2 },
  ],
  ["gs.TilingPlane", () => new gs.TilingPlane(), { motionBlurGhosts: [] }],
  [
    "gs.VariableStore",
    () => new VariableStore(),
    { localBooleans: {}, localLists: {}, localNumbers: {}, localStrings: {} },
  ],
  ["gs.Video", createVideo, { sequenceNumber: 0 }],
  ["gs.Window", () => new gs.Window(), { animationIncrement: 0.1 }],
  ["RecordManager.system", createSystemRecord, { iconSets: ["book"] }],
  [
    "Renderer_Canvas",
    () => new Renderer_Canvas(new Bitmap(1, 1).context!),
    { canvas: expect.any(HTMLCanvasElement) },
  ],
  ["ResourceManager", () => new ResourceManager(), { resources: [], resourcesByPathHue: {} }],
  ["SceneManager", () => SceneManager, { initialize: method }],
  ["TouchButton", () => new TouchButton(1), { keys: expect.any(Uint8Array) }],
  ["ui.MessageSettings", () => new ui.MessageSettings(), { domain: DEFAULT_DOMAIN }],
  ["ui.Object_Message", () => new ui.Object_Message(), { domain: DEFAULT_DOMAIN }],
  [
    "ui.Object_Text",
    () => createControl({ type: "ui.Text", resolvePlaceholders: true }),
    { resolvePlaceholders: true },
  ],
  ["ui.Object_UIElement", () => new ui.Object_UIElement(), { id: "" }],
  [
    "ui.Style",
    () => new ui.Style(),
    {
      alignment: -1,
      alignmentX: -1,
      alignmentY: -1,
      frameCornerSize: -1,
      frameThickness: -1,
      opacity: -1,
      zIndex: -1,
    },
  ],
  ["vn.Component_CharacterBehavior", () => new vn.Component_CharacterBehavior(), { tempSettings: record }],
  [
    "vn.Component_MessageBehavior",
    () => new ui.Object_Message().behavior,
    {
      autoMessageEnabled: false,
      character: null,
      isVoicePlaying: false,
      settings: record,
      tempSettings: record,
      waitingPreview: false,
    },
  ],
];

// Opened once for all rows, not before each one. Rows that return a shared service, such as
// `GameManager` or `Graphics`, see the same object as the others, so a `create` function that
// changed a service could affect later rows.
beforeAll(() => openTestInterface());

// The name of the owner is used in the title alone. To protect another member, add it to the row
// of its owner with its first value.
it.each(publicMembers)("%s has the members that pages and extensions use", (_owner, create, members) => {
  const object = create() as Record<string, unknown>;
  // Picks the listed names alone, so an object may have further members without failing. Reading
  // by name also finds getters and methods of the prototype, which a direct comparison of the
  // objects could miss.
  const found = Object.fromEntries(Object.keys(members).map((name) => [name, object[name]]));
  // A removed or renamed member is read as `undefined`. No row expects `undefined`, so it fails:
  // for `gs.Window`, `animationIncrement` would be `undefined` instead of 0.1. A changed first
  // value fails in the same way, for example 0 in place of the -1 that the members of `ui.Style`
  // start with.
  expect(found).toEqual(members);
});
