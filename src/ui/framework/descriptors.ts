import type { Looping } from "../../components/Component_TilingSprite";
import type { LocalizableText } from "../../runtime/documents";
import type { Formula } from "../../runtime/Formula";
import type { SoundRecord } from "../../runtime/records";
import type { UIAnimationRecord } from "../behaviours/animationSteps";
import type { ActionRecord } from "../behaviours/Component_ActionHandler";
import type { Binding } from "../behaviours/Component_BindingHandler";
import type { Condition } from "../behaviours/Component_Handler";

/**
 * Function that computes a value of a descriptor when the control is built. `params` are the template's parameters or,
 * outside a template, those of the outermost descriptor. `holder` is the record that contains the function.
 */
export type Placeholder = (params: never, holder: never) => unknown;

export interface FontDescriptor {
  name?: string;
  size?: number;
  bold?: boolean;
  italic?: boolean;
  smallCaps?: boolean;
  underline?: boolean;
  strikeThrough?: boolean;
  color?: number[];
  /** Whether letters have a black outline, `borderSize` pixels wide (default: 4). */
  border?: boolean;
  borderSize?: number;
  /** Outline with its own width and colour. Takes precedence over `border`. */
  outline?: { size?: number; color?: number[] };
}

/** Additional component of a control. The control stores the component in a field with the name `id`. */
export interface ComponentEntry {
  type: string;
  module?: string;
  id: string;
  params?: unknown;
}

interface DraggableDescriptor {
  /** Drag area [x, y, width, height] in the parent's coordinates. Default: the control's own rectangle. */
  rect?: number[];
  axisX?: boolean;
  axisY?: boolean;
  /** Number of snap positions on each axis, at least 2. If omitted, the control snaps to whole pixels. */
  steps?: number;
  keepsGrip?: boolean;
}

/** Descriptor keys for all types of controls. */
interface CommonKeys {
  type: string;
  id?: string;
  params?: Record<string, unknown>;
  style?: string;
  styles?: string[];
  /** [x, y, width, height] in pixels, or as expressions of the parent's size, such as "50% - 10". */
  frame?: (number | string)[];
  updateBehavior?: "normal" | "continuous";
  inheritProperties?: boolean | "exceptOpacity";
  font?: FontDescriptor;
  components?: ComponentEntry[];
  focusable?: boolean;
  nextKeyObject?: string;
  initialFocus?: boolean;
  action?: ActionRecord;
  actions?: (ActionRecord | null)[];
  /** Name of the controller that performs the actions, unless an action has its own target. */
  target?: string;
  controller?: string;
  blendMode?: string;
  anchor?: number[];
  opacity?: number;
  resizable?: boolean;
  scrollable?: boolean;
  fixedSize?: boolean;
  draggable?: DraggableDescriptor;
  bindings?: Binding[];
  formulas?: Formula[];
  dataField?: unknown;
  enabled?: boolean;
  selectable?: boolean;
  group?: string;
  customFields?: Record<string, unknown>;
  /** [left, top, right, bottom] in pixels. */
  margin?: number[];
  padding?: number[];
  alignment?: string | number;
  alignmentX?: string | number;
  alignmentY?: string | number;
  zIndex?: number;
  order?: number;
  /** [x, y] in percent. */
  zoom?: number[];
  visible?: boolean;
  clipRect?: boolean;
  animations?: UIAnimationRecord[];
}

/** Descriptor keys mainly for layouts and data grids. */
interface LayoutKeys {
  controls?: ControlDescriptor[] | Formula;
  /**
   * Descriptor of the control for each item of `dataField`. For a data grid: a record that contains this descriptor.
   */
  template?: ControlDescriptor | { descriptor: ControlDescriptor; size?: number[] };
  dataFilter?: Condition;
  managementMode?: string;
  orientation?: string;
  sizeToFit?: boolean | { horizontal?: boolean; vertical?: boolean };
  rows?: number;
  columns?: number;
  cellSpacing?: number[];
  spacing?: number[];
  /**
   * For a data grid: the list, or a formula that returns it. For a screen: name of the function that creates its data
   * fields.
   */
  dataSource?: string | unknown[] | Formula;
}

/** Descriptor keys for some types of controls only. */
interface TypeKeys {
  image?: string;
  images?: (string | null)[];
  imageFolder?: string;
  imageHandling?: number;
  looping?: Looping;
  color?: number[];
  sound?: SoundRecord | Formula;
  sounds?: (SoundRecord | Formula | null)[];
  hotspots?: { rect: number[]; actions: ActionRecord[] }[];
  video?: string;
  loop?: boolean;
  modal?: boolean;
  frameThickness?: number;
  frameCornerSize?: number;
  firstPartSize?: number;
  middlePartSize?: number;
  lastPartSize?: number;
  text?: LocalizableText | string | number;
  formatting?: boolean;
  wordWrap?: boolean;
  format?: string;
  textPadding?: number[];
  resolvePlaceholders?: boolean;
}

/** Descriptor keys for the root control of a screen only. */
interface ScreenKeys {
  component?: { className: string; ns?: string };
  music?: unknown;
  preload?: {
    graphics?: unknown[];
    videos?: unknown[];
    music?: unknown[];
    sounds?: unknown[];
  };
}

/** Descriptor of a control after all placeholders have been replaced by their values. */
export interface ControlDescriptor extends CommonKeys, LayoutKeys, TypeKeys, ScreenKeys {}

/** Value that can contain placeholders at any depth. */
type Templated<T> =
  | Placeholder
  | (T extends Formula | string | number | boolean | null | undefined
      ? T
      : T extends (infer Entry)[]
        ? Templated<Entry>[]
        : T extends object
          ? { [Key in keyof T]: Templated<T[Key]> }
          : T);

/** Descriptor of a control, a template or a complete screen, as it is written in the definitions. */
export type UIDescriptor = ScreenKeys & {
  [Key in keyof (CommonKeys & LayoutKeys & TypeKeys)]: Templated<ControlDescriptor[Key]>;
};
