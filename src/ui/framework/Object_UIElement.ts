import type { Component_Animator } from "../../animation/Component_Animator";
import type { Component } from "../../components/Component";
import { Component_EventEmitter } from "../../components/Component_EventEmitter";
import type { Coordinates, DisplayObject, LayoutRect } from "../../components/DisplayObject";
import type { Bitmap } from "../../engine/graphics/Bitmap";
import type { Font } from "../../engine/graphics/Font";
import { Mask } from "../../engine/graphics/Mask";
import { Color } from "../../engine/platform/Color";
import { Point } from "../../engine/platform/Point";
import type { Rect } from "../../engine/platform/Rect";
import { Tone } from "../../engine/platform/Tone";
import { Object_Base } from "../../objects/Object_Base";
import type { Formula } from "../../runtime/Formula";
import type { UIAnimationRecord } from "../behaviours/animationSteps";
import type { ActionRecord } from "../behaviours/Component_ActionHandler";
import type { Component_AnimationExecutor } from "../behaviours/Component_AnimationExecutor";
import type { Binding } from "../behaviours/Component_BindingHandler";
import type { DraggableRecord } from "../behaviours/Component_Draggable";
import { Component_UIBehavior } from "../behaviours/Component_UIBehavior";
import { UpdateBehavior } from "../values/enumerations";
import { Space } from "../values/Space";
import { type ControlBundle, createControlBundle, restoreControl } from "./controlBundle";
import type { ControlDescriptor } from "./descriptors";
import type { Style } from "./Style";
import { UIElementPoint } from "./UIElementPoint";
import { UIElementRectangle } from "./UIElementRectangle";
import { delegateStatesToUi, inheritVisibility, markForUpdate, watchFields } from "./watchedFields";

/** The component that a control is mostly about: its layout, hotspot, text or message behaviour. */
type ControlBehavior = Component & { refresh?(force?: boolean): void; managementMode?: number };

/**
 * Base of the controls of the interface. A write to one of its watched fields marks it, so that its layout updates
 * it on the next pass; a control that nobody marks costs nothing.
 */
export class Object_UIElement extends Object_Base implements DisplayObject {
  /** Scratch numbers for the control's own formulas. */
  numbers?: number[];
  /** The first entry is the data item that a grid shows in this control. */
  data: unknown[] = new Array(10);
  /** For each style number the ancestors that carry the style, nearest first. */
  parentsByStyle?: (Object_UIElement[] | undefined)[];
  styles: Style[] = [];
  /** The styles that are laid over the control now, in the order in which they came. */
  activeStyles: Style[] = [];
  focusable?: boolean;

  /** In the pixels of the parent's content. */
  dstRect: Rect;
  margin: Space = new Space();
  padding: Space = new Space();
  alignment?: number;
  declare visible: boolean;
  visible_ = true;
  declare enabled: boolean;
  declare selected: boolean;
  /** Where the parent's content begins on the screen. */
  origin: Coordinates;
  offset: Coordinates;
  declare opacity: number;
  resizable?: boolean;
  anchor: Point = new Point(0, 0);
  /** Factors; 1 is the normal size. */
  zoom: Point = new Point(1, 1);
  /** Laid over the control; its alpha is the strength. */
  color: Color = new Color(255, 255, 255, 0);
  tone: Tone = new Tone(0, 0, 0, 0);
  /** Degrees. */
  angle = 0;
  mask: Mask = new Mask();
  events: Component_EventEmitter = new Component_EventEmitter();
  updateBehavior: number = UpdateBehavior.NORMAL;
  declare image?: string | null;
  /** In screen pixels, handed down by the layout. */
  declare clipRect?: Rect | null;
  /** Cuts off what its children draw outside it, and keeps a clipping rectangle of its own for that. */
  clipsContent?: boolean;
  declare zIndex: number;
  ui: Component_UIBehavior = new Component_UIBehavior(this);

  // What the builder, the styles and the types of control add

  descriptor?: ControlDescriptor;
  params?: Record<string, unknown>;
  layoutRect?: LayoutRect | null;
  /** The children that the descriptor asked for, in its order; only layouts have them. */
  controls?: (Object_UIElement | null)[];
  index?: number;
  actions?: (ActionRecord | null)[];
  bindings?: Binding[];
  formulas?: Formula[];
  animations?: UIAnimationRecord[] | null;
  animationExecutor?: Component_AnimationExecutor;
  animator?: Component_Animator;
  visual?: Component;
  behavior?: ControlBehavior;
  controller?: Component | null;
  /** Receives the actions that name no target of their own. */
  target?: object | null;
  dataField?: unknown;
  customFields?: Record<string, unknown>;
  selectable?: boolean;
  font?: Font;
  bitmap?: Bitmap | null;
  srcRect?: Rect;
  imageHandling?: number;
  imageFolder?: string | null;
  alignmentX?: number;
  alignmentY?: number;
  blendMode?: number;
  fixedSize?: boolean;
  draggable?: DraggableRecord;
  dragging?: boolean;
  /** The parent layout passes on its enabled state, opacity, zoom, colours, angle and anchor. */
  inheritProperties?: boolean;
  sizeToFit?: boolean | { horizontal?: boolean; vertical?: boolean };
  /** The first child, or page of children, that a layout shows. */
  listOffset?: number;
  /** Its layout shows others just now; until they are gone, `visible` reads false. */
  isOnOtherPage?: boolean;
  frameThickness?: number;
  frameCornerSize?: number;

  scrollable?: boolean;
  scrollOffsetY?: number;
  scrollableHeight?: number;
  contentWidth?: number;
  contentHeight?: number;

  static {
    inheritVisibility(Object_UIElement.prototype);
    delegateStatesToUi(Object_UIElement.prototype);
    watchFields(Object_UIElement.prototype, ["opacity", "image", "clipRect"], markForUpdate);
  }

  constructor() {
    super();
    this.numbers = new Array(10);
    this.parentsByStyle = [];
    this.focusable = false;
    this.dstRect = new UIElementRectangle(this);
    this.origin = new UIElementPoint(this);
    this.offset = new UIElementPoint(this);
    this.alignment = 0;
    this.opacity = 255;
    this.resizable = false;
    this.addComponent(this.events);
  }

  override toDataBundle(): ControlBundle {
    return createControlBundle(this);
  }

  override restore(bundle: ControlBundle): void {
    restoreControl(this, bundle);
  }
}
