/*
 * Draws built-in screens from fixed data and compares each one with a screenshot. Before each
 * test, the viewport, the font and the game's data are set to the same state. A test then creates
 * its controls above a coloured panel, waits for the resources and settles the layout, because a
 * picture taken earlier could miss images or show controls in the wrong place.
 */
import { beforeEach, it } from "vitest";
import { page } from "vitest/browser";
import {
  createControl,
  openTestInterface,
  settleLayout,
  waitForResources,
} from "../../../tests/testInterface";
import { expectScreenshot } from "../../../tests/testScreenshot";
import { Color } from "../../engine/platform/Color";
import { dataFields } from "../../runtime/dataFields";
import { formula } from "../../runtime/Formula";
import { GameManager, UIManager } from "../../services";
import type { UIDescriptor } from "../framework/descriptors";
import type { Object_Message } from "../framework/Object_Message";

const shinta = { name: "Shinta", textColor: new Color(255, 190, 120) };

/** Fills the game's data with entries for all screens. */
function fillData(): void {
  // `fill` puts this same object into all 99 remaining slots, so a change to one of them would
  // appear in all.
  const emptySlot = { date: "", chapter: "", scene: "", image: null };
  const usedSlot = { ...emptySlot, date: "Tue Dec 22 2026", chapter: "Chapter 1", image: "HomeThumb" };
  const picture = (index: string) => ({ index, thumb: { name: index }, graphic: { name: index } });
  Object.assign(GameManager, {
    saveGameSlots: [usedSlot, ...Array(99).fill(emptySlot)],
    backlog: [
      { character: shinta, message: "Halo, apa kabar?" },
      { character: { name: "" }, message: "", isChoice: true, choice: { text: "Baik" } },
      { character: { name: "Arvan" }, message: "Ayo ke sekolah, sebentar lagi bel.{W:500}" },
    ],
  });
  // `HomeThumb` is the only entry, so the second picture of the gallery, `locked`, has no unlocked
  // state.
  GameManager.globalData.cgGallery = { HomeThumb: { unlocked: true } };
  GameManager.tempFields.digits = 4;
  // The `uid` of the chapter, `one`, is also the key of its pictures in `cgGalleryByChapter`. The
  // two must match.
  Object.assign(dataFields!, {
    scene: {
      currentCharacter: shinta,
      choices: [
        { text: "Ikut", isEnabled: true },
        { text: "Tinggal", isEnabled: false },
      ],
    },
    chapters: [{ uid: "one", items: { name: "Satu" } }],
    cgGalleryByChapter: { one: [picture("HomeThumb"), picture("locked")] },
  });
}

/** Shows a text in the message box immediately, without a caret. */
const writeMessage = formula(({ controls }, _d, _value, { onInitialize }) => {
  const message = controls?.[0] as Object_Message;
  // The text is drawn only in the initialising run of the formula, while the visibility is set
  // again in each run.
  if (onInitialize)
    message.textRenderer.drawFormattedTextImmediately(0, 0, 0, 0, "Halo, apa kabar?\nAyo ke sekolah!", true);
  message.visible = true;
});

beforeEach(async () => {
  await page.viewport(640, 360);
  // Registers a font file under the name of a common system font. A font added to the document
  // takes precedence over an installed one, so the text looks the same on different machines.
  const font = new FontFace("Times New Roman", "url(/resources/Graphics/Fonts/Tinos-Regular.woff)");
  document.fonts.add(await font.load());
  openTestInterface();
  fillData();
});

// The descriptors are wrapped in functions because this table is evaluated when the tests are
// collected, before `beforeEach` has run. `UIManager.layouts` is thus read only inside the test.
it.each<[string, () => UIDescriptor[]]>([
  ["log", () => [{ type: "ui.MessageBacklogBox" }]],
  [
    "message",
    () => [
      { type: "ui.MessageBox", frame: [0, 0, 1280, 720] },
      { type: "ui.GameMessage", frame: [320, 500], params: { id: "message" }, formulas: [writeMessage] },
    ],
  ],
  ["choices", () => [{ type: "ui.MessageBoxNVL" }, { type: "ui.ChoiceBox" }]],
  [
    "number-input",
    () => [{ type: "ui.MessageBox", frame: [0, 0, 1280, 720] }, { type: "ui.InputNumberBox" }],
  ],
  ["message-settings", () => [UIManager.layouts.settingsMessage!]],
  ["save-menu", () => [UIManager.layouts.saveMenuLayout!]],
  ["gallery", () => [UIManager.layouts.cgGalleryLayout!]],
])("the built-in screens look as before: %s", async (name, describeControls) => {
  // Dark and transparent controls are only visible on a lighter colour.
  createControl({ type: "ui.Panel", frame: [0, 0, 1280, 720], color: [110, 150, 190, 255], zIndex: -1 });
  for (const descriptor of describeControls()) createControl(descriptor);
  await waitForResources();
  settleLayout();
  await expectScreenshot(name, 0.0005);
});
