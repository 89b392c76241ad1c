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
 * Goes up when something is stored in another way, so that loading can go by it. From 1 on the rows of a choice tell
 * whose variables they show, from 2 on messages what theirs held, and from 3 on all rows of a menu come at once and some
 * places bear other names.
 */
const FORMAT = 3;

/** A captured game as it is stored. */
export interface SaveGame {
  /** Games of earlier builds have none. */
  format?: number;
  encodedObjectStore: EncodedObject[];
  sceneUid: string;
  /** Refers to the saved scene in the store. */
  data: string;
}

/** The screen, the scene and its behaviour are not saved: whoever loads brings their own. */
export const LIVE_OBJECT_COUNT = 3;

/** What lies beside the texts of the story; it shows none itself. */
const MESSAGE_MENU = { id: "messageMenu", messageId: null };

/** The scene as records. */
export function captureScene(scene: Object_Scene): SaveGame {
  const live = [Graphics.viewport, scene, scene.behavior];
  const context = new ObjectCodecContext(live, new Array(LIVE_OBJECT_COUNT).fill(null));
  const data = ObjectCodec.encode(collectSceneState(scene), context) as string;
  const sceneUid = scene.sceneDocument!.uid;
  return { format: FORMAT, encodedObjectStore: context.encodedObjectStore, sceneUid, data };
}

/**
 * The same of a scene that waits under a menu. Everything in it is hidden, and would be for good in the saved game: so it
 * is shown meanwhile.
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
