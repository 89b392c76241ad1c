import { Color, type ColorRecord } from "../../engine/platform/Color";
import type { GraphicReference, SoundRecord } from "../../runtime/records";
import { Graphics, RecordManager, ResourceManager } from "../../services";
import { type Command, type FieldFlags, isLocked } from "../Command";

interface ChangeSoundsParams {
  sounds: (SoundRecord | null)[];
  fieldFlags?: FieldFlags;
}

/** Changes the sounds that the text code {SP:number} plays. Sounds that are locked in the command stay the same. */
function commandChangeSounds(this: Command<ChangeSoundsParams>): void {
  const { params } = this;
  params.sounds.forEach((sound, index) => {
    if (!isLocked(params, `sounds.${index}`)) RecordManager.system.sounds[index] = sound ?? {};
  });
}

interface ChangeColorsParams {
  colors: ColorRecord[];
  fieldFlags?: FieldFlags;
}

/** Changes the colours that the text code {C:number} selects. Colours that are locked in the command stay the same. */
function commandChangeColors(this: Command<ChangeColorsParams>): void {
  const { params } = this;
  params.colors.forEach((color, index) => {
    if (!isLocked(params, `colors.${index}`)) RecordManager.system.colors[index] = new Color(color);
  });
}

interface ChangeCursorParams {
  /** Picture of the cursor. If missing, the default cursor returns. */
  graphic?: GraphicReference | null;
  /** Hot spot of the cursor, in pixels of the picture. */
  hx?: number;
  hy?: number;
}

function commandChangeScreenCursor(this: Command<ChangeCursorParams>): void {
  const { graphic, hx = 0, hy = 0 } = this.params;
  const bitmap = ResourceManager.getBitmap(`Graphics/Pictures/${graphic?.name ?? ""}`);
  if (bitmap) Graphics.setCursorBitmap(bitmap, hx, hy);
  else Graphics.setCursorBitmap(null);
}

export const systemSettingsCommands = {
  "vn.ChangeSounds": commandChangeSounds,
  "vn.ChangeColors": commandChangeColors,
  "gs.ChangeScreenCursor": commandChangeScreenCursor,
};
