import type { GameDocument, LocalizableText } from "../../runtime/documents";
import { formula } from "../../runtime/Formula";
import { ObjectManager } from "../../runtime/ObjectManager";
import type { GalleryRecord } from "../../runtime/records";
import type { UIDescriptor } from "../framework/descriptors";
import type { Object_DataGrid } from "../framework/Object_DataGrid";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { UIConstants } from "./Constants";
import { fields } from "./DataSources";
import { galleryBackButton } from "./galleryBackButton";
import { galleryTile, TILE, thumbnailOf } from "./galleryTile";
import { itemOf } from "./itemOf";
import { labelText } from "./labels";
import { menuBackground, menuBackgroundName } from "./menuBackground";
import type { ScreenSize } from "./ScreenSize";

const CHAPTERS_WIDTH = 220;
const CONTENT_TOP = 55;
const GAP = 10;

/** The pictures that the player has unlocked, chapter by chapter. */
export function Layout_CGGallery(screen: ScreenSize): UIDescriptor {
  const { width, height } = screen;
  const galleryWidth = UIConstants.CG_GALLERY_CONTENT_WIDTH;
  const listHeight = height - CONTENT_TOP - GAP;
  return {
    type: "ui.FreeLayout",
    frame: [0, 0, width, height],
    preload: {
      graphics: [
        menuBackgroundName,
        {
          path: formula(() => fields().database.cgGalleryArray),
          image: formula((entry) => thumbnailOf(entry as unknown as GalleryRecord)),
        },
      ],
    },
    controls: [
      { ...menuBackground(screen), id: "background" },
      galleryBackButton(screen),
      window([20, 0, CHAPTERS_WIDTH, height], {
        lcId: "F957AB5C572C3642839AAB12D429F0C1AA3C",
        defaultText: "Chapters",
      }),
      {
        type: "ui.DataScrollView",
        frame: [20, CONTENT_TOP, CHAPTERS_WIDTH, listHeight],
        params: {
          spacing: [GAP, GAP],
          columns: 1,
          dataSource: formula(() => fields().chapters),
          template: { size: [CHAPTERS_WIDTH, 45], descriptor: chapterEntry() },
        },
      },
      window([260, 0, galleryWidth, height], {
        lcId: "A80D12A37EE45448BD2A2695D7C86820AB03",
        defaultText: "Gallery",
      }),
      {
        type: "ui.DataScrollView",
        id: "scrollView",
        frame: [260, CONTENT_TOP, galleryWidth, listHeight],
        params: {
          spacing: [GAP, GAP],
          columns: Math.floor(galleryWidth / TILE.width),
          dataSource: formula(() => picturesOf(fields().chapters[0])),
          template: { size: [TILE.width, TILE.height], descriptor: galleryTile() },
        },
      },
    ],
  };
}

/** It takes the pointer, so that nothing beneath answers. */
function window(frame: number[], title: LocalizableText): UIDescriptor {
  return {
    type: "ui.TitledWindow",
    id: "galleryWindow",
    frame,
    components: [{ type: "Component_HotspotBehavior", id: "hotspot" }],
    params: { title },
  };
}

function picturesOf(chapter: GameDocument | undefined): GalleryRecord[] {
  return fields().cgGalleryByChapter[chapter?.uid ?? ""] ?? [];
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
      labelText((label) => itemOf<GameDocument>(label)?.items.name),
      formula((label, _d, _value, { onInitialize }) => {
        if (onInitialize && label.index === 0) label.ui.selected = true;
      }),
    ],
    action: { name: "executeFormulas", params: [formula(showChapter)] },
  };
}

function showChapter(label: Object_UIElement): void {
  const view = ObjectManager.current?.objectById("scrollView") as Object_UIElement | null;
  const grid = view?.controls?.[1] as Object_DataGrid | undefined;
  if (grid) grid.behavior.dataSource = picturesOf(itemOf<GameDocument>(label));
}
