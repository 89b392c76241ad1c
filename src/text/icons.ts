import type { Bitmap } from "../engine/graphics/Bitmap";
import type { AnimationRecord } from "../runtime/records";
import { RecordManager, ResourceManager } from "../services";

/** An animation in the middle of a text, with the size of one frame as far as its picture has loaded. */
interface Icon {
  record: AnimationRecord;
  picture: Bitmap;
  width: number;
  height: number;
}

/** The animation that a code names: by name, by number from 1, or by id. */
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
