import { dataRecord, type GameDocument } from "../builders/document";
import { graphic } from "../builders/primitives";
import { chapterUids } from "../names/scenes";

const category = "cgGallery";

export const galleryUids = {
  Metis: "D57FE083K6CB3A442ASA89FE801CDE46C44A",
  Home: "2080774D799FB941B80802C8FDAC256C020C",
} as const;

/** Pictures that the player can unlock. `slot` counts from 1 over all pages; a page has eight slots. */
export const galleryDocuments: readonly GameDocument[] = [
  // Reserved for later: the pictures of this entry do not exist yet, and nothing unlocks the entry.
  dataRecord({
    uid: galleryUids.Metis,
    category,
    name: "Metis",
    order: 0,
    data: {
      slot: 1,
      graphic: graphic("Metis_CG"),
      thumb: graphic("Metis_CG_Thumb"),
      relationData: { chapter: { uid: chapterUids["Chapter 1"], name: "Chapter 1" } },
    },
  }),
  dataRecord({
    uid: galleryUids.Home,
    category,
    name: "Home",
    order: 1,
    data: { slot: 10, graphic: graphic("Home"), thumb: graphic("HomeThumb") },
  }),
];
