/*
 * Stacks two background patterns, a shadow and a frame, all at full size, with z-indexes from 11
 * to 14. The shadow is the focusable layer and carries the additional selectable style, while the
 * frame on top receives the actions.
 */
import type { ActionRecord } from "../behaviours/Component_ActionHandler";
import type { UIDescriptor } from "../framework/descriptors";
import { FULL_SIZE } from "./Constants";

/**
 * Both fields are optional and are handed on separately, so a caller can give a single action, a
 * list or neither.
 */
interface SelectableWindowParams {
  action?: ActionRecord;
  actions?: ActionRecord[];
}

/** Window that is highlighted under the pointer and runs actions when tapped. */
export function Template_SelectableWindow(): UIDescriptor {
  return {
    type: "ui.FreeLayout",
    controls: [
      {
        type: "ui.Image",
        style: "windowTilePattern",
        frame: FULL_SIZE,
        inheritProperties: true,
        zIndex: 11,
        order: 1,
      },
      {
        type: "ui.Image",
        style: "windowStretchPattern",
        frame: FULL_SIZE,
        inheritProperties: true,
        zIndex: 12,
        order: 2,
      },
      {
        type: "ui.Frame",
        styles: ["windowShadow", "selectableWindowShadow"],
        frame: FULL_SIZE,
        focusable: true,
        inheritProperties: true,
        zIndex: 13,
        order: 0,
      },
      {
        type: "ui.Frame",
        style: "windowFrame",
        frame: FULL_SIZE,
        action: ({ action }: SelectableWindowParams) => action,
        actions: ({ actions }: SelectableWindowParams) => actions,
        inheritProperties: true,
        zIndex: 14,
        order: 3,
      },
    ],
  };
}
