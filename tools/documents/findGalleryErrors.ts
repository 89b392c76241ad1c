import type { Command } from "../../game/builders/command";
import type { GameDocument } from "../../game/builders/document";
import type { Graphic } from "../../game/builders/primitives";
import { galleryUids } from "../../game/database/gallery";
import { type Size, screenSize, slotPages } from "../../game/geometry";
import { findFileNameError, listPictureNames, readPictureSize } from "./pictureFiles";

interface GalleryEntry {
  readonly slot: number;
  readonly graphic?: Graphic;
  readonly thumb?: Graphic;
}

const file = "game/database/gallery.ts";
const slots = Array.from({ length: slotPages.pageCount * slotPages.slotsPerPage }, (_, index) => index + 1);

/**
 * Returns errors for unlockable pictures that the gallery could not show. Skips pictures that no command unlocks,
 * because they may be unfinished.
 */
export function findGalleryErrors(
  documents: readonly GameDocument[],
  commands: readonly Command[],
): string[] {
  const unlocked = commands.map(({ params }) => (params as { cgId?: string }).cgId);
  const entries = documents
    .filter(({ items }) => items.category === "cgGallery")
    .map(({ uid, items }) => ({ uid, ...(items.data as GalleryEntry) }));
  return Object.entries(galleryUids).flatMap(([name, uid]) => {
    if (!unlocked.includes(uid)) return [];
    const entry = entries.find((candidate) => candidate.uid === uid);
    if (!entry)
      return [
        `${file}: "${name}" has a uid, but no block with the names of its files; copy the block of another picture`,
      ];
    if (!entry.graphic?.name || !entry.thumb?.name)
      return [`${file}: "${name}" needs the names of two files: graphic: graphic("…"), thumb: graphic("…")`];
    return [
      ...findSlotErrors(name, entry, entries),
      ...findFileErrors(entry.graphic, screenSize),
      ...findFileErrors(entry.thumb, slotPages.thumbnailSize),
    ];
  });
}

/**
 * Returns an error if the slot does not exist, or if an earlier entry uses it. The gallery shows only the first entry
 * of a slot.
 */
function findSlotErrors(name: string, entry: GalleryEntry, entries: readonly GalleryEntry[]): string[] {
  const isTaken = entries.find(({ slot }) => slot === entry.slot) !== entry;
  if (!isTaken && slots.includes(entry.slot)) return [];
  const free = slots.find((slot) => !entries.some((other) => other.slot === slot));
  const advice = free ? `slot ${free} is free` : "all slots are used";
  return [`${file}: "${name}" needs its own slot from 1 to ${slots.length}; ${advice}`];
}

function findFileErrors({ name }: Graphic, needed: Size): string[] {
  const pictureFile = `public/resources/Graphics/Pictures/${name}.png`;
  if (!listPictureNames("Pictures").has(name))
    return [
      findFileNameError("Pictures", name) ??
        `${file}: the picture "${name}" is missing; correct its name, or save it as ${pictureFile}`,
    ];
  // A file that is not a PNG picture has no size; `findPictureErrors` reports it.
  const { width, height } = readPictureSize("Pictures", name) ?? needed;
  if (width === needed.width && height === needed.height) return [];
  return [
    `${pictureFile} has ${width} × ${height} pixels; the gallery needs ${needed.width} × ${needed.height}`,
  ];
}
