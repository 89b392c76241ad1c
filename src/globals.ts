/*
 * Gathers engine classes, enumerations, helpers and services, and publishes them under global
 * names and as entries of the namespaces `gs` and `ui`. Importing the module only builds the
 * tables; `publishGlobals` does the publishing. Values that stay the same are set directly, while
 * replaceable ones get a getter that looks up the current value at each access. The namespace
 * entries are instead plain values taken when `publishGlobals` runs. Therefore a replacement of
 * `Graphics` has to update both the service and the entry in `gs`.
 */
import { Audio } from "./engine/audio/Audio";
import { AudioBuffer } from "./engine/audio/AudioBuffer";
import { AudioBufferReference } from "./engine/audio/AudioBufferReference";
import { AudioBufferStream } from "./engine/audio/AudioBufferStream";
import { BinaryData, Mp4Data, OggData } from "./engine/audio/soundData";
import { Bitmap } from "./engine/graphics/Bitmap";
import { Effect } from "./engine/graphics/Effect";
import { EffectInfo } from "./engine/graphics/EffectInfo";
import * as graphicsEnumerations from "./engine/graphics/enumerations";
import { Font } from "./engine/graphics/Font";
import { FragmentShader } from "./engine/graphics/FragmentShader";
import { FrameBuffer } from "./engine/graphics/FrameBuffer";
import { GpuBuffer } from "./engine/graphics/GpuBuffer";
import { GraphicObject } from "./engine/graphics/GraphicObject";
import { Graphics_OpenGL } from "./engine/graphics/Graphics_OpenGL";
import { gl } from "./engine/graphics/gpu";
import { Live2DMotionManager, Live2DMotionPlayTypes } from "./engine/graphics/Live2DMotionManager";
import { AutotileExpander } from "./engine/graphics/legacy/AutotileExpander";
import { Graphics_Canvas } from "./engine/graphics/legacy/Graphics_Canvas";
import { Plane } from "./engine/graphics/legacy/Plane";
import { Renderer_Canvas } from "./engine/graphics/legacy/Renderer_Canvas";
import { Tilemap } from "./engine/graphics/legacy/Tilemap";
import { TilemapLayer } from "./engine/graphics/legacy/TilemapLayer";
import { TouchButton } from "./engine/graphics/legacy/TouchButton";
import { Renderer_OpenGL } from "./engine/graphics/Renderer_OpenGL";
import { RenderTask } from "./engine/graphics/RenderTask";
import { Shader } from "./engine/graphics/Shader";
import { Sprite } from "./engine/graphics/Sprite";
import { Texture2D } from "./engine/graphics/Texture2D";
import { TilemapRenderInfo } from "./engine/graphics/TilemapRenderInfo";
import { TilingObject } from "./engine/graphics/TilingObject";
import { VertexShader } from "./engine/graphics/VertexShader";
import { Viewport } from "./engine/graphics/Viewport";
import { Application } from "./engine/platform/Application";
import { CallBack } from "./engine/platform/CallBack";
import { Color } from "./engine/platform/Color";
import { Data, dataCache } from "./engine/platform/Data";
import { DataPreparer } from "./engine/platform/DataPreparer";
import { Easings } from "./engine/platform/Easings";
import {
  Colors,
  CommandFieldFlags,
  ContainerDisposeBehavior,
  EasingTypes,
  GameStorageLocations,
  ImageHandling,
} from "./engine/platform/enumerations";
import { GameNotifier } from "./engine/platform/GameNotifier";
import { GameStorage } from "./engine/platform/GameStorage";
import { Input } from "./engine/platform/Input";
import { ObjectCodec } from "./engine/platform/ObjectCodec";
import { ObjectCodecContext } from "./engine/platform/ObjectCodecContext";
import { Platform } from "./engine/platform/Platform";
import { Rect } from "./engine/platform/Rect";
import { Tone } from "./engine/platform/Tone";
import { Component_CommandInterpreter } from "./interpreter/Component_CommandInterpreter";
import { Main } from "./main";
import { gs, registerUnsaved, ui, vn } from "./namespaces";
import { DataManager } from "./runtime/DataManager";
import { Fonts } from "./runtime/Fonts";
import { Formula } from "./runtime/Formula";
import { setGlobal, setGlobalGetter } from "./runtime/globalNames";
import { LanguageManager } from "./runtime/LanguageManager";
import { ObjectManager } from "./runtime/ObjectManager";
import { RecordManager } from "./runtime/RecordManager";
import { Sprite_Debug } from "./runtime/Sprite_Debug";
import { lcs, lcsi, lcsm } from "./runtime/texts";
import * as services from "./services";

/**
 * Spread into `constantGlobals`, so each key becomes a global variable. Two keys differ from the
 * class they stand for: `Renderer` is the OpenGL renderer, and `CommandInterpreter` is
 * `Component_CommandInterpreter`.
 */
const engineClasses = {
  Color,
  Rect,
  Tone,
  Font,
  Bitmap,
  Texture2D,
  Sprite,
  Viewport,
  Effect,
  Shader,
  VertexShader,
  FragmentShader,
  Graphics_OpenGL,
  Renderer_OpenGL,
  Renderer: Renderer_OpenGL,
  Graphics_Canvas,
  Renderer_Canvas,
  TouchButton,
  Plane,
  Tilemap,
  AutotileExpander,
  ObjectManager,
  CommandInterpreter: Component_CommandInterpreter,
  Sprite_Debug,
};

