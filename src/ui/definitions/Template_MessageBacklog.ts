/*
 * Turns the message log into a scrolling list in which one row template serves both messages and
 * choices. A row starts with empty texts, and formulas fill it from the log entry that `itemOf`
 * finds for the control. The entry's `isChoice` decides which part is visible, the message text or
 * the window with the chosen option.
 */
import { type Formula, formula } from "../../runtime/Formula";
import type { BacklogEntry } from "../../runtime/SceneData";
import type { UIDescriptor } from "../framework/descriptors";
import type { Object_DataGrid } from "../framework/Object_DataGrid";
import type { Object_Text } from "../framework/Object_Text";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { getDataFields } from "./DataSources";
import { fitTextFormula, speakerNameFormula } from "./labels";
import { itemOf } from "./rowOf";
import type { ScreenSize } from "./ScreenSize";

/**
 * Used for the row's frame and for the size given to the list, which have to agree. With a given
 * size the list need not measure a row.
 */
const ROW_HEIGHT = 200;

/** List of past messages and choices, oldest first. The list opens scrolled to its end. */
export function Template_MessageBacklog({ width, height }: ScreenSize): UIDescriptor {
  // The scroll formula expects the grid as the second control of the scroll view and does nothing
  // if it is not there. The filter drops entries without a text but keeps choices, whose text is
  // in `choice` and not in `message`.
  return {
    type: "ui.DataScrollView",
    id: "list",
    frame: [0, 0, width, height],
    zIndex: 81000,
    order: 80001,
    formulas: [
      formula(({ controls }) => (controls?.[1] as Object_DataGrid | undefined)?.behavior.scrollToEnd()),
    ],
    params: {
      dataSource: formula(() =>
        getDataFields().backlog.filter(({ isChoice, message }) => isChoice || message),
      ),
      template: { descriptor: entryRow(width), size: [width, ROW_HEIGHT] },
    },
  };
}

function entryRow(width: number): UIDescriptor {
  return {
    type: "ui.FreeLayout",
    frame: [0, 0, width, ROW_HEIGHT],
    margin: [0, 0, 0, 20],
    controls: [speakerLabel(width), messageText(width), chosenOption()],
  };
}

function speakerLabel(width: number): UIDescriptor {
  // The name fills the left quarter of the row and is aligned right, so it ends 20 pixels before
  // the quarter's edge, next to the message.
  return {
    type: "ui.FreeLayout",
    frame: [0, 20, width / 4, 30],
    controls: [
      {
        type: "ui.Text",
        style: "backlogNameText",
        text: "",
        frame: [0, 0],
        margin: [0, 0, 20, 0],
        sizeToFit: true,
        alignmentX: "right",
        zIndex: 82000,
        formulas: [speakerNameFormula((label) => itemOf<BacklogEntry>(label)?.character)],
      },
    ],
  };
}

function messageText(width: number): UIDescriptor {
  // Starts 20 pixels after the name's quarter. At a width of 1280, the text begins at 340 and is
  // 896 wide, so it ends at 1236. Only the height adapts to the text.
  return {
    type: "ui.Text",
    style: "messageText",
    text: "",
    frame: [width / 4 + 20, 20, width * 0.7, 0],
    sizeToFit: { horizontal: false, vertical: true },
    formatting: true,
    wordWrap: true,
    zIndex: 82000,
    order: 80001,
    formulas: [
      entryFormula((label, { isChoice, message: text }) => {
        // Set for both kinds of entry, so the result does not depend on an earlier state of the
        // control.
        label.visible = !isChoice;
        if (!isChoice) (label as Object_Text).text = text;
      }),
    ],
  };
}

/** Window with the option that the player chose. It is created only for log entries that are choices. */
function chosenOption(): UIDescriptor {
  return {
    type: "ui.FreeLayout",
    managementMode: "just_in_time",
    alignmentX: "center",
    sizeToFit: true,
    formulas: [
      entryFormula((box, { isChoice }) => {
        // `Boolean` turns a missing `isChoice` into false.
        box.visible = Boolean(isChoice);
      }),
    ],
    controls: [
      {
        type: "ui.Window",
        frame: [0, 0, 750, 50],
        margin: [0, 0, 0, 30],
        zIndex: 4999,
        formulas: [
          formula((window) => {
            // Exchanges the picture of the window's first inner control, once that control exists.
            if (window.controls?.[0]) window.controls[0].image = "selection";
          }),
        ],
      },
      {
        type: "ui.Text",
        style: "regularUIText",
        text: "",
        frame: [0, 12],
        sizeToFit: true,
        alignmentX: "center",
        alignmentY: "center",
        margin: [0, 0, 0, 30],
        zIndex: 5100,
        formulas: [
          entryFormula((label, { choice: taken, isChoice }) => {
            // An entry without a recorded choice shows an empty text. This formula stands before
            // `fitTextFormula`, so that the size is fitted to the new text.
            if (isChoice) (label as Object_Text).text = taken?.text ?? "";
          }),
          fitTextFormula(),
        ],
      },
    ],
  };
}

/** Returns a formula that runs `show` for a control and its entry in the message log. */
function entryFormula(show: (control: Object_Text | Object_UIElement, entry: BacklogEntry) => void): Formula {
  return formula((control) => {
    // Without an entry, `show` is not called and the control stays as it is. The callbacks can
    // therefore rely on having an entry.
    const entry = itemOf<BacklogEntry>(control);
    if (entry) show(control, entry);
  });
}
