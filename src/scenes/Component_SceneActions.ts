/*
 * Carries out what the controls of a scene ask for, from styles and sound to settings, saved games
 * and changes of scene. Arguments that may be formulas go through `formulaValue` with a control as
 * context, so the same descriptor can give different results for different senders. Much of the
 * work is handed to the shared managers. The actions that open a scene by name share one private
 * method, which decides when the old scene's controls disappear and when the new scene is created,
 * while starting a new game, going back and quitting call `SceneManager` directly.
 */
import type { Component_EventEmitter } from "../components/Component_EventEmitter";
import { findClass, gs, vn } from "../namespaces";
import type { Object_Base } from "../objects/Object_Base";
import type { Object_Scene } from "../objects/Object_Scene";
import type { SceneObject } from "../objects/stageKinds";
import type { Formula } from "../runtime/Formula";
import { formulaValue } from "../runtime/formulaValue";
import type { ObjectManager } from "../runtime/ObjectManager";
import { FORBIDDEN_NAMES } from "../runtime/propertyPath";
import type { SoundRecord } from "../runtime/records";
import { applyAspectRatio } from "../runtime/settings";
import {
  AudioManager,
  DataManager,
  GameManager,
  Graphics,
  LanguageManager,
  SceneManager,
  UIManager,
} from "../services";
import { findAnimation } from "../ui/behaviours/animationSteps";
import { type Binding, Component_BindingHandler } from "../ui/behaviours/Component_BindingHandler";
import type { UIDescriptor } from "../ui/framework/descriptors";
import type { Object_UIElement } from "../ui/framework/Object_UIElement";
import { Component_SceneBehavior } from "./Component_SceneBehavior";

/** Argument of an action: the value itself, or a formula that is evaluated to get the value. */
type ValueOrFormula<T> = T | Formula;

interface SwitchParams {
  /** Disposes all scenes that wait under the current one. */
  clear?: boolean;
  /** Keeps the current scene under the new one, so that the player can return. */
  savePrevious?: boolean;
}

type Control = Object_UIElement;

const MUSIC_FADE_FRAMES = 30;

/** Actions that the controls of a scene can call. Descriptors and documents refer to the actions by name. */
export abstract class Component_SceneActions<
  Host extends SceneObject = SceneObject,
