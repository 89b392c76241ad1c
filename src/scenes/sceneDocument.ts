import { Bitmap } from "../engine/graphics/Bitmap";
import { Sprite } from "../engine/graphics/Sprite";
import { vn } from "../namespaces";
import type { Object_Scene } from "../objects/Object_Scene";
import type { GameDocument } from "../runtime/documents";
import { notifyPlayer } from "../runtime/notices";
import { activePreview } from "../runtime/parameters";
import type { SceneData } from "../runtime/SceneData";
import { DataManager, Graphics, RecordManager, ResourceLoader, SceneManager } from "../services";
import { showCentered } from "./showCentered";

const SCENE_TYPE = "vn.scene";
const LINE_HEIGHT = 50;
const TOP_Z_INDEX = 10000;

/** Returns the document of the scene to run, and loads it if necessary. The default is the first scene of the game. */
export function findSceneToOpen({ saveGame, uid: named }: SceneData): GameDocument | null {
  const { system } = RecordManager;
  const uid = saveGame?.sceneUid || activePreview()?.scene?.uid || named || system?.startInfo?.scene?.uid;
  const document = uid ? DataManager.getDocument(uid) : null;
  return document?.items?.type === SCENE_TYPE ? document : null;
}

/**
 * Shows an error until another scene starts. The browser tab may run an outdated build, so a tap on the notice reloads
 * the page.
 */
export function reportMissingScene({ events, sceneData: { uid } }: Object_Scene): void {
  console.error(
    `[Scene] "${uid ?? "the first scene"}" is not a scene of this game; the player is asked to return to the title`,
  );
  const label = new Sprite(Graphics.viewport);
  const bitmap = new Bitmap(Graphics.width, LINE_HEIGHT);
  bitmap.drawText(0, 0, bitmap.width, bitmap.height, "No Start Scene selected", 1, 0);
  showCentered(label, bitmap);
  label.z = TOP_Z_INDEX;
  const notice = notifyPlayer("sceneMissing", () => location.reload());
  events.once("dispose", () => {
    bitmap.dispose();
    label.dispose();
    notice.remove();
  });
}

/** Notifies the player if a scene has no commands, since usually nothing happens in such a scene. */
export function reportEmptyScene({ uid, items }: GameDocument): void {
  if (items.commands?.length) return;
  console.error(`[Scene] "${items.name ?? uid}" has no commands; nothing will happen in it`);
  notifyPlayer("sceneUnreadable");
}

/** Restarts a scene, or resumes its saved game, once the documents that had failed to load are available. */
export function restartIfDocumentsLoaded({ behavior, sceneData, sceneDocument }: Object_Scene): void {
  const document = DataManager.getDocument(sceneDocument!.uid);
  if (!document?.loaded || document.error || SceneManager.nextScene !== behavior.object) return;
  if (ResourceLoader.loadEventCommandsData(document.items.commands)) return;
  const carried = {
    pictures: behavior.handOverObjects("picture"),
    texts: behavior.handOverObjects("text"),
    videos: behavior.handOverObjects("video"),
  };
  SceneManager.switchTo(new vn.Object_Scene({ ...sceneData, ...carried }));
}
