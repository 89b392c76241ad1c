import type { Rect } from "../geometry";
import { type EventName, eventUids } from "../names/events";
import type { PictureName } from "../names/pictures";
import { gameDomain, type Variable } from "../names/variables";
import { type Command, command, lockFields, toFlag } from "./command";
import { type Position, type PositionType, positionParams } from "./pictures";
import { type AppearAnimation, type Easing, fade, graphic, linear, slideFromBelow } from "./primitives";

/** Button of an image map, in the format of the engine. */
interface MapButton {
  readonly x: number;
  readonly y: number;
  readonly size: { readonly width: number; readonly height: number };
  readonly data: {
    readonly action: 1 | 2;
    readonly label?: string;
    readonly commonEventId?: string;
    readonly finish: false;
    readonly bindToSwitch: boolean;
    readonly switch?: Variable<"switch">;
    readonly bindValueTo: boolean;
    readonly bindValue?: number;
    readonly bindValueVariable?: Variable<"number">;
    readonly bindEnabledState: boolean;
    readonly enabledSwitch?: Variable<"switch">;
  };
}

interface ButtonOptions {
  /** Switch that each tap toggles. The button shows its `selected` picture while the switch is on. */
  readonly toggles?: Variable<"switch">;
  /** Switch that must be on for the button to work. */
  readonly enabledBy?: Variable<"switch">;
  /** Variable that a tap sets before the button's action. */
  readonly stores?: { readonly value: number; readonly in: Variable<"number"> };
}

function mapButton(
  { x, y, width, height }: Rect,
  action: { action: 1; label: string } | { action: 2; commonEventId: string },
  { toggles, enabledBy, stores }: ButtonOptions,
): MapButton {
  return {
    x,
    y,
    size: { width, height },
    data: {
      ...action,
      finish: false,
      bindToSwitch: toggles !== undefined,
      ...(toggles && { switch: toggles }),
      bindValueTo: stores !== undefined,
      ...(stores && { bindValue: stores.value, bindValueVariable: stores.in }),
      bindEnabledState: enabledBy !== undefined,
      ...(enabledBy && { enabledSwitch: enabledBy }),
    },
  };
}

/** Returns a button that jumps to a label. The label must be in the same command list as the image map. */
export const jumpButton = (area: Rect, label: string, options: ButtonOptions = {}): MapButton =>
  mapButton(area, { action: 1, label }, options);

/** Returns a button that runs a common event. */
export const eventButton = (area: Rect, event: EventName, options: ButtonOptions = {}): MapButton =>
  mapButton(area, { action: 2, commonEventId: eventUids[event] }, options);

interface ImageMapOptions {
  /**
   * Pictures of the whole map with all buttons idle, hovered or selected. A button shows its own area of the matching
   * picture.
   */
  readonly pictures: {
    readonly ground: PictureName;
    readonly hover: PictureName;
    readonly selected?: PictureName;
  };
  readonly at?: Position;
  readonly positionType?: PositionType;
  readonly buttons: readonly MapButton[];
  /** Z-index of the background picture. The buttons are one level above the picture. */
  readonly zOrder?: number;
  readonly entrance?: { readonly animation: AppearAnimation; readonly easing: Easing };
  /** Pauses the command list until a tap on a button jumps to a label. */
  readonly wait?: boolean;
}

const optionalGraphic = (name?: PictureName) => (name ? graphic(name) : null);

/** Shows a picture with buttons. Replaces the object that had the same number. */
export function showImageMap(number: number, options: ImageMapOptions): Command {
  const { pictures, at = "topLeft", positionType, buttons, zOrder, entrance, wait = false } = options;
  return command("gs.ShowImageMap", {
    number,
    numberDomain: gameDomain,
    ground: graphic(pictures.ground),
    hover: graphic(pictures.hover),
    unselected: null,
    selected: optionalGraphic(pictures.selected),
    selectedHover: optionalGraphic(pictures.selected),
    hotspots: buttons,
    ...positionParams(at, positionType),
    origin: 0,
    zOrder: zOrder ?? 400,
    blendMode: 0,
    duration: entrance ? 30 : 0,
    easing: entrance?.easing ?? linear,
    animation: entrance?.animation ?? fade,
    waitForCompletion: toFlag(wait),
    fieldFlags: lockFields("blendMode", zOrder === undefined && "zOrder"),
  });
}

/** Slides an image map down, out of the screen. Its buttons stop working at once. */
export const eraseImageMap = (number: number, easing: Easing): Command =>
  command("gs.EraseImageMap", {
    number,
    numberDomain: gameDomain,
    duration: 30,
    easing,
    animation: slideFromBelow,
    waitForCompletion: 0,
  });
