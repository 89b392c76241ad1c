import type { Bitmap } from "../engine/graphics/Bitmap";
import type { AnimationRecord } from "../runtime/records";
import { RecordManager, ResourceManager } from "../services";

/** An animated icon within a text. `width` and `height` are the size of one cell of the animation. */
interface Icon {
  record: AnimationRecord;
  picture: Bitmap;
  width: number;
  height: number;
}

/** Finds the icon for the value of the text code {A:…}: the name, number (starting at 1) or id of an animation. */
export function findIcon(value: string | number): Icon | null {
  const named = RecordManager.animationsArray.find(({ name }) => name === value);
  const key = typeof value === "number" ? Math.max(value - 1, 0) : value;
  const record = named ?? RecordManager.animations[key];
  const picture = record?.graphic?.name
    ? ResourceManager.getBitmap(`Graphics/Pictures/${record.graphic.name}`)
    : null;
  if (!record || !picture) return null;
  const width = Math.round(picture.width / (record.framesX || 1));
  const height = Math.round(picture.height / (record.framesY || 1));
  return { record, picture, width, height };
}