> extends Component_SceneBehavior<Host> {
  /** Lets host pages find controls by id. */
  get objectManager(): ObjectManager {
    // The same manager that `disposeControl` searches, so an id means the same control for a host
    // page and for an action.
    return SceneManager;
  }

  /** Root control of a layout scene. The root control of a game scene is `Object_Scene.layout`. */
  layout: Control | null = null;

  fullRefreshObject(sender: Control, object: ValueOrFormula<Object_Base>): void {
    const target = formulaValue<Object_Base | null>(sender, object);
    if (target) target.fullRefresh();
  }

  refreshObject(sender: Control, object: ValueOrFormula<Object_Base>): void {
    const target = formulaValue<Object_Base | null>(sender, object);
    // Only marks the object as outdated, whereas `fullRefreshObject` calls the object's refresh
    // method immediately.
    if (target) target.needsUpdate = true;
  }

  addStyle(sender: Control, name: string): void {
    const style = UIManager.styles[name];
    if (!style) return;
    style.apply(sender);
    sender.needsUpdate = true;
    // Only a style with a font also asks for a refresh, and a behaviour without such a method is
    // left alone.
    if (style.font) sender.behavior?.refresh?.();
  }

  /** Removes a style from a control, and applies its remaining styles again. */
  removeStyle(sender: Control, name: string): void {
    const style = UIManager.styles[name];
    style?.revert(sender);
    const names = sender.descriptor?.styles;
    const index = names ? names.indexOf(name) : -1;
    // Changes the descriptor's own list, so the style stays removed when the list is read again. A
    // name that is not in the list gives -1 and removes nothing.
    if (index >= 0) names?.splice(index, 1);
    // Apply the rest in list order, since the reverted style may have covered their values.
    // Removing "b" from "a", "b", "c" applies "a" and then "c".
    for (const remaining of names ?? []) UIManager.styles[remaining]?.apply(sender);
    sender.needsUpdate = true;
    if (style?.font) sender.behavior?.refresh?.();
  }

  executeBindings(sender: Control, bindings: Binding[]): void {
    for (const binding of bindings) Component_BindingHandler.executeBinding(sender, binding);
  }

  executeFormulas(sender: Control, formulas: Formula[]): unknown[] {
    return formulas.map((formula) => formulaValue(sender, formula));
  }

  /** Starts the target's first animation for the event. */
  executeAnimation(sender: Control, params: { target: ValueOrFormula<Control>; event: string }): void {
    const target = formulaValue<Control | null>(sender, params.target);
    const animation = findAnimation(target?.animations, params.event);
    if (animation) target?.animationExecutor?.replay(animation);
  }

  emitEvent(
    sender: Control,
    params: { name: string; source: ValueOrFormula<object>; data?: ValueOrFormula<object> },
  ): void {
    const source = formulaValue<{ events?: Component_EventEmitter } | null>(sender, params.source);
    // The data is evaluated in the context of the sender, not of the source. If the source has no
    // emitter, the formula for the data does not run at all.
    source?.events?.emit(params.name, source, formulaValue<object>(sender, params.data));
  }

  adjustAspectRatio(sender: Control, isStretched: ValueOrFormula<boolean>): void {
    GameManager.settings.adjustAspectRatio = Boolean(formulaValue(sender, isStretched));
    applyAspectRatio();
  }

  enterFullScreen(): void {
    Graphics.enterFullscreen();
    // Store the state that `Graphics` reports after the request, not the requested one. The
    // setting stays false if the screen is still reported as windowed.
    GameManager.settings.fullScreen = Graphics.isFullscreen();
  }

  leaveFullScreen(): void {
    Graphics.leaveFullscreen();
    GameManager.settings.fullScreen = Graphics.isFullscreen();
  }

  toggleFullScreen(): void {
    // Ask `Graphics` and not the stored setting, which does not follow a change made outside these
    // actions.
    if (Graphics.isFullscreen()) this.leaveFullScreen();
    else this.enterFullScreen();
  }

  playSound(_sender: Control, sound: SoundRecord): void {
    // Load first, because the control may name a sound that nothing else has requested yet.
    AudioManager.loadSound(sound);
    AudioManager.playSound(sound);
  }

  playVoice(_sender: Control, voice: SoundRecord): void {
    AudioManager.loadSound(voice);
    AudioManager.playVoice(voice);
  }

  turnOnOffVoice(sender: Control, isOn: ValueOrFormula<boolean>): void {
    if (formulaValue(sender, isOn)) this.turnOnVoice();
    else this.turnOffVoice();
  }

  turnOnOffMusic(sender: Control, isOn: ValueOrFormula<boolean>): void {
    if (formulaValue(sender, isOn)) this.turnOnMusic();
    else this.turnOffMusic();
  }

  turnOnOffSound(sender: Control, isOn: ValueOrFormula<boolean>): void {
    if (formulaValue(sender, isOn)) this.turnOnSound();
    else this.turnOffSound();
  }

  turnOffVoice(): void {
    AudioManager.stopAllVoices();
  }

  turnOffMusic(): void {
    AudioManager.stopMusic();
  }

  turnOffSound(): void {
    AudioManager.stopAllSounds();
  }

  /** Does nothing: the next message starts its own voice if the settings allow voices. */
  turnOnVoice(): void {}

  /**
   * Does nothing either: sounds that were stopped are not resumed, unlike the music.
   */
  turnOnSound(): void {}

  turnOnMusic(): void {
    AudioManager.resumeMusic();
  }

  selectLanguage(sender: Control, index: ValueOrFormula<number>): void {
    // An index outside the list gives no language, so with two languages the index 2 leaves the
    // current one selected.
    const language = LanguageManager.languages[formulaValue<number>(sender, index)];
    if (language) LanguageManager.selectLanguage(language);
  }

  resetGlobalData(): void {
    GameManager.resetGlobalData();
  }

  saveSettings(): void {
    GameManager.saveSettings();
  }

  prepareSaveGame(_sender: Control, params?: { snapshot?: boolean }): void {
    GameManager.prepareSaveGame(params?.snapshot);
  }

  saveGame(sender: Control, params: { slot: ValueOrFormula<number> }): void {
    GameManager.save(formulaValue<number>(sender, params.slot));
  }

  loadGame(sender: Control, params: { slot: ValueOrFormula<number> }): void {
    // Turn skipping off before the load begins, so that the flag is not still set from the game
    // being left.
    GameManager.tempSettings.skip = false;
    GameManager.load(formulaValue<number>(sender, params.slot));
  }

  newGame(): void {
    AudioManager.stopAllMusic(MUSIC_FADE_FRAMES);
    GameManager.newGame();
    SceneManager.clear();
    SceneManager.switchTo(new vn.Object_Scene({}));
  }

  /** Records that the player leaves the running game. The caller then has to change to the title scene. */
  exitGame(): void {
    GameManager.exitGame();
  }

  switchScene(_sender: Control, params: SwitchParams & { name: string }): void {
    const type = findClass("vn", params.name) as (new () => SceneObject) | undefined;
    if (type) this.switchToNewScene(params, () => new type());
    else console.error(`[Component_SceneActions] scene class "${params.name}" is unknown; this scene stays`);
  }

  switchGameScene(_sender: Control, params: SwitchParams & { uid?: string; name?: string }): void {
    this.switchToNewScene(params, () => {
      const named = params.name ? DataManager.findDocument("vn.scene", params.name) : null;
      // A name that is found wins over the uid. The uid is used if no name is given or if no scene
      // document has that name.
      return new vn.Object_Scene({ uid: named?.uid ?? params.uid });
    });
  }

  switchLayout(sender: Control, params: SwitchParams & { name: string; senderData?: string[] }): void {
    this.switchToNewScene(params, () => {
      // Freeze inside the callback, not before it. An earlier call would freeze the screen while
      // the old controls are still disappearing.
      Graphics.freeze();
      const scene = new gs.Object_Layout(params.name);
      copyFields(sender, scene, params.senderData);
      return scene;
    });
  }

  previousLayout(): void {
    SceneManager.returnToPrevious();
  }

  /** Exits the application after a fade-out. */
  quitGame(): void {
    SceneManager.switchTo(null);
  }

  disposeControl(sender: Control, id: ValueOrFormula<string>): void {
    const control = SceneManager.objectById(formulaValue<string>(sender, id)) as Control | null;
    // Dispose only in the callback, so that the control exists until it has disappeared. An
    // unknown id does nothing.
    control?.ui.disappear(() => control.dispose());
  }

  createControl(
    sender: unknown,
    params: {
      descriptor: UIDescriptor | string;
      parent?: ValueOrFormula<Object_Base>;
      senderData?: string[];
    },
  ): Control {
    const { descriptor: given } = params;
    // A string is looked up among the custom types first. Without a match it is the type itself,
    // so "ui.FreeLayout" becomes a descriptor with only that type.
    const descriptor = typeof given === "string" ? (UIManager.customTypes[given] ?? { type: given }) : given;
    const parent = formulaValue<Object_Base | null>(sender as Control, params.parent) || this.object;
    const control = UIManager._createFromDescriptor(descriptor, parent);
    // Copy the fields before `prepare`, so that the control already has them when it is prepared.
    copyFields(sender, control, params.senderData);
    control.ui.prepare();
    control.ui.appear();
    return control;
  }

  /**
   * Changes the scene. The controls of the current scene disappear first, unless this scene stays under the new one.
   */
  private switchToNewScene(params: SwitchParams, createScene: () => SceneObject): void {
    // The new scene is created in here and not by the caller, so it does not exist while the old
    // controls disappear. Fields copied from the sender therefore have their values of that later
    // moment.
    const change = (): void => {
      // Clear before switching, because the switch may add the current scene to the waiting ones.
      // With both flags set, the older scenes go and only the current one waits.
      if (params.clear) SceneManager.clear();
      SceneManager.switchTo(createScene(), params.savePrevious);
    };
    const layout = this.layout ?? (this.object as Partial<Object_Scene>).layout;
    // A scene that stays keeps its controls for the player's return. A scene without a layout has
    // nothing to wait for, so it changes at once.
    if (params.savePrevious || !layout) change();
    else layout.ui.disappear(change);
  }
}

function copyFields(source: unknown, target: object, names: string[] = []): void {
  const fields = (source ?? {}) as Record<string, unknown>;
  // A listed name that the source lacks is still written, as undefined, and replaces a value of
  // the target. Without a list, nothing is copied.
  for (const name of names) if (!FORBIDDEN_NAMES.has(name)) Object.assign(target, { [name]: fields[name] });
}
