/*
 * Builds the object tree of a running game scene and gives other code one place to find its
 * pictures, characters, timers and other stage objects. The constructor publishes the scene data
 * through `GameManager`, adds the containers as sub-objects, and then adds input, `behavior` and
 * `interpreter` as components. The list getters keep nothing themselves but read the containers at
 * each access. `update` passes errors to `behavior`, and `toDataBundle` encodes the scene's
 * properties for a saved game.
 */
import { DEFAULT_DOMAIN } from "../components/Component_DomainContainer";
import type { Video } from "../engine/graphics/Video";
import { ContainerDisposeBehavior } from "../engine/platform/enumerations";
import { ObjectCodec } from "../engine/platform/ObjectCodec";
import type { ObjectCodecContext } from "../engine/platform/ObjectCodecContext";
import type { Component_CommandInterpreter } from "../interpreter/Component_CommandInterpreter";
import { gs, vn } from "../namespaces";
import type { GameDocument, StoredCommand } from "../runtime/documents";
import type { CharacterRecord } from "../runtime/records";
import type { ChoiceEntry, Numbered, SceneData } from "../runtime/SceneData";
import type { Component_GameSceneBehavior } from "../scenes/Component_GameSceneBehavior";
import { GameManager } from "../services";
import { Component_InputHandler } from "../ui/behaviours/Component_InputHandler";
import type { Object_UIElement } from "../ui/framework/Object_UIElement";
import type { Object_Background } from "./Object_Background";
import type { Object_CommonEvent } from "./Object_CommonEvent";
import { Object_Container } from "./Object_Container";
import { Object_DomainContainer } from "./Object_DomainContainer";
import type { Object_Hotspot } from "./Object_Hotspot";
import type { Object_ImageMap } from "./Object_ImageMap";
import type { Object_IntervalTimer } from "./Object_IntervalTimer";
import type { Object_MessageArea } from "./Object_MessageArea";
import type { Object_Picture } from "./Object_Picture";
import { Object_SceneRoot } from "./Object_SceneRoot";
import type { Object_Text } from "./Object_Text";
import { Object_Timer } from "./Object_Timer";
import type { Object_Video } from "./Object_Video";
import type { Object_Viewport } from "./Object_Viewport";
import type { CharacterObject } from "./stageKinds";

const { NULL, REMOVE } = ContainerDisposeBehavior;

/**
 * Root object of a game scene. Lists such as `pictures` contain one group of objects, the current object domain.
 * `backgrounds` and `timers` always contain the default domain.
 */
export class Object_Scene extends Object_SceneRoot {
  visible_ = true;

  /**
   * Both classes are imported only as types and created through the namespaces, so this module
   * does not import theirs at run time. The namespaces must therefore contain the two classes
   * before a scene is created.
   */
  behavior: Component_GameSceneBehavior = new vn.Component_GameSceneBehavior();
  interpreter: Component_CommandInterpreter = new gs.Component_CommandInterpreter();

  backgroundContainer: Object_DomainContainer<Object_Background> = new Object_DomainContainer(NULL);
  characterContainer: Object_Container<CharacterObject> & { visible?: boolean } = new Object_Container(
    REMOVE,
  );
  pictureContainer: Object_DomainContainer<Object_Picture | Object_ImageMap> = new Object_DomainContainer(
    NULL,
  );
  videoContainer: Object_DomainContainer<Object_Video> = new Object_DomainContainer(NULL);
  textContainer: Object_DomainContainer<Object_Text> = new Object_DomainContainer(NULL);
  hotspotContainer: Object_DomainContainer<Object_Hotspot> = new Object_DomainContainer(NULL);
  commonEventContainer: Object_Container<Object_CommonEvent> = new Object_Container(NULL);
  viewportContainer: Object_Container<Object_Viewport> = new Object_Container(REMOVE);
  timerContainer: Object_DomainContainer<Object_IntervalTimer> = new Object_DomainContainer(NULL);
  messageAreaContainer: Object_DomainContainer<Object_MessageArea> = new Object_DomainContainer(NULL);

  choices: ChoiceEntry[] = [];
  /** Countdown for a choice with a time limit. */
  choiceTimer: Object_Timer = new Object_Timer();

