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

const list = "game/database/gallery.ts";
const slots = Array.from({ length: slotPages.pageCount * slotPages.slotsPerPage }, (_, index) => index + 1);

/** Pictures that the player may win but the gallery could not show. Those that nothing unlocks may still be to come. */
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
    if (!entry) return [`${list}: "${name}" has a uid, but no entry below`];
    if (!entry.graphic?.name || !entry.thumb?.name)
      return [`${list}: "${name}" has to name two pictures: graphic: graphic("…"), thumb: graphic("…")`];
    return [
      ...findSlotErrors(name, entry, entries),
      ...findFileErrors(entry.graphic, screenSize),
      ...findFileErrors(entry.thumb, slotPages.thumbnailSize),
    ];
  });
}

/** Of two entries in one slot the gallery shows the first. */
function findSlotErrors(name: string, entry: GalleryEntry, entries: readonly GalleryEntry[]): string[] {
  const isTaken = entries.find(({ slot }) => slot === entry.slot) !== entry;
  if (!isTaken && slots.includes(entry.slot)) return [];
  const free = slots.find((slot) => !entries.some((other) => other.slot === slot));
  const advice = free ? `the next free one is ${free}` : "all are taken";
  return [`${list}: "${name}" needs a slot of its own, from 1 to ${slots.length}; ${advice}`];
}

function findFileErrors({ name }: Graphic, needed: Size): string[] {
  const file = `public/resources/Graphics/Pictures/${name}.png`;
  if (!listPictureNames("Pictures").has(name))
    return [findFileNameError("Pictures", name) ?? `${list}: the picture "${name}" is missing: ${file}`];
  // What is no picture is told with all others.
  const { width, height } = readPictureSize("Pictures", name) ?? needed;
  if (width === needed.width && height === needed.height) return [];
  return [`${file} is ${width} × ${height} pixels; the gallery needs ${needed.width} × ${needed.height}`];
}
