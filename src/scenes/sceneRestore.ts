import type { GlobalEventName } from "../components/globalEvents";
import { ObjectCodec } from "../engine/platform/ObjectCodec";
import { ObjectCodecContext } from "../engine/platform/ObjectCodecContext";
import { Component_CommandInterpreter } from "../interpreter/Component_CommandInterpreter";
import { restorePositions } from "../interpreter/commandPosition";
import { buildMessageArea } from "../interpreter/commands/messageAreas";
import { openQuestions } from "../interpreter/commands/questions";
import { ui } from "../namespaces";
import type { Object_Scene } from "../objects/Object_Scene";
import type { SaveGame } from "../runtime/captureScene";
import { notifyPlayer } from "../runtime/notices";
import type { SceneData } from "../runtime/SceneData";
import {
  AudioManager,
  GameManager,
  GlobalEventManager,
  Graphics,
  RecordManager,
  ResourceManager,
  SceneManager,
} from "../services";
import type { Object_Message } from "../ui/framework/Object_Message";
import type { Component_GameSceneBehavior } from "./Component_GameSceneBehavior";
import { migrateObject, withPresentNames } from "./migrateSaves";

/** Hands the saved state back to the game and makes its objects the scene's own. */
export function restoreSavedGame(behavior: Component_GameSceneBehavior, save: SaveGame): void {
  const context = new ObjectCodecContext(
    [Graphics.viewport, behavior.object, behavior],
    withPresentNames(save),
  );
  const data = ObjectCodec.decode(save.data, context) as SceneData;
  for (const entry of data.characterNames ?? []) {
    const record = entry && RecordManager.characters[entry.index];
    if (record) record.name = entry.name;
  }
  GameManager.restore({ ...save, data });
  ObjectCodec.onRestore(data, context);
  for (const object of context.decodedObjectStore) {
    if (!(object instanceof Component_CommandInterpreter)) continue;
    restorePositions(object);
    // A movie over the whole screen is not saved, so nothing would tell its end: the story goes on behind it.
    if (object.isIdleAfter("gs.PlayVideo")) object.endWaits();
  }
  // Where an interpreter stands tells something about those that it has called.
  for (const object of context.decodedObjectStore) migrateObject(object, save.format);
  behavior.resourceContext?.fromDataBundle(data.resourceContext ?? [], ResourceManager.resourcesByPath);
  behavior.object.sceneData = data;
  restoreChoiceTimer(behavior.object);
  Graphics.frameCount = data.frameCount ?? Graphics.frameCount;
}

/**
 * Some damage shows only when the game is set up or begins to run. By then the objects of the last game are gone and
 * these are of no use, so the page starts anew.
 */
export function stopDamagedGame(scene: Object_Scene, error: unknown): void {
  console.error("[GameManager] the saved game cannot go on; the player is sent back to the title", error);
  scene.active = false;
  notifyPlayer("saveDamaged", () => location.reload());
}

/** The time for a choice goes on running. */
function restoreChoiceTimer(scene: Object_Scene): void {
  const { choiceTimer } = GameManager.tempFields;
  if (!choiceTimer) return;
  scene.choiceTimer.dispose();
  scene.choiceTimer = choiceTimer;
  scene.addObject(choiceTimer);
}

/** Gives the message boxes of the new layout their saved texts and places. */
export function restoreMessageBoxes(data: SceneData): void {
  for (const { id, visible, message: saved } of data.messageBoxes ?? []) {
    const box = SceneManager.objectById(id) as { visible: boolean } | null;
    if (box) box.visible = visible;
    const live = saved?.id ? (SceneManager.objectById(saved.id) as Object_Message | null) : null;
    if (saved && live) restoreMessageControl(live, saved);
  }
}

/** Rebuilds the message areas, each with a fresh layout around the saved text. */
export function restoreMessageAreas(scene: Object_Scene): void {
  const { messageAreaContainer: container } = scene;
  for (const [domain, areas] of Object.entries(scene.sceneData.messageAreas ?? {})) {
    areas.forEach((saved, index) => {
      if (!saved?.message || !saved.layout) return;
      const area = buildMessageArea(index, saved.layout.dstRect);
      restoreMessageControl(area.message!, saved.message);
      area.layout!.update();
      container.put(domain, index, area);
    });
  }
}

/**
 * Moves what a saved control shows into the one that the new layout made for it. Its components listen on behalf of the
 * live control from now on; else a message that waits would take the taps meant for a menu above it.
 */
function restoreMessageControl(live: Object_Message, saved: Object_Message): void {
  for (const component of live.components) component.dispose();
  for (const name of Object.keys(GlobalEventManager.handlers))
    GlobalEventManager.offByOwner(name as GlobalEventName, saved);
  const kept = new Set([...(ui.Object_Message.objectCodecBlackList ?? []), "origin"]);
  for (const [name, value] of Object.entries(saved)) {
    if (!kept.has(name)) (live as unknown as Record<string, unknown>)[name] = value;
  }
  for (const object of live.subObjects) if (object) object.parent = live;
  for (const component of live.components) {
    component.object = live;
    component.setupEventHandlers?.();
  }
}

/**
 * Opens the choice, number or text box again, or awaits the key, that some interpreter of the scene still waits for. Rows
 * for a later choice wait on.
 */
export function reopenQuestions({ object: scene }: Component_GameSceneBehavior): void {
  for (const interpreter of interpretersOf(scene)) {
    // An event that was stopped asks again when it goes on. The scene's own commands only rest while another runs.
    if (interpreter.isRunning || interpreter === scene.interpreter) openQuestions(interpreter);
  }
  scene.behavior.pendingChoices.push(...(scene.sceneData.choices ?? []));
}

/** The scene's interpreter, those of its events, and all that they have called. */
function* interpretersOf(scene: Object_Scene): Generator<Component_CommandInterpreter> {
  const ofEvents = scene.commonEventContainer.subObjects.flatMap(
    (event) => event?.behavior.interpreters ?? [],
  );
  const seen = new Set<Component_CommandInterpreter>();
  for (const first of [scene.interpreter, ...ofEvents]) {
    for (
      let current: Component_CommandInterpreter | null = first;
      current && !seen.has(current);
      current = current.subInterpreter
    ) {
      seen.add(current);
      yield current;
    }
  }
}

export function restoreAudio(data: SceneData): void {
  if (data.audio) AudioManager.resumeFrom(data.audio);
}
