import { ObjectCodec } from "../engine/platform/ObjectCodec";
import { type EncodedObject, ObjectCodecContext } from "../engine/platform/ObjectCodecContext";
import type { Object_Scene } from "../objects/Object_Scene";
import {
  AudioManager,
  GameManager,
  Graphics,
  RecordManager,
  ResourceManager,
  SceneManager,
} from "../services";
import type { Object_Message } from "../ui/framework/Object_Message";
import { dataFields, setDataFields } from "./dataFields";
import { messageBoxes } from "./messageBoxes";
import type { SavedScene } from "./SceneData";

/**
 * Version of the save format. `migrateSaves.ts` converts games of earlier versions. Version 1 added `variableContext`
 * to choices, 2 added `said` to messages, and 3 changed how common events build menus.
 */
const FORMAT = 3;

/** Saved game in its stored form. */
export interface SaveGame {
  /** Value of `FORMAT` when the game was saved. Missing in games of the first builds. */
  format?: number;
  /**
   * Number of entries in `renamedBackgrounds` when the game was saved, so that loading only applies later renames.
   * Missing in older games.
   */
  backgroundRenames?: number;
  encodedObjectStore: EncodedObject[];
  sceneUid: string;
  /** Reference to the `SavedScene` in `encodedObjectStore`. */
  data: string;
}

/**
 * Number of objects that saved games refer to but do not contain: the root viewport, the scene and `scene.behavior`.
 */
export const LIVE_OBJECT_COUNT = 3;

/** Buttons next to the message box. Saved games only contain their visibility. */
const MESSAGE_MENU = { id: "messageMenu", messageId: null };

/** Encodes a scene and the state of the game around it as plain records. */
export function captureScene(scene: Object_Scene): SaveGame {
  return scene.behavior.uiVisible ? encodeScene(scene) : captureHiddenInterface(scene);
}

function encodeScene(scene: Object_Scene): SaveGame {
  const live = [Graphics.viewport, scene, scene.behavior];
  const context = new ObjectCodecContext(live, new Array(LIVE_OBJECT_COUNT).fill(null));
  const data = ObjectCodec.encode(collectSceneState(scene), context) as string;
  const sceneUid = scene.sceneDocument!.uid;
  const backgroundRenames = RecordManager.system.renamedBackgrounds?.length ?? 0;
  return {
    format: FORMAT,
    backgroundRenames,
    encodedObjectStore: context.encodedObjectStore,
    sceneUid,
    data,
  };
}

/**
 * Captures a scene whose interface the player has hidden. Shows the interface during the capture, since otherwise it
 * would stay hidden in the loaded game.
 */
function captureHiddenInterface(scene: Object_Scene): SaveGame {
  const { behavior, hotspotContainer, layout, messageAreaContainer, pictureContainer, textContainer } = scene;
  // Remember the visible objects: hiding the interface again would also hide those that the scene has shown since.
  const visible: { visible: boolean }[] = layout?.visible ? [layout] : [];
  for (const container of [pictureContainer, textContainer, messageAreaContainer, hotspotContainer]) {
    for (const object of container.allObjects()) if (object.visible) visible.push(object);
  }
  behavior.changeUIVisibility(true);
  try {
    return encodeScene(scene);
  } finally {
    behavior.changeUIVisibility(false);
    for (const object of visible) object.visible = true;
  }
}

/**
 * Captures a scene that a menu covers. Shows the hidden scene during the capture, since otherwise its objects would
 * stay hidden in the loaded game.
 */
export function captureWaitingScene(scene: Object_Scene): SaveGame {
  const { context } = ResourceManager;
  const fieldsOfMenu = dataFields;
  scene.behavior.show(true);
  try {
    return captureScene(scene);
  } finally {
    scene.behavior.show(false);
    ResourceManager.context = context;
    setDataFields(fieldsOfMenu);
  }
}

function collectSceneState(scene: Object_Scene): SavedScene {
  AudioManager.removeReleasedSounds();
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
    messageBoxes: [...messageBoxes, MESSAGE_MENU].map(({ id, messageId }) => ({
      visible: (SceneManager.objectById(id) as { visible?: boolean } | null)?.visible ?? false,
      id,
      message: messageId ? (SceneManager.objectById(messageId) as Object_Message | null) : null,
    })),
    backlog: GameManager.backlog,
    choices: scene.behavior.pendingChoices,
    variableStore: GameManager.variableStore,
    defaults: GameManager.defaults,
    transitionData: SceneManager.transitionData,
    audio: { audioLayers, soundReferences },
    messageAreas: scene.messageAreaContainer.subObjectsByDomain,
    domains: scene.behavior.domains,
  };
}
