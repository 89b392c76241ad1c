import { formula } from "../../runtime/Formula";
import { RecordManager } from "../../services";
import type { UIDescriptor } from "../framework/descriptors";
import type { ScreenSize } from "./ScreenSize";

type SystemPicture = "titleScreen" | "languageScreen" | "menuBackground";

/** Returns a picture name from the game's database, by default the name of a plain picture. */
export function systemPictureName(picture: SystemPicture): string {
  return RecordManager.system?.[picture]?.name || "bg-generic";
}

export function menuBackground({ width, height }: ScreenSize): UIDescriptor {
  return { type: "ui.Image", frame: [0, 0, width, height], image: () => systemPictureName("menuBackground") };
}

/** Entry for a screen's `preload.graphics` that loads the picture behind the menus. */
export const menuBackgroundPreload = { name: formula(() => systemPictureName("menuBackground")) };
