/*
 * Builds a gallery thumbnail and decides from the global data whether its picture is unlocked.
 * That one check drives both the image on the tile and the tap actions. A tap on an unlocked tile
 * stores the picture's name in `GameManager.tempFields.selectedImage` and then switches to the
 * full-size layout, in that order.
 */
import type { Bitmap } from "../../engine/graphics/Bitmap";
import { Rect } from "../../engine/platform/Rect";
import { formula } from "../../runtime/Formula";
import type { GalleryRecord } from "../../runtime/records";
import { GameManager, ResourceManager } from "../../services";
import type { Condition } from "../behaviours/Component_Handler";
import type { UIDescriptor } from "../framework/descriptors";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { FULL_SIZE } from "./Constants";
import { getDataFields } from "./DataSources";
import { itemOf } from "./rowOf";

export const TILE = { width: 165, height: 124 };
const LOCKED = "locked";

/** Returns a thumbnail that opens its picture. A locked picture shows a lock instead. */
export function galleryTile(): UIDescriptor {
  // Shared by both actions, so a tap on a locked tile neither replaces the selected picture nor
  // leaves the gallery.
  const conditions: Condition[] = [
    { field: formula((frame) => isUnlocked(itemOf<GalleryRecord>(frame))), equalTo: true },
  ];
  return {
    type: "ui.FreeLayout",
    style: "cgGalleryImage",
    group: "gallery",
    frame: [0, 0],
    sizeToFit: true,
    controls: [
      {
        type: "ui.Frame",
        style: "cgGalleryImageFrame",
        frame: FULL_SIZE,
        padding: [-16, -16, -16, -16],
        zIndex: 10,
        actions: [
          { name: "executeFormulas", params: [formula(storeTappedPicture)], conditions },
          { name: "switchLayout", params: { name: "cgGalleryImageLayout", savePrevious: true }, conditions },
        ],
      },
      {
        type: "ui.Image",
        fixedSize: true,
        frame: [0, 0, TILE.width, TILE.height],
        formulas: [
          formula((picture) => {
            picture.image = thumbnailName(itemOf<GalleryRecord>(picture));
            const bitmap = ResourceManager.getBitmap(`Graphics/Pictures/${picture.image}`);
            // The crop needs the bitmap's real size, so `srcRect` stays as it is until a run finds
            // the bitmap loaded.
            if (bitmap?.loaded) picture.srcRect = centeredCrop(bitmap);
          }),
        ],
      },
    ],
  };
}

/** Returns the name of the entry's thumbnail, or of a picture of a lock if the entry is locked. */
export function thumbnailName(entry: GalleryRecord | undefined): string {
  // An unlocked entry without a thumbnail name gets the lock picture too.
  return (isUnlocked(entry) && entry?.thumb.name) || LOCKED;
}

/**
 * A missing entry, or one with no record in `cgGallery`, counts as locked.
 */
function isUnlocked(entry: GalleryRecord | undefined): boolean {
  return entry !== undefined && getDataFields().globalData.cgGallery[entry.index]?.unlocked === true;
}

function storeTappedPicture(frame: Object_UIElement): void {
  GameManager.tempFields.selectedImage = itemOf<GalleryRecord>(frame)?.graphic.name ?? undefined;
}

/** Returns the largest centred part of a picture that has the aspect ratio of a tile. */
function centeredCrop({ width, height }: Bitmap): Rect {
  // The smaller ratio keeps the crop inside the picture. For 320 by 180 the ratios are about 1.94
  // and 1.45, so 1.45 wins: the crop is about 239.5 wide and 180 high, and starts about 40.2 from
  // the left.
  const scale = Math.min(width / TILE.width, height / TILE.height);
  const [shownWidth, shownHeight] = [TILE.width * scale, TILE.height * scale];
  return new Rect((width - shownWidth) / 2, (height - shownHeight) / 2, shownWidth, shownHeight);
}
