import { vi } from "vitest";
import type { Steps } from "../game/builders/command";
import { commonEventDocuments } from "../game/database/commonEvents";
import { systemDocument } from "../game/database/system";
import { type Point, screenSize } from "../game/geometry";
import { screenUids } from "../game/names/scenes";
import { Component_EventEmitter } from "../src/components/Component_EventEmitter";
import type { GraphicObject } from "../src/engine/graphics/GraphicObject";
import { Viewport } from "../src/engine/graphics/Viewport";
import { Input as InputClass } from "../src/engine/platform/Input";
import type { Object_Scene } from "../src/objects/Object_Scene";
import { positionOperation } from "../src/runtime/objectPositions";
import type { CommonEventRecord, GalleryRecord, SystemRecord } from "../src/runtime/records";
import { createSettings } from "../src/runtime/settings";
import { Graphics, Input, provide, RecordManager, type Services } from "../src/services";
import { Component_InputHandler } from "../src/ui/behaviours/Component_InputHandler";
import { listPictureNames, readPictureSize } from "../tools/documents/pictureFiles";
import { createStage, runFrames } from "./testInterpreter";

/** Number of frames after which all animations and timed waits have ended. */
const FRAMES_PER_TAP = 60;

/**
 * Provides a stage for the steps of the game's menus and common events. The objects on the stage have their real
 * positions and react to taps, but they are not drawn. `scenes` contains the steps of other scenes by uid. A logged
 * error fails the test.
 */
export function createGameStage(scenes: Record<string, Steps> = {}) {
  const stage = createStage({ events: copyCommonEvents(), scenes });
  const { scene } = stage;
  /** Effects of the steps outside the stage, in order, such as "open Load Menu". */
  const actions: string[] = [];
  const act: Act = (...words) => {
    actions.push(words.join(" "));
  };
  const GameManager = Object.assign(stage.GameManager, {
    settings: createSettings(),
    globalData: { cgGallery: {} as Record<string, { unlocked: boolean }> },
    saveGameSlots: [] as { date: string; image: string }[],
    prepareSaveGame: () => act("capture"),
    save: (slot: number) => act("save", slot + 1),
    load: (slot: number) => act("load", slot + 1),
    resetGlobalData: () => act("reset progress"),
  });
  const cgGalleryArray: GalleryRecord[] = [];
  vi.stubGlobal("document", { createElement: () => canvas });
  vi.spyOn(console, "error").mockImplementation((...messages) => {
    throw new Error(messages.join(" "));
  });
  provide({
    Graphics: createGraphics(),
    GlobalEventManager: new Component_EventEmitter(),
    Input: new InputClass(),
    LanguageManager: {
      string: () => null,
      languages: [{ code: "en_US" }, { code: "jp" }],
      selectLanguage: ({ code }: { code: string }) => act("select", code),
    },
    RecordManager: { ...RecordManager, system: copySystemRecord(), cgGalleryArray },
    ResourceManager: {
      getBitmap: createPicture,
      getOptionalBitmap: createPicture,
      customBitmapsByKey: {},
      setCustomBitmap() {},
    },
    SceneManager: createSceneManager(scene, act),
    UIManager: { customTypes: {} },
  } as unknown as Partial<Services>);
  Graphics.viewport = new Viewport();
  Input.Mouse.initialized = true;
  const input = scene.components.find((component) => component instanceof Component_InputHandler);
  /** Runs a frame in the order of the game: input, objects, drawing order, commands. */
  const update = () => {
    input?.update();
    for (const object of [...scene.subObjects]) object?.update();
    Graphics.viewport.sortObjects();
    Graphics.frameCount++;
    Input.update();
    scene.interpreter.update();
  };
  const press = (button: number, { x, y }: Point) => {
    const { Mouse } = Input;
    Object.assign(Mouse, { x, y, buttonDown: true });
    Mouse.buttons[button] = 1;
    update();
    Mouse.buttonUp = true;
    Mouse.buttons[button] = 2;
    runFrames(FRAMES_PER_TAP, { update });
  };
  return Object.assign(stage, {
    GameManager,
    actions,
    cgGalleryArray,
    update,
    /** Runs steps until they wait for the player. */
    run(...steps: Steps) {
      stage.startCommands(steps);
      runFrames(FRAMES_PER_TAP, { update });
    },
    /** Taps the top left corners of buttons. After each tap, runs the steps until they wait for the player again. */
    tap(...buttons: Point[]) {
      for (const button of buttons) press(Input.Mouse.LEFT, button);
    },
    rightClick: () => press(Input.Mouse.RIGHT, { x: 0, y: 0 }),
    /** Returns the text with this number, as the player sees it. */
    textOf(number: number): string {
      const tokens = scene.texts[number]?.behavior.renderedLines?.flatMap(({ content }) => content) ?? [];
      return tokens.map(({ code, value }) => (code === null ? value : "")).join("");
    },
  });
}

/** Records an effect of the steps. */
type Act = (...words: (string | number)[]) => void;

/** Creates a scene manager that only records scene changes, and lets the scene open the message log. */
function createSceneManager(scene: Object_Scene, act: Act) {
  let log: object | null = null;
  const closeLog = () => {
    act("close log");
    log = null;
  };
  const createControl = () => {
    act("open log");
    log = { scene, dispose: closeLog };
  };
  Object.assign(scene.behavior, { createControl });
  return {
    scene,
    nextScene: scene,
    previousScenes: [scene],
    transitionData: { duration: 20, graphic: null, vague: 30 },
    clear() {},
    /** Immediately resumes a scene that stays in memory, as if the player had returned to the scene. */
    switchTo(next: Object_Scene | null, savePrevious: boolean, resume?: () => void) {
      const uid = next?.sceneData.uid ?? "";
      act("open", screenNames.get(uid) ?? uid);
      if (savePrevious) resume?.();
    },
    returnToPrevious: () => act("return"),
    objectById: () => log,
  };
}

const screenNames = new Map<string, string>(Object.entries(screenUids).map(([name, uid]) => [uid, name]));

/** Returns copies, because the interpreter rewrites the commands of the records. */
const copyCommonEvents = () =>
  commonEventDocuments
    .filter(({ items }) => !items.isFolder)
    .map(({ items }) => structuredClone(items.data) as CommonEventRecord);

function copySystemRecord(): SystemRecord {
  const system = structuredClone(systemDocument.items.data) as SystemRecord;
  for (const position of system.objectPositions)
    if (position) position.func = positionOperation(position.name);
  return system;
}

/** Returns an empty picture in the size of the game's picture. */
function createPicture(path: string) {
  const name = path.split("/").at(-1) ?? "";
  const size = listPictureNames("Pictures").has(name) ? readPictureSize("Pictures", name) : undefined;
  return { width: 0, height: 0, loaded: true, ...size };
}

/** Canvas that only measures texts, as if their letters had no size. */
const canvas = {
  getContext: () => ({
    measureText: () => ({ width: 0, fontBoundingBoxAscent: 0, fontBoundingBoxDescent: 0 }),
  }),
};

const createGraphics = () => ({
  ...screenSize,
  frameRate: 60,
  frameCount: 0,
  viewport: null as Viewport | null,
  addGraphicObject(object: GraphicObject) {
    this.viewport?.addGraphicObject(object);
  },
  removeGraphicObject(object: GraphicObject) {
    this.viewport?.removeGraphicObject(object);
  },
  tryBeginBuilding: () => false,
  freeze() {},
  transition() {},
});
