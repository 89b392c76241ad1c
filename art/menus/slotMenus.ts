/*
 * Paints the save menu, the load menu and the gallery from one table, so they share a layout and
 * differ in texts, scenery, person, button areas and empty-slot icon. A job's `paint` calls
 * `paintSlotMenu`, which builds the unchanging ground once and passes it to `paintStates` with a
 * function that draws the controls for a given state. The states and the file names of a job are
 * listed in the same order, idle, touched, on, and must stay so.
 */
import {
  galleryMenu,
  loadMenu,
  type Point,
  type Rect,
  saveMenu,
  screenSize,
  slotPages,
} from "../../game/geometry";
import { text } from "../lib/lettering";
import type { PictureJob } from "../PictureJob";
import { cast } from "../people/cast";
import type { Person } from "../people/Person";
import { backgroundFile, drawMenuBackdrop } from "./backdrop";
import { paintStates } from "./MenuPicture";
import { type ButtonState, buttonColours, drawPillButton, inset, paper, rectangle } from "./paper";

/** A menu of five pages with eight slots each: the save menu, the load menu or the gallery. */
interface SlotMenu {
  /**
   * Start of the picture names: "SaveGame" gives `Pictures/SaveGame_Idle.png`, `_Hover.png` and
   * `_Selected.png`.
   */
  readonly file: string;
  readonly title: string;
  readonly task: string;
  readonly place: string;
  readonly person: Person;
  readonly buttons: typeof saveMenu.buttons | typeof loadMenu.buttons | typeof galleryMenu.buttons;
  /** SVG path data of the icon in an empty slot, around 0,0. */
  readonly emptySign: string;
}

const menus: readonly SlotMenu[] = [
  {
    file: "SaveGame",
    title: "Simpan",
    task: "Pilih tempat untuk ceritamu",
    place: "SchoolOutside2_Morning",
    person: cast.stevenWithBag,
    buttons: saveMenu.buttons,
    emptySign: "M-11 0H11M0 -11V11",
  },
  {
    file: "LoadGame",
    title: "Muat",
    task: "Pilih simpanan yang mau dilanjutkan",
    place: "School_Hallway1_sunset",
    person: cast.aliyah,
    buttons: loadMenu.buttons,
    emptySign: "M-9 0H9",
  },
  {
    file: "CGGallery",
    title: "Galeri",
    task: "Gambar yang sudah kamu temukan",
    place: "Restaurant_Morning3",
    person: cast.arvan,
    buttons: galleryMenu.buttons,
    emptySign: "M-10 -1H10V12H-10ZM-6 -2V-7A6 6 0 0 1 6 -7V-2M0 4V7",
  },
];

/** Draws the "back" button of the slot menus and the settings. */
export function drawBackButton(state: ButtonState): string {
  const arrow = `stroke="${buttonColours[state].text}" stroke-width="4.4" fill="none" stroke-linecap="round" stroke-linejoin="round"`;
  // The arrow is in absolute coordinates, centred on the pill: x 641 to 667 around 608 + 46, y 94
  // = 67 + 27. Moving the pill means moving the path too.
  return `${drawPillButton({ x: 608, y: 67, width: 92, height: 54 }, state)}<path d="M667 94H641M652 83L641 94L652 105" ${arrow}/>`;
}

function drawTab(index: number, state: ButtonState): string {
  // Tabs are 46 high at a pitch of 59, which leaves gaps of 13. Index 0 starts at y 127, index 4
  // at y 363.
  const place = { x: 1198, y: 127 + index * 59, width: 42, height: 46 };
  const { fill, edge, text: ink } = buttonColours[state];
  return (
    rectangle(place, 12, `fill="${fill}" stroke="${edge}" stroke-width="1.6"`) +
    text(String(index + 1), place.x + 21, place.y + 32, 25, ink, { face: "textBold", anchor: 0.5 })
  );
}

function drawSlot({ x, y }: Point, emptySign: string, state: ButtonState): string {
  const window: Rect = { x, y, ...slotPages.thumbnailSize };
  // "on" counts as touched here, so a slot looks the same in both pictures.
  const touched = state !== "idle";
  const frame = `fill="${touched ? paper.sun : "#FFFFFF"}" stroke="${touched ? buttonColours.touched.edge : paper.edge}" stroke-width="1.4"`;
  const sign = `transform="translate(${x + 83} ${y + 47})" fill="none" stroke="${paper.edge}" stroke-width="3.4" stroke-linecap="round" stroke-linejoin="round"`;
  // The negative margin enlarges the frame by 2.2 on every side. The window is painted over it, so
  // only a narrow border stays visible, and the sign must come last to lie on top.
  return [
    rectangle(inset(window, -2.2), 6, frame),
    rectangle(window, 4, 'fill="#F0E1C8"'),
    `<path d="${emptySign}" ${sign}/>`,
  ].join("");
}

async function paintSlotMenu(menu: SlotMenu): Promise<Uint8Array[]> {
  const ground =
    (await drawMenuBackdrop({ ...menu, calm: { x: 706, y: 62, width: 480, height: 66 } })) +
    text(menu.task, 724, 103, 25, paper.text, { face: "textMedium" });
  const drawButtons = (state: ButtonState) =>
    [
      drawBackButton(state === "on" ? "touched" : state),
      // Tabs look selected in the touched picture too, because some menus show the open page with that picture.
      ...Array.from({ length: slotPages.pageCount }, (_, i) => drawTab(i, state === "idle" ? "idle" : "on")),
      ...slotPages.thumbnails.map((corner) => drawSlot(corner, menu.emptySign, state)),
    ].join("");
  // `Selected` is the third file name of the job, so "on" has to be the third state.
  return paintStates({ size: screenSize, buttons: menu.buttons, ground, drawButtons }, [
    "idle",
    "touched",
    "on",
  ]);
}

export const slotMenuJobs: readonly PictureJob[] = menus.map((menu) => ({
  files: ["Idle", "Hover", "Selected"].map((state) => `Pictures/${menu.file}_${state}.png`),
  painter: "art/menus/slotMenus.ts",
  inputs: [backgroundFile(menu.place)],
  paint: () => paintSlotMenu(menu),
}));
