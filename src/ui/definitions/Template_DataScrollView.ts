import type { Formula } from "../../runtime/Formula";
import type { UIDescriptor } from "../framework/descriptors";
import { scrollView } from "./scrolling";

export interface DataScrollViewParams {
  dataSource: unknown[] | Formula;
  /** Without a size, one row is built and measured. */
  template: { descriptor: UIDescriptor; size?: number[] };
  /** Across and down, in pixels. */
  spacing?: number[];
  columns?: number;
}

/** A scrolling list of any length: only the rows in view exist. */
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