  // The following fields are set by `behavior`, story commands and messages.
  sceneDocument: GameDocument | null = null;
  chapter: GameDocument | null = null;
  commands: StoredCommand[] = [];
  currentCharacter: Partial<CharacterRecord> | null = null;
  /** A value of `MessageMode`. */
  messageMode = 0;
  /**
   * `externalObjects` in `dataBundle.ts` gives this viewport and its visual's viewport fixed
   * places in the list to which bundles refer by index. While the field is null, both places
   * contain null.
   */
  viewport: Object_Viewport | null = null;
  layout: Object_UIElement | null = null;
  choiceWindow: Object_UIElement | null = null;
  inputNumberBox: Object_UIElement | null = null;
  inputTextBox: Object_UIElement | null = null;
  /** Movie that currently fills the screen. */
  video: Video | null = null;

  /**
   * Encodes a scene for a saved game. Omits the contents of a disposed scene, to which some objects may still refer.
   */
  static toDataBundle(scene: Object_Scene, context: ObjectCodecContext): Record<string, unknown> {
    return scene.disposed ? { disposed: true } : ObjectCodec.encodeProperties(scene, context);
  }

  /** `sceneData` contains the initial state. It is usually emptied after the scene has created its objects. */
  constructor(public sceneData: SceneData = GameManager.sceneData) {
    super();
    // Field initialisers have already run here, so the constructors of `behavior` and
    // `interpreter` cannot find this scene's data in `GameManager.sceneData` yet.
    GameManager.sceneData = sceneData;
    this.characterContainer.visible = true;
    // The choice timer is a sub-object like the containers. Fields such as `layout` and
    // `choiceWindow` are still null at this point, so whoever sets them must also add the objects
    // where that is needed.
    for (const object of [
      this.backgroundContainer,
      this.characterContainer,
      this.pictureContainer,
      this.textContainer,
      this.videoContainer,
      this.hotspotContainer,
      this.viewportContainer,
      this.commonEventContainer,
      this.timerContainer,
      this.choiceTimer,
      this.messageAreaContainer,
    ]) {
      this.addObject(object);
    }
    // The order matters: input is updated first, so that a tap has its effect in the same frame, and commands run last.
    this.addComponent(new Component_InputHandler());
    this.addComponent(this.behavior);
    this.addComponent(this.interpreter);
  }

  /**
   * Ends the search for the scene at the scene itself: when a bundle's owner is the scene,
   * `externalObjects` reads `owner.scene` and must get this object.
   */
  override get scene(): this {
    return this;
  }

  /**
   * Reads through to `GameManager` at each access, so the scene has no reference that becomes
   * stale when the settings object is replaced.
   */
  get settings(): typeof GameManager.settings {
    return GameManager.settings;
  }

  get tempSettings(): typeof GameManager.tempSettings {
    return GameManager.tempSettings;
  }

  /**
   * An error ends `super.update()` at the point where it was thrown, so the rest of that update is
   * skipped in this frame. If `behavior` throws again, the error leaves this method.
   */
  override update(): void {
    try {
      super.update();
    } catch (error) {
      this.behavior.stopDamagedGameOrRethrow(error);
    }
  }

  /** Backgrounds by layer. */
  get backgrounds(): Numbered<Object_Background> {
    return this.backgroundContainer.getOrCreateList(DEFAULT_DOMAIN);
  }

  /**
   * Characters are in a plain `Object_Container`, so they are not divided into object domains as
   * pictures are.
   */
  get characters(): Numbered<CharacterObject> {
    return this.characterContainer.subObjects;
  }

  get pictures(): Numbered<Object_Picture | Object_ImageMap> {
    return this.pictureContainer.subObjects;
  }

  get videos(): Numbered<Object_Video> {
    return this.videoContainer.subObjects;
  }

  get texts(): Numbered<Object_Text> {
    return this.textContainer.subObjects;
  }

  get hotspots(): Numbered<Object_Hotspot> {
    return this.hotspotContainer.subObjects;
  }

  get timers(): Numbered<Object_IntervalTimer> {
    return this.timerContainer.getOrCreateList(DEFAULT_DOMAIN);
  }

  get messageAreas(): Numbered<Object_MessageArea> {
    return this.messageAreaContainer.subObjects;
  }

  /**
   * Combines the scene's own flag with that of its parent. Only a parent whose `visible` is
   * exactly false hides the scene; without a parent, or with one that has no such field,
   * `visible_` decides alone.
   */
  get visible(): boolean {
    const parent = this.parent as { visible?: boolean } | null;
    return this.visible_ && parent?.visible !== false;
  }

  set visible(visible: boolean) {
    // Compares with the own flag, not with the getter. Under a hidden parent the getter returns
    // false, but setting true while `visible_` is already true still changes nothing and requests
    // no update.
    if (visible === this.visible_) return;
    this.visible_ = visible;
    this.needsUpdate = true;
  }
}
