import type { Steps } from "../builders/command";
import { callEvent, jump, label, waitForButton, waitFrames } from "../builders/flow";
import { jumpButton, showImageMap } from "../builders/imageMaps";
import { showPicture } from "../builders/pictures";
import { fadeInScreen, freezeScreen, returnToPreviousScene } from "../builders/scenes";
import { setNumber, setSwitch } from "../builders/values";
import { type Rect, slotPages } from "../geometry";
import type { PictureName } from "../names/pictures";
import { globalSwitch, localNumber, localSwitch } from "../names/variables";

// "Update Pages" lights the tabs by these variables.
export const page = localNumber(1, "Page");
const tabs = Array.from({ length: slotPages.pageCount }, (_, tab) => localSwitch(tab, `Page ${tab + 1}`));

const slots = Array.from({ length: slotPages.slotsPerPage }, (_, index) => index + 1);
const thumbnailNumber = (slot: number): number => slot - 1;
const abovePanel = 2000;

interface SlotPagesOptions {
  readonly pictures: {
    readonly ground: PictureName;
    readonly hover: PictureName;
    readonly selected: PictureName;
  };
  readonly buttons: Readonly<Record<string, Rect>>;
  /** Fills the thumbnail of a slot, counted from 1 on the page that is open. */
  readonly showThumbnail: (picture: number, slot: number) => Steps;
  readonly onSlot: (slot: number, thumbnail: number) => Steps;
  /** A tap on a slot changes what it holds, so the thumbnails are filled again. */
  readonly slotsChange?: boolean;
  readonly onBack: Steps;
  /** Fades in without the mask that scenes change with. */
  readonly plain?: boolean;
}

const showPanel = ({ pictures: looks, buttons }: SlotPagesOptions) =>
  showImageMap(100, {
    pictures: looks,
    buttons: Object.entries(buttons).map(([name, area]) => {
      const tab = /^page(\d)$/.exec(name)?.[1];
      return jumpButton(area, name, tab ? { toggles: tabs[Number(tab) - 1] } : {});
    }),
  });

const refresh = label("Refresh Pictures");

/** Each thumbnail is an image in a picture that must be there first. */
const placeholders = slots.map((slot) =>
  showPicture(thumbnailNumber(slot), "HomeThumb", {
    at: slotPages.thumbnails[thumbnailNumber(slot)]!,
    zOrder: abovePanel,
    atOnce: true,
  }),
);

/**
 * A menu of five pages with eight slots each: save games, or pictures of the gallery. A tap on a tab opens its
 * page. It is built behind the last picture and then fades in.
 */
export function slotPagesMenu(options: SlotPagesOptions): Steps {
  const { showThumbnail, onSlot, slotsChange = false, onBack, plain = false } = options;
  return [
    freezeScreen(),
    setNumber(page, 1),
    showPanel(options),
    placeholders,
    refresh,
    slots.map((slot) => showThumbnail(thumbnailNumber(slot), slot)),
    // The thumbnails and the lit tab are part of the picture that fades in.
    waitFrames(1),
    callEvent("Update Pages"),
    waitFrames(1),
    fadeInScreen({ plain }),
    waitForButton(),
    label("back"),
    onBack,
    returnToPreviousScene(),
    waitForButton(),
    slots.map((slot) => [
      label(`slot${slot}`),
      onSlot(slot, thumbnailNumber(slot)),
      slotsChange ? jump("Refresh Pictures") : waitForButton(),
    ]),
    tabs.map((_, index) => [
      label(`page${index + 1}`),
      setNumber(page, index + 1),
      callEvent("Update Pages"),
      jump("Refresh Pictures"),
    ]),
  ];
}

const inGame = globalSwitch("In Game");
const wasInGame = localSwitch(5, "In Game");

/** A menu of saved games. While it is open the game rests: no right mouse button opens the settings over it. */
export const saveSlotMenu = (options: Omit<SlotPagesOptions, "showThumbnail" | "onBack">): Steps => [
  setSwitch(wasInGame, inGame),
  setSwitch(inGame, false),
  slotPagesMenu({
    ...options,
    showThumbnail: (picture, slot) => [callEvent("Show Save Game Image", picture, slot, page)],
    onBack: [setSwitch(inGame, wasInGame)],
  }),
];
