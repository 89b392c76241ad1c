import { dataRecord, type GameDocument } from "../builders/document";
import { graphic } from "../builders/primitives";
import { chapterUids } from "../names/scenes";

const category = "cgGallery";

export const galleryUids = {
  Metis: "D57FE083K6CB3A442ASA89FE801CDE46C44A",
  Home: "2080774D799FB941B80802C8FDAC256C020C",
} as const;

/** Pictures that the player may unlock. `slot` counts over all pages from 1, eight to a page. */
export const galleryDocuments: readonly GameDocument[] = [
  // Reserved: its pictures are still to come, and nothing unlocks it.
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
