import { GameNotifier } from "../engine/platform/GameNotifier";
import type { Object_Base } from "../objects/Object_Base";
import type { Object_Layout } from "../objects/Object_Layout";
import type { SceneObject } from "../objects/stageKinds";
import { setDataFields } from "../runtime/dataFields";
import { formulaValue } from "../runtime/formulaValue";
import type { SoundRecord } from "../runtime/records";
import {
  AudioManager,
  GameManager,
  Graphics,
  LanguageManager,
  RecordManager,
  ResourceLoader,
  ResourceManager,
  SceneManager,
  UIManager,
} from "../services";
import type { UIDescriptor } from "../ui/framework/descriptors";
import { Component_SceneActions } from "./Component_SceneActions";

export const emptyLayout = (): UIDescriptor => ({ type: "ui.FreeLayout", controls: [], frame: [0, 0, 1, 1] });

/** Behaviour of a menu screen: creates, shows and hides the controls of the screen's layout. */
export class Component_LayoutSceneBehavior<
  Host extends SceneObject = Object_Layout,
> extends Component_SceneActions<Host> {
  dataFields: Record<string, unknown> | null = null;
  music: SoundRecord | null = null;

  private get descriptor(): UIDescriptor {
    return (this.object as Object_Layout).layoutData as UIDescriptor;
  }

  override initialize(): void {
    this.resourceContext ??= ResourceManager.createContext();
    ResourceManager.context = this.resourceContext;
    const scene = this.object as Object_Layout;
    scene.layoutData ??= emptyLayout();
    LanguageManager.loadBundles();
  }

  override prepareData(): void {
    if (!GameManager.initialized) GameManager.initialize();
    const { descriptor } = this;
    this.dataFields = UIManager.createDataFields(descriptor.dataSource);
    setDataFields(this.dataFields);
    // Call `setDataFields` first, because the formula for the music may read the screen's data.
    this.music = formulaValue<SoundRecord | undefined>(this.object, descriptor.music) || null;
    if (this.music) AudioManager.loadMusic(this.music);
    this.prepareTransition(RecordManager.system?.menuTransition);
    ResourceLoader.loadInterface(descriptor);
    if (this.dataFields) ResourceLoader.loadUiDataFieldsGraphics(this.dataFields);
  }

  override prepareVisual(): void {
    if (!this.layout) {
      this.layout = UIManager.createFromDescriptor(this.descriptor, this.object);
      // Without music for this screen, the current music continues. If the layout's `music` is a formula that returns
      // nothing, the music stops.
      if (this.music || this.descriptor.music) AudioManager.changeMusic(this.music);
    }
    this.layout.ui.prepare();
    this.layout.ui.appear();
    this.layout.update();
    this.transition();
    if (SceneManager.previousScenes.length === 0) announceScene((this.object as Object_Layout).layoutName);
  }

  override updateContent(): void {
    Graphics.viewport.update();
  }

  override show(visible: boolean): void {
    SceneManager.active = visible;
    if (visible) {
      ResourceManager.context = this.resourceContext;
      if (this.dataFields) setDataFields(this.dataFields);
    }
    this.showControls(visible);
  }

  /** Shows or hides all controls of the scene: the layout, and separate controls such as dialogs. */
  protected showControls(visible: boolean): void {
    const isControl = (object: Object_Base | null): boolean => object !== null && "ui" in object;
    this.setListVisible(this.object.subObjects.filter(isControl), visible);
  }
}

/**
 * Reports the open scene to the web service that links viewers' comments to scenes. If the player has just left a game,
 * the service also forgets the earlier scenes.
 */
export function announceScene(name: string): void {
  const { tempFields } = GameManager;
  if (tempFields?.isExitingGame) {
    tempFields.isExitingGame = false;
    GameNotifier.postResetSceneChange(name);
  } else {
    GameNotifier.postSceneChange(name);
  }
}
