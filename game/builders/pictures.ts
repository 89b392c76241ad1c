import type { Rect, Size } from "../geometry";
import type { PictureName } from "../names/pictures";
import { gameDomain, type NumberValue, type Variable } from "../names/variables";
import { type Command, command, lockFields, toFlag } from "./command";
import {
  type AppearAnimation,
  type Colour,
  type Easing,
  fade,
  type Graphic,
  graphic,
  linear,
} from "./primitives";

/** Screen positions, as indexes in `objectPositions` of the "System" record. */
const predefinedPositions = { topLeft: 0, bottom: 5, centre: 8 } as const;
type PredefinedPosition = keyof typeof predefinedPositions;

/** A point, whose coordinates may be variables, or the name of a predefined screen position. */
export type Position = { readonly x: NumberValue; readonly y: NumberValue } | PredefinedPosition;

/** Value that marks a position with coordinates. Both values have the same effect. */
export type PositionType = 1 | 2;

export const positionParams = (at: Position, positionType: PositionType = 1) =>
  typeof at === "string"
    ? { positionType: 0, predefinedPositionId: predefinedPositions[at], position: { x: 0, y: 0 } }
    : { positionType, position: { x: at.x, y: at.y } };

/** Without `size`, a picture has the size of its file. Other omitted options take the game's defaults for pictures. */
interface ShowPictureOptions {
  readonly at: Position;
  readonly positionType?: PositionType;
  /** Z-index; 0 means 700 plus the picture's number. */
  readonly zOrder?: number;
  readonly size?: Size;
  readonly easing?: Easing;
  /** Shows the picture without a fade. */
  readonly atOnce?: boolean;
}

interface ShowPictureParams {
  readonly number: NumberValue;
  readonly numberDomain: string;
  readonly graphic: Graphic | Variable<"text"> | null;
  readonly visual: { readonly type: number; readonly quad?: { readonly color: Colour } };
  readonly positionType: number;
  readonly predefinedPositionId?: number;
  readonly position: { readonly x: NumberValue; readonly y: NumberValue };
  readonly size: { readonly type: number } & Partial<Size>;
  readonly origin: number;
  readonly zOrder: number;
  readonly blendMode: number;
  readonly viewport: { readonly type: "ui" | "scene" };
  readonly duration: number;
  readonly easing: Easing;
  readonly animation: AppearAnimation;
  readonly waitForCompletion: 0 | 1;
  readonly fieldFlags: Record<string, number>;
}

const showVisual = (
  number: NumberValue,
  visual: ShowPictureParams["visual"],
  picture: ShowPictureParams["graphic"],
  { at, positionType, zOrder, size, easing, atOnce = false }: ShowPictureOptions,
): Command<ShowPictureParams> =>
  command("gs.ShowPicture", {
    number,
    numberDomain: gameDomain,
    graphic: picture,
    visual,
    ...positionParams(at, positionType),
    size: size ? { type: 1, width: size.width, height: size.height } : { type: 0 },
    origin: 0,
    zOrder: zOrder ?? 0,
    blendMode: 0,
    viewport: { type: "ui" },
    duration: atOnce ? 0 : 30,
    easing: easing ?? linear,
    animation: fade,
    waitForCompletion: 0,
    fieldFlags: lockFields(
      "origin",
      zOrder === undefined && "zOrder",
      !easing && "easing.type",
      !atOnce && "duration",
    ),
  });

/** Shows the picture with the given name, or with the name in a text variable. The scene continues during the fade. */
export const showPicture = (
  number: NumberValue,
  picture: PictureName | Variable<"text">,
  options: ShowPictureOptions,
): Command =>
  showVisual(number, { type: 0 }, typeof picture === "string" ? graphic(picture) : picture, options);

/** Shows a rectangle of one colour as a picture. */
export const showQuad = (number: NumberValue, area: Rect, color: Colour, zOrder: number): Command =>
  showVisual(number, { type: 4, quad: { color } }, null, { at: area, size: area, zOrder });

interface ErasePictureOptions {
  /** If omitted, the game's default animation for pictures. */
  readonly animation?: AppearAnimation;
  readonly wait?: boolean;
}

/** Removes a picture. Its number is free for another picture after the animation. */
export const erasePicture = (
  number: NumberValue,
  { animation, wait = false }: ErasePictureOptions = {},
): Command =>
  command("gs.ErasePicture", {
    number,
    numberDomain: gameDomain,
    duration: 30,
    easing: linear,
    animation: animation ?? fade,
    waitForCompletion: toFlag(wait),
    fieldFlags: lockFields("duration", "easing.type", !animation && "animation.type"),
  });

/** Shows only the top left part of a picture. */
export const cropPicture = (number: NumberValue, width: NumberValue, height: number): Command =>
  command("gs.CropPicture", { number, numberDomain: gameDomain, x: 0, y: 0, width, height });

/** Copies the file name or data URL of a picture's image into `targetVariable`. The text is "" if there is no image. */
export const readPictureImage = (number: NumberValue, targetVariable: Variable<"text">): Command =>
  command("vn.GetObjectData", { objectType: 0, number, numberDomain: gameDomain, field: 0, targetVariable });

/** Replaces the file that a picture shows, without an animation. */
export const setPictureImage = (number: NumberValue, textValue: Variable<"text">): Command =>
  command("vn.SetObjectData", { objectType: 0, number, numberDomain: gameDomain, field: 0, textValue });

export const setPictureOpacity = (number: NumberValue, numberValue: number): Command =>
  command("vn.SetObjectData", { objectType: 0, number, numberDomain: gameDomain, field: 8, numberValue });
