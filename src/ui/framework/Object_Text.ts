/*
 * Lets a text of the story scenes take part in layouts. It cannot also extend Object_UIElement, so
 * it has style and spacing fields of its own and gets the shared abilities from helper functions:
 * some extend the prototype once, others save and restore a control. A new text marks the control
 * for an update.
 */
import { Component_EventEmitter } from "../../components/Component_EventEmitter";
import { Object_Text as SceneText } from "../../objects/Object_Text";
import { Component_UIBehavior } from "../behaviours/Component_UIBehavior";
import { UpdateBehavior } from "../values/enumerations";
import { Space } from "../values/Space";
import { type ControlBundle, createControlBundle, restoreControl } from "./controlBundle";
import type { Style } from "./Style";
import { UIElementRectangle } from "./UIElementRectangle";
import { delegateStatesToUi, inheritVisibility, markForUpdate, watchFields } from "./watchedFields";

interface TextBundle extends ControlBundle {
  text: unknown;
}

/** Text control. Extends the text object of story scenes with the fields that layouts and styles need. */
export class Object_Text extends SceneText {
  styles: Style[] = [];
  activeStyles: Style[] = [];
  data: unknown[] = new Array(10);
  padding: Space = new Space();
  margin: Space = new Space();
  /**
   * Declared without a field, because an own property would hide an accessor of the same name on
   * the prototype.
   */
  declare enabled: boolean;
  declare selected: boolean;
  resolvePlaceholders?: boolean;
  updateBehavior: number = UpdateBehavior.NORMAL;
  events: Component_EventEmitter = new Component_EventEmitter();
  /**
   * Created after the constructor of the scene text has run, so that constructor cannot use it
   * yet.
   */
  ui: Component_UIBehavior = new Component_UIBehavior(this);

  static {
    inheritVisibility(Object_Text.prototype);
    delegateStatesToUi(Object_Text.prototype);
    watchFields(Object_Text.prototype, ["text"], markForUpdate);
  }

  constructor() {
    super();
    this.dstRect = new UIElementRectangle(this);
    this.wordWrap = true;
    this.addComponent(this.events);
  }

  override toDataBundle(): TextBundle {
    return { ...createControlBundle(this), text: this.text };
  }

  override restore(bundle: TextBundle): void {
    restoreControl(this, bundle);
  }
}
