import type { Condition } from "../behaviours/Component_Handler";
import type { UIDescriptor } from "../framework/descriptors";
import { formula } from "../values/Formula";
import { followList, followThumb } from "./scrolling";

interface VerticalScrollViewParams {
  /** The items, or how many rows there are. */
  dataField: unknown;
  /** Leaves out the items that do not pass. */
  dataFilter?: Condition;
  template: UIDescriptor;
  managementMode?: string;
}

/** A scrolling column with a row for each item. */
export function Template_VerticalScrollView(): UIDescriptor {
  return {
    type: "ui.FreeLayout",
    clipRect: true,
    controls: [
      {
        type: "ui.ScrollBar",
        frame: [0, 0, 15, "100%"],
        alignmentX: "right",
        updateBehavior: "continuous",
        formulas: [formula(followThumb)],
      },
      {
        type: "ui.StackLayout",
        frame: [0, 0, "100%", "100%"],
        orientation: "vertical",
        scrollable: true,
        dataField: ({ dataField }: VerticalScrollViewParams) => dataField,
        dataFilter: ({ dataFilter }: VerticalScrollViewParams) => dataFilter,
        template: ({ template }: VerticalScrollViewParams) => template,
        managementMode: ({ managementMode }: VerticalScrollViewParams) => managementMode,
        formulas: [formula(followList)],
      },
    ],
  };
}
