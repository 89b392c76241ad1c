import { formula } from "../../runtime/Formula";
import { RecordManager } from "../../services";
import type { UIDescriptor } from "../framework/descriptors";
import type { ScreenSize } from "./ScreenSize";

type SystemPicture = "titleScreen" | "languageScreen" | "menuBackground";

/** The picture that the game's database names, or a plain one. */
export function systemPictureName(picture: SystemPicture): string {
  return RecordManager.system?.[picture]?.name || "bg-generic";
}

/** The picture behind every menu. */
export function menuBackground({ width, height }: ScreenSize): UIDescriptor {
  return { type: "ui.Image", frame: [0, 0, width, height], image: () => systemPictureName("menuBackground") };
}

/** Entry of a screen's `preload`: the picture behind it. */
export const menuBackgroundPreload = { name: formula(() => systemPictureName("menuBackground")) };
