import type { Formula } from "../../runtime/Formula";
import type { UIDescriptor } from "../framework/descriptors";
import { scrollView } from "./scrolling";

export interface DataScrollViewParams {
  dataSource: unknown[] | Formula;
  /** Control for each entry. If `size` is missing, the list measures one of these controls. */
  template: { descriptor: UIDescriptor; size?: number[] };
  /** Horizontal and vertical space between entries, in pixels. */
  spacing?: number[];
  columns?: number;
}

/** Scrolling list of any length. Controls exist only for the visible entries. */
export function Template_DataScrollView(): UIDescriptor {
  return scrollView({
    type: "ui.DataGrid",
    id: "mygrid",
    template: ({ template }: DataScrollViewParams) => template,
    dataSource: ({ dataSource }: DataScrollViewParams) => dataSource,
    spacing: ({ spacing }: DataScrollViewParams) => spacing,
    columns: ({ columns }: DataScrollViewParams) => columns,
  });
}
