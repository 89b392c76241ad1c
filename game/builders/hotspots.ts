import type { Rect } from "../geometry";
import type { PictureName } from "../names/pictures";
import { gameDomain, type NumberValue, type Variable } from "../names/variables";
import { type Command, command, toFlag } from "./command";
import { graphic } from "./primitives";

interface HotspotAction {
  readonly type: 0 | 4;
  readonly label: string;
  readonly bindValue?: NumberValue;
  readonly bindValueVariable?: Variable<"number">;
}

const noAction: HotspotAction = { type: 0, label: "" };
const toBox = ({ x, y, width, height }: Rect) => ({ x, y, size: { width, height } });

interface HotspotParts {
  readonly area: object;
  readonly hover?: PictureName;
  readonly onClick?: HotspotAction;
  readonly onDrag?: HotspotAction;
  readonly dragging?: object;
}

const addHotspot = (number: NumberValue, parts: HotspotParts): Command =>
  command("gs.AddHotspot", {
    // A hotspot without a number gets the number 0 in the scene's current object domain.
    ...(number !== 0 && { number, numberDomain: gameDomain }),
    shape: "rect",
    ...parts.area,
    baseGraphic: null,
    hoverGraphic: parts.hover ? graphic(parts.hover) : null,
    selectedGraphic: null,
    selectedHoverGraphic: parts.hover ? graphic(parts.hover) : null,
    unselectedGraphic: null,
    actions: {
      onClick: parts.onClick ?? noAction,
      onEnter: noAction,
      onLeave: noAction,
      onSelect: noAction,
      onDeselect: noAction,
      onDrag: parts.onDrag ?? noAction,
    },
    dragging: parts.dragging ?? { enabled: toFlag(false) },
  });

interface PictureButtonOptions {
  readonly hover: PictureName;
  readonly label: string;
  /**
   * Variable that a tap sets before the jump to `label`. `value` is read when the button is created, not when it is
   * tapped.
   */
  readonly stores?: { readonly value: NumberValue; readonly in: Variable<"number"> };
}

/** Turns a visible picture into a button. A tap on the button jumps to a label. */
export const addPictureButton = (
  number: NumberValue,
  pictureNumber: NumberValue,
  options: PictureButtonOptions,
) =>
  addHotspot(number, {
    area: { positionType: 2, pictureNumber },
    hover: options.hover,
    onClick: options.stores
      ? {
          type: 4,
          label: options.label,
          bindValue: options.stores.value,
          bindValueVariable: options.stores.in,
        }
      : { type: 0, label: options.label },
  });

/** Stops taps on a visible picture from reaching the objects beneath it. */
export const blockTaps = (number: number, pictureNumber: number): Command =>
  addHotspot(number, { area: { positionType: 2, pictureNumber } });

/**
 * Adds an invisible knob that the player drags along a track. Each drag stores the knob's position, from 0 to 100, in
 * `percent` and jumps to `labelOnDrag`.
 */
export const addSlider = (
  number: number,
  { knob, track }: { readonly knob: Rect; readonly track: Rect },
  percent: Variable<"number">,
  labelOnDrag: string,
): Command =>
  addHotspot(number, {
    area: { positionType: 0, box: toBox(knob) },
    onDrag: { type: 0, label: labelOnDrag },
    dragging: {
      enabled: toFlag(true),
      horizontal: toFlag(true),
      vertical: toFlag(false),
      rect: toBox(track),
      variable: percent,
    },
  });

export const eraseHotspot = (number: NumberValue): Command =>
  command("gs.EraseHotspot", { number, numberDomain: gameDomain });
