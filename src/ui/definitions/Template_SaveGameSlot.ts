/*
 * Shows one entry of `saveGameSlots`, chosen by the index of the list row around the slot. The
 * picture and the text each look the entry up in their own formula, so they show the current data
 * after a game is saved. A tap on the panel behind them runs the caller's actions.
 */
import type { Object_Base } from "../../objects/Object_Base";
import type { LocalizableText } from "../../runtime/documents";
import { formula } from "../../runtime/Formula";
import type { SaveGameSlot } from "../../runtime/saveGames";
import { lcs } from "../../runtime/texts";
import type { ActionRecord } from "../behaviours/Component_ActionHandler";
import type { UIDescriptor } from "../framework/descriptors";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { getDataFields } from "./DataSources";
import { textFormula } from "./labels";
import { rowOf } from "./rowOf";
import type { ScreenSize } from "./ScreenSize";

const EMPTY_SLOT: LocalizableText = { lcId: "8E38A9D614390348151B45B694031841EED2", defaultText: "New File" };

/** Slot for a saved game: its picture, number, chapter and date. */
export function Template_SaveGameSlot({ width, height }: ScreenSize): UIDescriptor {
  // An eighth of the screen, for example 160 by 90 at 1280 by 720. On lower screens the panel
  // below still keeps a height of 90, which the text area also has.
  const thumbnail = [0, 0, width / 8, height / 8];
  return {
    type: "ui.FreeLayout",
    sizeToFit: true,
    controls: [
      {
        type: "ui.Panel",
        frame: [0, 0, 350, Math.max(height / 8, 90)],
        zIndex: 0,
        actions: ({ actions }: { actions: ActionRecord[] }) => actions,
      },
      { type: "ui.Panel", frame: thumbnail, alignmentY: "center", color: [0, 0, 0, 100], zIndex: 0 },
      {
        type: "ui.Image",
        frame: thumbnail,
        alignmentY: "center",
        fixedSize: true,
        updateBehavior: "continuous",
        zIndex: 1,
        formulas: [
          formula((picture) => {
            // The picture is a direct child of the slot, so its parent is enough to find the row.
            const { image } = slotAt(slotIndexOf(picture.parent));
            // Hides the picture for an empty slot, whose entry has no image.
            picture.visible = Boolean(image);
            picture.image = image ?? null;
          }),
        ],
      },
      {
        type: "ui.FreeLayout",
        frame: [width / 8, 0, 150, 90],
        controls: [
          {
            type: "ui.Text",
            style: "smallUIText",
            text: "",
            frame: [10, 10],
            sizeToFit: true,
            zIndex: 10,
            formulas: [
              textFormula((label) => {
                // The label lies one layout deeper than the picture, hence the second `parent`.
                // Moving either control to another level breaks its lookup.
                const index = slotIndexOf(label.parent?.parent);
                // Indexes start at 0 but the numbers shown start at 1, so index 0 gives "1.".
                return `${index + 1}.\n${slotDescription(slotAt(index))}`;
              }),
            ],
          },
        ],
      },
    ],
  };
}

/** Returns the index of the list row that contains the slot. Outside a list, this is the slot's own index. */
function slotIndexOf(slot: Object_Base | null | undefined): number {
  const control = slot as Object_UIElement;
  // `??` keeps a row index of 0, which `||` would skip.
  return rowOf(control)?.index ?? control.index ?? 0;
}

/**
 * An index without a saved game gives an empty object, so callers can read its fields without a
 * check.
 */
function slotAt(index: number): Partial<SaveGameSlot> {
  return getDataFields().saveGameSlots[index] ?? {};
}

/**
 * The date decides whether a slot counts as used.
 */
function slotDescription(slot: Partial<SaveGameSlot>): string {
  return slot.date ? `${slot.chapter}\n${slot.date}` : lcs(EMPTY_SLOT);
}