/**
 * These values are fixed when the module loads, so nothing that is replaced later belongs here;
 * that goes into `replaceableGlobals`. `GS` is a separate object literal, not another name for
 * `gs`. The global `gs` is the same object that `replaceGraphics` changes, so an entry assigned
 * there is visible through the global too.
 */
const constantGlobals = {
  GS: { dataCache, DataPreparer, Audio, AudioBuffer, AudioBufferReference, AudioBufferStream },
  gs,
  vn,
  ui,
  Application,
  Colors,
  ...engineClasses,
  /** Creates a formula, for screens that a host page adds. */
  $: (...parts: ConstructorParameters<typeof Formula>): Formula => new Formula(...parts),
  lcs,
  lcsi,
  lcsm,
  MAX: Math.max,
  MIN: Math.min,
  $MOBILE: false,
};

/** Classes with which host pages create their own drawables, effects and shaders. */
const graphicsClasses = {
  Buffer: GpuBuffer,
  Effect,
  EffectInfo,
  FrameBuffer,
  GraphicObject,
  Live2DMotionManager,
  RenderTask,
  Renderer: Renderer_OpenGL,
  Texture2D,
  TilemapLayer,
  TilemapRenderInfo,
  TilingObject,
};

/** Entries of the namespace `gs` for host pages and editors. Saved games do not refer to them. */
const gsEntries = {
  ...graphicsEnumerations,
  ...graphicsClasses,
  Live2DMotionPlayTypes,
  Application,
  BinaryData,
  CallBack,
  Colors,
  CommandFieldFlags,
  ContainerDisposeBehavior,
  Data,
  DataManager,
  DataPreparer,
  Easings,
  EasingTypes,
  Fonts,
  GameNotifier,
  GameStorage,
  GameStorageLocations,
  ImageHandling,
  Input,
  LanguageManager,
  Main,
  Mp4Data,
  ObjectCodec,
  ObjectCodecContext,
  ObjectManager,
  OggData,
  Platform,
  RecordManager,
  Sprite_Debug,
  // Accepts any iterable of byte values, since `Uint8Array.from` copies it first: [195, 169]
  // becomes "é". Invalid UTF-8 does not throw but yields replacement characters, and a leading
  // byte order mark is dropped.
  Utf8ArrayToStr: (bytes: Iterable<number>): string => new TextDecoder().decode(Uint8Array.from(bytes)),
};

/** Getters of global variables whose value can be replaced, for example when a saved game is loaded. */
const replaceableGlobals = {
  // The functions matter: an import is a live binding, so `services.$PARAMS` is evaluated at each
  // access. Storing the value itself would keep the one from module load.
  $PARAMS: () => services.$PARAMS,
  // Looks up two levels each time, so it follows a new `GameManager` as well as a new `tempFields`
  // object.
  $tempFields: () => services.GameManager.tempFields,
  // Imported directly rather than from `services`, but also a live binding, so the getter sees a
  // context that is assigned after this module has loaded.
  $gl: () => gl,
  AudioManager: () => services.AudioManager,
  // The value held by `services`, unlike the entry `DataManager` in `gsEntries`, which is the
  // import from `runtime/DataManager`. The names `GameStorage`, `Input`, `LanguageManager` and
  // `RecordManager` differ in the same way between the global variable and `gs`.
  DataManager: () => services.DataManager,
  DataOptimizer: () => services.DataOptimizer,
  GameManager: () => services.GameManager,
  GameStorage: () => services.GameStorage,
  Graphics: () => services.Graphics,
  Input: () => services.Input,
  LanguageManager: () => services.LanguageManager,
  RecordManager: () => services.RecordManager,
  ResourceLoader: () => services.ResourceLoader,
  ResourceManager: () => services.ResourceManager,
  SceneManager: () => services.SceneManager,
};

/** Defines the global variables that formulas, the host page and the authoring editor use. */
export function publishGlobals(): void {
  for (const [name, value] of Object.entries(constantGlobals)) setGlobal(name, value);
  for (const [name, read] of Object.entries(replaceableGlobals)) setGlobalGetter(name, read);
  // The loop above has already registered `Graphics` with a getter alone. This call must follow
  // it, so that the registration with `replaceGraphics` is the last one.
  setGlobalGetter("Graphics", replaceableGlobals.Graphics, replaceGraphics);
  // Reads the services once, so the objects that `services` holds at the time of this call are the
  // ones registered below. The getters above do not have this dependency on the moment of the
  // call.
  const { GameManager, GlobalEventManager, Graphics, SceneManager, UIManager } = services;
  // The services come after the spread and therefore win over an entry of the same name in
  // `gsEntries`.
  registerUnsaved("gs", { ...gsEntries, GameManager, GlobalEventManager, Graphics, SceneManager });
  // Both names refer to the same object.
  registerUnsaved("ui", { UIManager, UiFactory: UIManager });
}

/** Replaces the service `Graphics` with an object of the host page. The host page must initialize this object. */
function replaceGraphics(graphics: unknown): void {
  // Serves readers of `services.Graphics`, including the global getter. The cast checks nothing,
  // because the object comes from outside as `unknown`.
  services.provide({ Graphics: graphics as services.Services["Graphics"] });
  // The entry in `gs` is a plain value that does not follow the service. Without this line,
  // `gs.Graphics` would still be the previous object.
  Object.assign(gs, { Graphics: graphics });
}
