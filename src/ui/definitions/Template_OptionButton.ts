import type { LocalizableText } from "../../runtime/documents";
import { type Formula, formula } from "../../runtime/Formula";
import type { ActionRecord } from "../behaviours/Component_ActionHandler";
import { selectOrToggle } from "../behaviours/selection";
import type { UIDescriptor } from "../framework/descriptors";
import type { Object_UIElement } from "../framework/Object_UIElement";
import { formulaWithParam } from "./formulaWithParam";

interface OptionButtonParams {
  label: LocalizableText;
  /** Name of a group of buttons, only one of which is on. Without a group, a tap toggles the button. */
  group?: string;
  action?: ActionRecord;
  /** Returns the initial state. */
  read: Formula;
  /** Stores the state. Runs at every update of the button. */
  write: Formula;
}

/** Minimum width, which aligns the buttons of several rows. */
const COLUMN_WIDTH = 240;

/** Large diamond that is on or off, with a label. A tap on either selects or toggles the button and runs the action. */
export function Template_OptionButton(): UIDescriptor {
  const action = ({ action }: OptionButtonParams) => action;
  return {
    type: "ui.StackLayout",
    frame: [0, 0, COLUMN_WIDTH],
    sizeToFit: true,
    controls: [
      {
        type: "ui.Image",
        style: "optionButton",
        selectable: true,
        group: ({ group }: OptionButtonParams) => group,
        action,
        margin: [0, 0, 10, 0],
        formulas: [
          formulaWithParam(
            ({ read }: OptionButtonParams) => read,
            (diamond, read, { onInitialize }) => {
              if (onInitialize) diamond.ui.selected = Boolean(read.exec(diamond));
            },
          ),
          formulaWithParam(
            ({ write }: OptionButtonParams) => write,
            (diamond, write) => write.exec(diamond, diamond.ui.selected),
          ),
        ],
      },
      {
        type: "ui.Text",
        id: "mybtn",
        style: "smallUIText",
        text: ({ label }: OptionButtonParams) => label,
        color: [255, 255, 255, 255],
        formatting: true,
        frame: [0, 0],
        sizeToFit: true,
        alignmentY: "center",
        actions: [{ name: "executeFormulas", params: [formula(selectOrToggleDiamond)] }, action],
      },
    ],
  };
}

function selectOrToggleDiamond(label: Object_UIElement): void {
  const [diamond] = (label.parent as Object_UIElement).controls as [Object_UIElement];
  selectOrToggle(diamond.ui);
  diamond.needsUpdate = true;
}
