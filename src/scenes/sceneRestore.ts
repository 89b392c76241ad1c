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
import { migrateBackgroundNames, migrateObject } from "./migrateSaves";

/** Restores the state of the game from a saved game, and fills the scene's data with the saved objects. */
export function restoreScene(behavior: Component_GameSceneBehavior, save: SaveGame): void {
  const context = new ObjectCodecContext(
    [Graphics.viewport, behavior.object, behavior],
    migrateBackgroundNames(save),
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
    // A full-screen movie is not saved, so waiting for its end would take forever. Continue with the next command.
    if (object.isIdleAfter("gs.PlayVideo")) object.endWaits();
  }
  // Migrate only after the positions of all interpreters are restored, because the migration of an interpreter also
  // reads the position of its caller.
  for (const object of context.decodedObjectStore) migrateObject(object, save.format);
  behavior.resourceContext?.fromDataBundle(data.resourceContext ?? [], ResourceManager.resourcesByPath);
  behavior.object.sceneData = data;
  restoreChoiceTimer(behavior.object);
  Graphics.frameCount = data.frameCount ?? Graphics.frameCount;
}

/**
 * Stops a loaded game that turns out to be damaged. Loading has already replaced the previous game, so the player
 * cannot return to it. A tap on the notice reloads the page.
 */
export function stopDamagedGame(scene: Object_Scene, error: unknown): void {
  console.error(
    "[GameManager] the saved game is damaged; the player is asked to return to the title:",
    error,
  );
  scene.active = false;
  notifyPlayer("saveDamaged", () => location.reload());
}

/** Replaces the scene's choice timer with the saved one, which continues to run. */
function restoreChoiceTimer(scene: Object_Scene): void {
  const { choiceTimer } = GameManager.tempFields;
  if (!choiceTimer) return;
  scene.choiceTimer.dispose();
  scene.choiceTimer = choiceTimer;
  scene.addObject(choiceTimer);
}

/** Restores the visibility and the message of each message box in the new layout. */
export function restoreMessageBoxes(data: SceneData): void {
  for (const { id, visible, message: saved } of data.messageBoxes ?? []) {
    const box = SceneManager.objectById(id) as { visible: boolean } | null;
    if (box) box.visible = visible;
    const live = saved?.id ? (SceneManager.objectById(saved.id) as Object_Message | null) : null;
    if (saved && live) restoreMessageControl(live, saved);
  }
}

/** Rebuilds the message areas, each with a new layout around its saved message. */
export function restoreMessageAreas(scene: Object_Scene): void {
  const { messageAreaContainer: container } = scene;
  for (const [domain, areas] of Object.entries(scene.sceneData.messageAreas ?? {})) {
    areas.forEach((saved, index) => {
      if (!saved?.message || !saved.layout) return;
      const area = buildMessageArea(domain, index, saved.layout.dstRect);
      restoreMessageControl(area.message!, saved.message);
      area.layout!.update();
      container.put(domain, index, area);
    });
  }
}

/**
 * Copies a saved message to the control of the new layout. Also registers the listeners again for this control:
 * otherwise, the message would receive taps that are meant for a menu above it.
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
 * Reopens the choices and input boxes for which the scene's interpreters are waiting. Also restores the options that
 * had been added for the next choice.
 */
export function reopenQuestions({ object: scene }: Component_GameSceneBehavior): void {
  for (const interpreter of interpretersOf(scene)) {
    // Skip stopped common events, which reopen their questions when they resume. The scene's own commands keep their
    // questions open even while an automatic event pauses these commands.
    if (interpreter.isRunning || interpreter === scene.interpreter) openQuestions(interpreter);
  }
  scene.behavior.pendingChoices.push(...(scene.sceneData.choices ?? []));
}

/** Yields the interpreters of a scene and of its common events, each followed by its sub-interpreters. */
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
