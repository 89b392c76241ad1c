import type { Condition } from "../behaviours/Component_Handler";
import type { UIDescriptor } from "../framework/descriptors";
import { scrollView } from "./scrolling";

interface VerticalScrollViewParams {
  /** List of items, or the number of rows. */
  dataField: unknown;
  /** Only items that meet this condition get a row. */
  dataFilter?: Condition;
  template: UIDescriptor;
  managementMode?: string;
}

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
