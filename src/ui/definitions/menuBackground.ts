import { formula } from "../../runtime/Formula";
import { RecordManager } from "../../services";
import type { UIDescriptor } from "../framework/descriptors";
import type { ScreenSize } from "./ScreenSize";

type SystemPicture = "titleScreen" | "languageScreen" | "menuBackground";

/** Returns the name of a picture that the game's database sets, or of a plain picture if it sets none. */
export function systemPictureName(picture: SystemPicture): string {
  return RecordManager.system?.[picture]?.name || "bg-generic";
}

export function menuBackground({ width, height }: ScreenSize): UIDescriptor {
  return { type: "ui.Image", frame: [0, 0, width, height], image: () => systemPictureName("menuBackground") };
}

/** Entry for a screen's `preload.graphics` that loads the picture behind the menus. */
export const menuBackgroundPreload = { name: formula(() => systemPictureName("menuBackground")) };
