import type { Condition } from "../behaviours/Component_Handler";
import type { UIDescriptor } from "../framework/descriptors";
import { scrollView } from "./scrolling";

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
  return scrollView({
    type: "ui.StackLayout",
    orientation: "vertical",
    scrollable: true,
    dataField: ({ dataField }: VerticalScrollViewParams) => dataField,
    dataFilter: ({ dataFilter }: VerticalScrollViewParams) => dataFilter,
    template: ({ template }: VerticalScrollViewParams) => template,
    managementMode: ({ managementMode }: VerticalScrollViewParams) => managementMode,
  });
}
