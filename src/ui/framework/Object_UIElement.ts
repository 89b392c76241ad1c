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

/** Main component of a control, such as the behaviour of a layout, hotspot, text or message. */
type ControlBehavior = Component & { refresh?(force?: boolean): void; managementMode?: number };

/**
 * Base of all controls except `Object_Text`. Most layouts update a control only if `needsUpdate` is set, for instance
 * by a change of the position, size, opacity or image.
 */
export class Object_UIElement extends Object_Base implements DisplayObject {
  /** Numbers that the control's formulas can store here. */
  numbers?: number[];
  /** List item that the control shows, followed by nine unused entries. */
  data: unknown[] = new Array(10);
  /** For each style id, the ancestors that have this style, nearest first. */
  parentsByStyle?: (Object_UIElement[] | undefined)[];
  styles: Style[] = [];
  /** Styles that are currently applied, in the order in which they were applied. */
  activeStyles: Style[] = [];
  focusable?: boolean;

  /** Position and size in pixels, relative to the parent. */
  dstRect: Rect;
  margin: Space = new Space();
  padding: Space = new Space();
  alignment?: number;
  declare visible: boolean;
  visible_ = true;
  declare enabled: boolean;
  declare selected: boolean;
  /** Position of the parent on the screen, plus the control's `offset`. */
  origin: Coordinates;
  offset: Coordinates;
  declare opacity: number;
  resizable?: boolean;
  anchor: Point = new Point(0, 0);
  /** Size factors; 1 is the normal size. */
  zoom: Point = new Point(1, 1);
  /** Colour that is drawn over the control or, for a panel, fills the control. The alpha is the strength. */
  color: Color = new Color(255, 255, 255, 0);
  tone: Tone = new Tone(0, 0, 0, 0);
  /** Rotation in degrees. */
  angle = 0;
  mask: Mask = new Mask();
  events: Component_EventEmitter = new Component_EventEmitter();
  updateBehavior: number = UpdateBehavior.NORMAL;
  declare image?: string | null;
  /** Visible area in screen coordinates, set by the layout. */
  declare clipRect?: Rect | null;
  /**
   * Whether the control hides the parts of its children that are outside its rectangle. If so, it has its own
   * `clipRect`.
   */
  clipsContent?: boolean;
  declare zIndex: number;
  ui: Component_UIBehavior = new Component_UIBehavior(this);

  descriptor?: ControlDescriptor;
  params?: Record<string, unknown>;
  layoutRect?: LayoutRect | null;
  /** Children in the order of the descriptor. Only layouts have this field. */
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
  /** Object that performs the control's actions, unless an action has its own target. */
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
  /**
   * Whether the control copies the enabled state, opacity, zoom, colours, angle and anchor of its layout. With
   * "exceptOpacity", the control keeps its own opacity.
   */
  inheritProperties?: boolean | "exceptOpacity";
  sizeToFit?: boolean | { horizontal?: boolean; vertical?: boolean };
  /** Index of the first visible child of a stack layout, or of the visible page of a grid layout. */
  listOffset?: number;
  /** Whether the control is on a page that its layout does not show. If so, `visible` is false. */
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
    this.id = "";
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
