import type { Steps } from "../builders/command";
import { callEvent, jump, label, waitForButton, waitFrames } from "../builders/flow";
import { jumpButton, showImageMap } from "../builders/imageMaps";
import { showPicture } from "../builders/pictures";
import { fadeInScreen, freezeScreen, returnToPreviousScene } from "../builders/scenes";
import { setNumber, setSwitch } from "../builders/values";
import { type Rect, slotPages } from "../geometry";
import type { PictureName } from "../names/pictures";
import { globalSwitch, localNumber, localSwitch } from "../names/variables";

// The common event "Update Pages" relies on the indexes of these variables.
export const page = localNumber(1, "Page");
const tabs = Array.from({ length: slotPages.pageCount }, (_, tab) => localSwitch(tab, `Page ${tab + 1}`));

const slots = Array.from({ length: slotPages.slotsPerPage }, (_, index) => index + 1);
const thumbnailNumber = (slot: number): number => slot - 1;
const abovePanel = 2000;
/** Number of frames until changes are drawn. The command rounds it to 1. */
const untilDrawn = 1.2;

interface SlotPagesOptions {
  readonly pictures: {
    readonly ground: PictureName;
    readonly hover: PictureName;
    readonly selected: PictureName;
  };
  readonly buttons: Readonly<Record<string, Rect>>;
  /** Loads the thumbnail of a slot into a picture. `slot` counts from 1 on the open page. */
  readonly showThumbnail: (picture: number, slot: number) => Steps;
  readonly onSlot: (slot: number, thumbnail: number) => Steps;
  /** Whether a tap on a slot changes its content, so that the thumbnails must be updated. */
  readonly slotsChange?: boolean;
  readonly onBack: Steps;
  /** Whether the menu fades in without a transition mask. */
  readonly plain?: boolean;
}

const showPanel = ({ pictures, buttons }: SlotPagesOptions) =>
  showImageMap(100, {
    pictures,
    buttons: Object.entries(buttons).map(([name, area]) => {
      const tab = /^page(\d)$/.exec(name)?.[1];
      return jumpButton(area, name, tab ? { toggles: tabs[Number(tab) - 1] } : {});
    }),
  });

const refresh = label("Refresh Pictures");

/** Creates the pictures for the thumbnails. They show a placeholder until `showThumbnail` runs. */
const placeholders = slots.map((slot) =>
  showPicture(thumbnailNumber(slot), "HomeThumb", {
    at: slotPages.thumbnails[thumbnailNumber(slot)]!,
    zOrder: abovePanel,
    atOnce: true,
  }),
);

/**
 * Returns the steps of a menu of saved games or gallery pictures, which has five pages with eight slots each. The
 * screen stays frozen until the menu is complete, then fades to the menu.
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
    // Wait until the thumbnails and the highlighted tab are drawn, so that they fade in with the rest.
    waitFrames(untilDrawn),
    callEvent("Update Pages"),
    waitFrames(untilDrawn),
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

/**
 * Returns the steps of a menu of saved games. The switch "In Game" is off while the menu is open, so that a right click
 * does not open the settings.
 */
export const saveSlotMenu = (options: Omit<SlotPagesOptions, "showThumbnail" | "onBack">): Steps => [
  setSwitch(wasInGame, inGame),
  setSwitch(inGame, false),
  slotPagesMenu({
    ...options,
    showThumbnail: (picture, slot) => [callEvent("Show Save Game Image", picture, slot, page)],
    onBack: [setSwitch(inGame, wasInGame)],
  }),
];
