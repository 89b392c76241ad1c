import type { Component_Visual } from "../../components/Component_Visual";
import type { Bitmap } from "../../engine/graphics/Bitmap";
import { Color, type ColorRecord } from "../../engine/platform/Color";
import { Object_Picture } from "../../objects/Object_Picture";
import { GameManager, Graphics, ResourceManager } from "../../services";
import type { Flag } from "../Command";
import type { Component_CommandObjects } from "../Component_CommandObjects";
import type { Value } from "../Component_CommandValues";
import { type GraphicParam, graphicName } from "./graphicName";
import { type NumberedParams, putNumberedObject, selectReusableObject } from "./numberedObjects";
import { type ArrangementParams, alignZoomedCorner, arrangeObject, type PositionParams } from "./placing";

/** Selects how a new picture is drawn. An existing picture ignores these settings. */
interface VisualParams {
  type?: number;
  /** For a picture that is drawn as a frame: border width and corner size in pixels. */
  frame?: { thickness: number; cornerSize: number };
  threePartImage?: { orientation: number };
  quad?: { color: ColorRecord };
}

export interface PictureParams extends NumberedParams, ArrangementParams {
  visual?: VisualParams;
  position?: PositionParams & { horizontalFlip?: Flag; angle?: number; data?: { zoom?: number } };
  /** `type` 1: the picture has this size. Any other value: the picture has the size of its image. */
  size?: { type: number; width?: Value<number>; height?: Value<number> };
}

const FRAME = 2;
const THREE_PART_IMAGE = 3;
const QUAD = 4;
const SNAPSHOT = 5;

const DEFAULT_Z_INDEX = 700;

/**
 * Creates the picture with the number `given.number` in `scene.pictures`, or changes it if it exists. Returns `null`
 * while the image is loading.
 */
export function createOrChangePicture(
  interpreter: Component_CommandObjects,
  graphic: GraphicParam | undefined,
  given: PictureParams,
): Object_Picture | null {
  const params = { ...given, numberDomain: interpreter.scene.pictureContainer.behavior.domain };
  const name = graphicName(interpreter, graphic);
  const image = ResourceManager.getBitmap(`Graphics/Pictures/${name}`);
  if (image && !image.loaded) return null;
  const picture = selectReusablePicture(interpreter, params) ?? addPicture(interpreter, params);
  const hasOwnBitmap = picture.image === null && picture.bitmap !== null;
  picture.image = hasOwnBitmap ? null : name;
  const { position, size } = params;
  const zoom = position?.data?.zoom || 1;
  picture.animator.end("zoom", "rotate");
  picture.mirror = Boolean(position?.horizontalFlip);
  picture.angle = position?.angle ?? 0;
  picture.zoom.set(zoom, zoom);
  const usualZIndex = DEFAULT_Z_INDEX + interpreter.numberValueOf(params.number);
  arrangeObject(interpreter, picture, params, GameManager.defaults.picture, usualZIndex);
  if (params.origin === 1) alignZoomedCorner(picture, hasOwnBitmap ? picture.bitmap : image);
  if (size?.type === 1) {
    // Apply the new image's own size first, so that no later update overwrites the command's size.
    picture.visual.update();
    picture.dstRect.width = interpreter.numberValueOf(size.width);
    picture.dstRect.height = interpreter.numberValueOf(size.height);
  }
  picture.update();
  return picture;
}

/**
 * Returns the existing picture with the number `params.number`, or null. Disposes an image map or a disappearing
 * picture with this number, since neither can be reused.
 */
function selectReusablePicture(
  interpreter: Component_CommandObjects,
  params: PictureParams,
): Object_Picture | null {
  const object = selectReusableObject(interpreter, "picture", params);
  if (!object || object instanceof Object_Picture) return object;
  object.dispose();
  return null;
}

function addPicture(interpreter: Component_CommandObjects, params: PictureParams): Object_Picture {
  const { type, frame, threePartImage, quad } = params.visual ?? {};
  const picture = putNumberedObject(interpreter, "picture", new Object_Picture(null, null, type), params);
  if (type === FRAME && frame) {
    picture.frameThickness = frame.thickness;
    picture.frameCornerSize = frame.cornerSize;
  }
  if (type === THREE_PART_IMAGE && threePartImage) {
    (picture.visual as Component_Visual & { orientation?: number }).orientation = threePartImage.orientation;
  }
  if (type === QUAD && quad) picture.color = new Color(quad.color);
  if (type === SNAPSHOT) showWholeBitmap(picture, Graphics.snapshot());
  return picture;
}

function showWholeBitmap(picture: Object_Picture, bitmap: Bitmap): void {
  picture.image = null;
  picture.bitmap = bitmap;
  picture.srcRect.set(0, 0, bitmap.width, bitmap.height);
  picture.dstRect.width = bitmap.width;
  picture.dstRect.height = bitmap.height;
}
