import type { UIDescriptor } from "../framework/descriptors";
import { type Formula, formula } from "../values/Formula";
import { followList, followThumb } from "./scrolling";

interface DataScrollViewParams {
  dataSource: unknown[] | Formula;
  /** Without a size, one row is built and measured. */
  template: { descriptor: UIDescriptor; size?: number[] };
  /** Across and down, in pixels. */
  spacing?: number[];
  columns?: number;
}

/** A scrolling list of any length: only the rows in view exist. */
export function Template_DataScrollView(): UIDescriptor {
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
        type: "ui.DataGrid",
        id: "mygrid",
        frame: [0, 0, "100%", "100%"],
        template: ({ template }: DataScrollViewParams) => template,
        dataSource: ({ dataSource }: DataScrollViewParams) => dataSource,
        spacing: ({ spacing }: DataScrollViewParams) => spacing,
        columns: ({ columns }: DataScrollViewParams) => columns,
        formulas: [formula(followList)],
      },
    ],
  };
}
