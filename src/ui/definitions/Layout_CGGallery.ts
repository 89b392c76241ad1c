/*
 * Builds the gallery screen from two titled lists side by side: chapters on the left, thumbnails
 * on the right. The right list starts with the pictures of the first chapter, and a tap on a
 * chapter label swaps the grid's data source for that chapter's pictures. Both sides read the same
 * data fields, where chapters without pictures are already filtered out. Thumbnails of the whole
 * gallery are preloaded, not just those of the chapter on show.
 */
import type { GameDocument, LocalizableText } from "../../runtime/documents";
import { formula } from "../../runtime/Formula";
import type { GalleryRecord } from "../../runtime/records";
import { SceneManager } from "../../services";
import type { UIDescriptor } from "../framework/descriptors";
import type { Object_DataGrid } from "../framework/Object_DataGrid";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { UIConstants } from "./Constants";
import { getDataFields } from "./DataSources";
import { galleryBackButton } from "./galleryBackButton";
import { galleryTile, TILE, thumbnailName } from "./galleryTile";
import { textFormula } from "./labels";
import { menuBackground, menuBackgroundPreload } from "./menuBackground";
import { itemOf } from "./rowOf";
import type { ScreenSize } from "./ScreenSize";
import type { DataScrollViewParams } from "./Template_DataScrollView";

/**
 * With its left edge at 20, the chapter list ends at 240, which leaves a gap of 20 before the
 * gallery at 260.
 */
const CHAPTERS_WIDTH = 220;
const CONTENT_TOP = 55;

/** Gallery: a list of chapters, and thumbnails of the selected chapter's pictures. */
export function Layout_CGGallery(screen: ScreenSize): UIDescriptor {
  const { width, height } = screen;
  // The width is a whole number of columns plus a margin: a screen 1280 wide gives floor(820 /
  // 175) * 175 + 20 = 720.
  const galleryWidth = UIConstants.CG_GALLERY_CONTENT_WIDTH;
  return {
    type: "ui.FreeLayout",
    frame: [0, 0, width, height],
    preload: {
      graphics: [
        menuBackgroundPreload,
        {
          path: formula(() => getDataFields().database.cgGalleryArray),
          image: formula((entry) => thumbnailName(entry as unknown as GalleryRecord)),
        },
      ],
    },
    controls: [
      { ...menuBackground(screen), id: "background" },
      galleryBackButton(screen),
      ...titledList({
        x: 20,
        width: CHAPTERS_WIDTH,
        height,
        title: { lcId: "F957AB5C572C3642839AAB12D429F0C1AA3C", defaultText: "Chapters" },
        dataSource: formula(() => getDataFields().chapters),
        template: { size: [CHAPTERS_WIDTH, 45], descriptor: chapterEntry() },
      }),
      ...titledList({
        id: "scrollView",
        x: 260,
        width: galleryWidth,
        height,
        title: { lcId: "A80D12A37EE45448BD2A2695D7C86820AB03", defaultText: "Gallery" },
        columns: Math.floor(galleryWidth / TILE.width),
        dataSource: formula(() => picturesOfChapter(getDataFields().chapters[0])),
        template: { size: [TILE.width, TILE.height], descriptor: galleryTile() },
      }),
    ],
  };
}

interface TitledListOptions extends ScreenSize, DataScrollViewParams {
  /** Id of the list control, not of the window. */
  id?: string;
  x: number;
  title: LocalizableText;
}

/** Returns a window and a scrolling list over it. The window's hotspot blocks taps on the controls beneath. */
function titledList({ id, x, width, height, title, ...list }: TitledListOptions): UIDescriptor[] {
  // Both parts share the left edge and the width. The list starts below the title and ends at the
  // window's bottom, so a height of 720 gives it 665.
  return [
    {
      type: "ui.TitledWindow",
      id: "galleryWindow",
      frame: [x, 0, width, height],
      components: [{ type: "Component_HotspotBehavior", id: "hotspot" }],
      params: { title },
    },
    {
      type: "ui.DataScrollView",
      id,
      frame: [x, CONTENT_TOP, width, height - CONTENT_TOP],
      params: { spacing: [10, 10], ...list },
    },
  ];
}

/**
 * Gives an empty list when there are no chapters, as `chapters[0]` is then undefined, and for a
 * chapter without an entry.
 */
function picturesOfChapter(chapter: GameDocument | undefined): GalleryRecord[] {
  return (chapter && getDataFields().cgGalleryByChapter[chapter.uid]) ?? [];
}

function chapterEntry(): UIDescriptor {
  return {
    type: "ui.Text",
    style: "selectableText",
    text: "",
    frame: [0, 0],
    selectable: true,
    group: "chapters",
    formulas: [
      textFormula((label) => itemOf<GameDocument>(label)?.items.name),
      formula((label, _d, _value, { onInitialize }) => {
        // Marks the first chapter to match the pictures shown at the start. Without the
        // `onInitialize` check, a later run of the formula would select it again after the player
        // chose another.
        if (onInitialize && label.index === 0) label.ui.selected = true;
      }),
    ],
    action: { name: "executeFormulas", params: [formula(showPicturesOfChapter)] },
  };
}

/**
 * Relies on the grid being the second child of the scroll view. If either is absent, the tap
 * leaves the pictures as they are.
 */
function showPicturesOfChapter(label: Object_UIElement): void {
  const view = SceneManager.objectById("scrollView") as Object_UIElement | null;
  const grid = view?.controls?.[1] as Object_DataGrid | undefined;
  if (grid) grid.behavior.dataSource = picturesOfChapter(itemOf<GameDocument>(label));
}
