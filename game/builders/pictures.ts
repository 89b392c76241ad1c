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

/** Places of the System record: the object is put there by its own size. */
const predefinedPositions = { topLeft: 0, bottom: 5, centre: 8 } as const;
type PredefinedPosition = keyof typeof predefinedPositions;

/** A point, whose coordinates may be variables, or one of the predefined positions. */
export type Position = { readonly x: NumberValue; readonly y: NumberValue } | PredefinedPosition;

export const positionParams = (at: Position) =>
  typeof at === "string"
    ? { positionType: 0, predefinedPositionId: predefinedPositions[at], position: { x: 0, y: 0 } }
    : { positionType: 1, position: { x: at.x, y: at.y } };

/** What is left out is as the game's defaults for pictures say. */
interface ShowPictureOptions {
  readonly at: Position;
  /** Stacking place; 0 stands for 700 + the picture's number. */
  readonly zOrder?: number;
  readonly size?: Size;
  readonly easing?: Easing;
  /** Shows it at once instead of fading it in. */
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
  { at, zOrder, size, easing, atOnce = false }: ShowPictureOptions,
): Command<ShowPictureParams> =>
  command("gs.ShowPicture", {
    number,
    numberDomain: gameDomain,
    graphic: picture,
    visual,
    ...positionParams(at),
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

/** Shows a picture, whose name may stand in a text variable. The scene goes on at once. */
export const showPicture = (
  number: NumberValue,
  picture: PictureName | Variable<"text">,
  options: ShowPictureOptions,
): Command =>
  showVisual(number, { type: 0 }, typeof picture === "string" ? graphic(picture) : picture, options);

/** Covers a rectangle with one colour. */
export const showQuad = (number: NumberValue, area: Rect, color: Colour, zOrder: number): Command =>
  showVisual(number, { type: 4, quad: { color } }, null, { at: area, size: area, zOrder });

interface ErasePictureOptions {
  /** Without one, the game's default for pictures. */
  readonly animation?: AppearAnimation;
  readonly wait?: boolean;
}

/** Takes a picture away; its number is free when it has gone. */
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

/** Keeps only the top left part of a picture. */
export const cropPicture = (number: NumberValue, width: NumberValue, height: number): Command =>
  command("gs.CropPicture", { number, numberDomain: gameDomain, x: 0, y: 0, width, height });

/** Stores the name of a picture's image; it is empty when the picture shows nothing. */
export const readPictureImage = (number: NumberValue, targetVariable: Variable<"text">): Command =>
  command("vn.GetObjectData", { objectType: 0, number, numberDomain: gameDomain, field: 0, targetVariable });

/** Gives a picture another image or opacity, without an animation. */
export const setPictureImage = (number: NumberValue, textValue: Variable<"text">): Command =>
  command("vn.SetObjectData", { objectType: 0, number, numberDomain: gameDomain, field: 0, textValue });

export const setPictureOpacity = (number: NumberValue, numberValue: number): Command =>
  command("vn.SetObjectData", { objectType: 0, number, numberDomain: gameDomain, field: 8, numberValue });
