import { Bitmap } from "../engine/graphics/Bitmap";
import { Sprite } from "../engine/graphics/Sprite";
import { showNotice } from "../engine/platform/notice";
import { Rect } from "../engine/platform/Rect";
import { vn } from "../namespaces";
import type { Object_Scene } from "../objects/Object_Scene";
import type { GameDocument } from "../runtime/documents";
import type { SceneData } from "../runtime/SceneData";
import { $PARAMS, DataManager, Graphics, RecordManager, SceneManager } from "../services";

const SCENE_TYPE = "vn.scene";
const SCENE_UNREADABLE = "Bagian cerita ini tidak dapat dimuat. Ketuk dengan dua jari untuk membuka menu.";

/** What a scene is to run; without a word of its own it is where the game begins. */
export function findSceneDocument({ saveGame, uid: named }: SceneData): GameDocument | null {
  const { system } = RecordManager;
  const uid = saveGame?.sceneUid || $PARAMS.preview?.scene?.uid || named || system?.startInfo?.scene?.uid;
  const document = uid ? DataManager.getDocument(uid) : null;
  return document?.items?.type === SCENE_TYPE ? document : null;
}

/** Tells an author that there is nothing to show. */
export function showMissingScene(): Sprite {
  const bitmap = new Bitmap(Graphics.width, 50);
  bitmap.drawText(0, 0, bitmap.width, bitmap.height, "No Start Scene selected", 1, 0);
  const sprite = new Sprite(Graphics.viewport);
  sprite.bitmap = bitmap;
  sprite.srcRect = new Rect(0, 0, bitmap.width, bitmap.height);
  sprite.y = (Graphics.height - bitmap.height) / 2;
  sprite.z = 10000;
  return sprite;
}

/** Without a word the player would wait for ever. */
export function reportEmptyScene({ error, uid, items }: GameDocument): void {
  const isEmpty = !error && !items.commands?.length;
  if (isEmpty) console.error(`[Scene] "${items.name ?? uid}" has no commands; nothing will happen in it`);
  if (error || isEmpty) showNotice(SCENE_UNREADABLE);
}

/** Begins a scene whose document did not come, or goes on with its saved game, as soon as the document is there. */
export function beginWithDocument({ behavior, sceneData, sceneDocument }: Object_Scene): void {
  const document = DataManager.getDocument(sceneDocument!.uid);
  if (!document?.loaded || document.error || SceneManager.nextScene !== behavior.object) return;
  const carried = {
    pictures: behavior.handOverObjects("picture"),
    texts: behavior.handOverObjects("text"),
    videos: behavior.handOverObjects("video"),
  };
  SceneManager.switchTo(new vn.Object_Scene({ ...sceneData, ...carried }));
}
