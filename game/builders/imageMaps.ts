import type { Rect } from "../geometry";
import { type EventName, eventUids } from "../names/events";
import type { PictureName } from "../names/pictures";
import { gameDomain, type Variable } from "../names/variables";
import { type Command, command, lockFields, toFlag } from "./command";
import { type Position, positionParams } from "./pictures";
import { type AppearAnimation, type Easing, fade, graphic, linear, slideFromBelow } from "./primitives";

/** A rectangle of an image map that does something when it is tapped. */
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
  /** Flips with every tap; while it is on, the button looks selected. */
  readonly toggles?: Variable<"switch">;
  /** The button works only while this is on. */
  readonly enabledBy?: Variable<"switch">;
  /** Stored with every tap, before the jump. */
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

/** Goes on at a label of the list that shows the map. */
export const jumpButton = (area: Rect, label: string, options: ButtonOptions = {}): MapButton =>
  mapButton(area, { action: 1, label }, options);

/** Runs a common event. */
export const eventButton = (area: Rect, event: EventName, options: ButtonOptions = {}): MapButton =>
  mapButton(area, { action: 2, commonEventId: eventUids[event] }, options);

interface ImageMapOptions {
  /** Each button shows its own rectangle of the picture that fits its state. All have the same size. */
  readonly pictures: {
    readonly ground: PictureName;
    readonly hover: PictureName;
    readonly selected?: PictureName;
  };
  readonly at?: Position;
  readonly buttons: readonly MapButton[];
  /** The ground's stacking place; the buttons lie one above. */
  readonly zOrder?: number;
  readonly entrance?: { readonly animation: AppearAnimation; readonly easing: Easing };
  /** Holds the list until a button leads on. */
  readonly wait?: boolean;
}

const optionalGraphic = (name?: PictureName) => (name ? graphic(name) : null);

/** Shows a picture with buttons; it takes the place of whatever had its number. */
export function showImageMap(number: number, options: ImageMapOptions): Command {
  const { pictures: looks, at = "topLeft", buttons, zOrder, entrance: appears, wait = false } = options;
  return command("gs.ShowImageMap", {
    number,
    numberDomain: gameDomain,
    ground: graphic(looks.ground),
    hover: graphic(looks.hover),
    unselected: null,
    selected: optionalGraphic(looks.selected),
    selectedHover: optionalGraphic(looks.selected),
    hotspots: buttons,
    ...positionParams(at),
    origin: 0,
    zOrder: zOrder ?? 400,
    blendMode: 0,
    duration: appears ? 30 : 0,
    easing: appears?.easing ?? linear,
    animation: appears?.animation ?? fade,
    waitForCompletion: toFlag(wait),
    fieldFlags: lockFields("blendMode", zOrder === undefined && "zOrder"),
  });
}

/** Slides an image map out at the bottom; its buttons are dead at once. */
export const eraseImageMap = (number: number, easing: Easing): Command =>
  command("gs.EraseImageMap", {
    number,
    numberDomain: gameDomain,
    duration: 30,
    easing,
    animation: slideFromBelow,
    waitForCompletion: 0,
  });
