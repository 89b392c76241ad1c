import { Bitmap } from "../engine/graphics/Bitmap";
import { Sprite } from "../engine/graphics/Sprite";
import { vn } from "../namespaces";
import type { Object_Scene } from "../objects/Object_Scene";
import type { GameDocument } from "../runtime/documents";
import { notifyPlayer } from "../runtime/notices";
import type { SceneData } from "../runtime/SceneData";
import { $PARAMS, DataManager, Graphics, RecordManager, ResourceLoader, SceneManager } from "../services";
import { showCentered } from "./showCentered";

const SCENE_TYPE = "vn.scene";
const LINE_HEIGHT = 50;
const TOP_Z_INDEX = 10000;

/** What a scene is to run; without a word of its own it is where the game begins. */
export function findSceneDocument({ saveGame, uid: named }: SceneData): GameDocument | null {
  const { system } = RecordManager;
  const uid = saveGame?.sceneUid || $PARAMS.preview?.scene?.uid || named || system?.startInfo?.scene?.uid;
  const document = uid ? DataManager.getDocument(uid) : null;
  return document?.items?.type === SCENE_TYPE ? document : null;
}

/**
 * Says so until another scene is asked for. The page may be older than what leads there: it starts anew at the title,
 * as the newest that the line brings.
 */
export function reportMissingScene({ events, sceneData: { uid } }: Object_Scene): void {
  console.error(
    `[Scene] "${uid ?? "the first scene"}" is no scene of this game; the player is sent back to the title`,
  );
  const line = new Sprite(Graphics.viewport);
  const bitmap = new Bitmap(Graphics.width, LINE_HEIGHT);
  bitmap.drawText(0, 0, bitmap.width, bitmap.height, "No Start Scene selected", 1, 0);
  showCentered(line, bitmap);
  line.z = TOP_Z_INDEX;
  const notice = notifyPlayer("sceneMissing", () => location.reload());
  events.once("dispose", () => {
    bitmap.dispose();
    line.dispose();
    notice.remove();
  });
}

/** Without a word the player would wait for ever. */
export function reportEmptyScene({ uid, items }: GameDocument): void {
  if (items.commands?.length) return;
  console.error(`[Scene] "${items.name ?? uid}" has no commands; nothing will happen in it`);
  notifyPlayer("sceneUnreadable");
}

/** Begins a scene whose documents did not all come, or goes on with its saved game, as soon as they are there. */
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
