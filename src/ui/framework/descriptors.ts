import type { Looping } from "../../components/Component_TilingSprite";
import type { LocalizableText } from "../../runtime/documents";
import type { Formula } from "../../runtime/Formula";
import type { SoundRecord } from "../../runtime/records";
import type { UIAnimationRecord } from "../behaviours/animationSteps";
import type { ActionRecord } from "../behaviours/Component_ActionHandler";
import type { Binding } from "../behaviours/Component_BindingHandler";
import type { Condition } from "../behaviours/Component_Handler";

/** A value that is worked out once, while the control is built, from the parameters that its maker gave. */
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
  /** A black line around the letters, `borderSize` pixels wide (4 without one). */
  border?: boolean;
  borderSize?: number;
  /** A line of its own colour; it wins over `border`. */
  outline?: { size?: number; color?: number[] };
}

/** A component that the control gets beside those of its type, reachable as its member `id`. */
export interface ComponentEntry {
  type: string;
  module?: string;
  id: string;
  params?: unknown;
}

interface DraggableDescriptor {
  /** The drag area [x, y, width, height] in the parent's pixels; without one the control's own rectangle. */
  rect?: number[];
  axisX?: boolean;
  axisY?: boolean;
  /** Number of places that the control snaps to, at least 2. */
  steps?: number;
  keepsGrip?: boolean;
}

/** What every type of control reads. */
interface CommonKeys {
  type: string;
  id?: string;
  params?: Record<string, unknown>;
  style?: string;
  styles?: string[];
  /** x, y, width and height in pixels, or texts that follow the parent's size. */
  frame?: (number | string)[];
  updateBehavior?: "normal" | "continuous";
  inheritProperties?: boolean;
  font?: FontDescriptor;
  components?: ComponentEntry[];
  focusable?: boolean;
  nextKeyObject?: string;
  initialFocus?: boolean;
  action?: ActionRecord;
  actions?: (ActionRecord | null)[];
  /** Name of the controller that actions without a target call. */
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
  /** Left, top, right, bottom. */
  margin?: number[];
  padding?: number[];
  alignment?: string | number;
  alignmentX?: string | number;
  alignmentY?: string | number;
  zIndex?: number;
  order?: number;
  /** Per cent. */
  zoom?: number[];
  visible?: boolean;
  clipRect?: boolean;
  animations?: UIAnimationRecord[];
}

/** What the layouts and the data grid read. */
interface LayoutKeys {
  controls?: ControlDescriptor[] | Formula;
  /** With `dataField`: built once for each data item. A data grid's own template names its descriptor and size. */
  template?: ControlDescriptor | { descriptor: ControlDescriptor; size?: number[] };
  dataFilter?: Condition;
  managementMode?: string;
  orientation?: string;
  sizeToFit?: boolean | { horizontal?: boolean; vertical?: boolean };
  rows?: number;
  columns?: number;
  cellSpacing?: number[];
  spacing?: number[];
  /** Of a data grid: a list, or a formula that gives one. Of a screen: the name of what provides its data fields. */
  dataSource?: string | unknown[] | Formula;
}

/** What single types of control read. */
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
}

/** What only the root of a screen carries. */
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

/** A control as it is built: every placeholder has its value. */
export interface ControlDescriptor extends CommonKeys, LayoutKeys, TypeKeys, ScreenKeys {}

/** A value that may hold placeholders at any depth. */
type Templated<T> =
  | Placeholder
  | (T extends Formula | string | number | boolean | null | undefined
      ? T
      : T extends (infer Entry)[]
        ? Templated<Entry>[]
        : T extends object
          ? { [Key in keyof T]: Templated<T[Key]> }
          : T);

/** A control, a template or a whole screen as definitions write it. */
export type UIDescriptor = ScreenKeys & {
  [Key in keyof (CommonKeys & LayoutKeys & TypeKeys)]: Templated<ControlDescriptor[Key]>;
};
