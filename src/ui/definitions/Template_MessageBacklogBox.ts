/*
 * Builds one control tree: a modal panel and a tiled pattern over the whole screen, a column a
 * quarter as wide above them, and the log itself. The message box menu finds and disposes the tree
 * by its id.
 */
import type { UIDescriptor } from "../framework/descriptors";
import type { ScreenSize } from "./ScreenSize";

/** Log of past messages over the whole screen, with a lighter column for the names. */
export function Template_MessageBacklogBox({ width, height }: ScreenSize): UIDescriptor {
  // With a width of 1280, the name column spans 0 to 320 and the line covers its last 2 units,
  // from 318.
  return {
    type: "ui.FreeLayout",
    id: "backlog",
    frame: [0, 0, width, height],
    order: 80000,
    controls: [
      {
        type: "ui.Panel",
        style: "backlogMessagePanel",
        modal: true,
        frame: [0, 0, width, height],
        zIndex: 80000,
        order: 800,
      },
      {
        type: "ui.Image",
        style: "windowTilePattern",
        frame: [0, 0, width, height],
        opacity: 240,
        zIndex: 80000,
      },
      { type: "ui.Panel", style: "backlogNamePanel", frame: [0, 0, width / 4, height], zIndex: 80001 },
      {
        type: "ui.Panel",
        frame: [width / 4 - 2, 0, 2, height],
        color: [229, 185, 124, 110],
        zIndex: 80001,
      },
      { type: "ui.MessageBacklog" },
    ],
  };
}
