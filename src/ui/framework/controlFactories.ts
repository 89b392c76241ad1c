/*
 * Turns a descriptor into a new control by looking up its type in a table of functions. Those
 * functions pass the type-specific keys to a constructor or set them on the new control, and
 * replace many omitted keys with defaults. Small helpers below the table handle what several types
 * share: picture keys, sizing to the content, colours and the numeric part of the frame. General
 * keys such as actions, margins or visibility are not read here, so a control that leaves this
 * table still needs them applied.
 */
import { Color } from "../../engine/platform/Color";
import { ImageMapAction } from "../../engine/platform/enumerations";
import { lcs } from "../../runtime/texts";
import { SceneManager } from "../../services";
import { Component_ActionHandler } from "../behaviours/Component_ActionHandler";
import { Space } from "../values/Space";
import type { ControlDescriptor } from "./descriptors";
import { Object_DataGrid } from "./Object_DataGrid";
import { Object_Frame } from "./Object_Frame";
import { Object_FreeLayout } from "./Object_FreeLayout";
import { Object_GridLayout } from "./Object_GridLayout";
import { Object_Hotspot } from "./Object_Hotspot";
import { Object_Image } from "./Object_Image";
import { Object_ImageMap } from "./Object_ImageMap";
import { Object_Message } from "./Object_Message";
import { Object_Panel } from "./Object_Panel";
import { Object_SpreadLayout } from "./Object_SpreadLayout";
import { Object_StackLayout } from "./Object_StackLayout";
import { Object_Text } from "./Object_Text";
import { Object_ThreePartImage } from "./Object_ThreePartImage";
import type { Object_UIElement } from "./Object_UIElement";
import { Object_Video } from "./Object_Video";
import { tileImage } from "./styleFields";

/**
 * Receives the descriptor with its placeholders already replaced by values, and returns a new
 * control on which the general keys have not been applied yet.
 */
type Factory = (descriptor: ControlDescriptor) => Object_UIElement;

/** Functions that create controls, by built-in type. */
export const controlFactories: Record<string, Factory> = {
  "ui.ImageButton": (descriptor) => {
    const { image, imageFolder, imageHandling } = descriptor;
    // The picture name goes to the constructor and, further down, also to the `image` field, where
    // an omitted name becomes null.
    const button = new Object_Hotspot(image, imageHandling, imageFolder);
    button.behavior.sound = descriptor.sound ?? null;
    button.behavior.sounds = descriptor.sounds ?? [];
    button.image = image ?? null;
    button.images = descriptor.images;
    return applyPictureKeys(button, descriptor);
  },

  "ui.Image": (descriptor) => {
    const { image, imageFolder, imageHandling } = descriptor;
    // Folder, tiling and colour are set before the bitmap is checked, so they are already in place
    // when the branch below assigns the image name and sets up the visual.
    const picture = applyPictureKeys(new Object_Image(image, imageHandling, imageFolder), descriptor);
    // True both when there is no bitmap at all and when it exists but is still loading. Without an
    // image name nothing is pending, and the branch is skipped.
    if (image && !picture.bitmap?.loaded) {
      picture.image = image;
      // Set up the visual before the frame is applied. The visual then sees that the frame changes the size, and keeps
      // this size when the image arrives.
      picture.visual.setup();
    }
    return picture;
  },

  "ui.ImageMap": ({ hotspots, images }) => {
    const map = new Object_ImageMap();
    map.images = images ?? [];
    // Missing entries of the rectangle count as 0, so [10, 20] becomes an area at x 10 and y 20
    // with width and height 0. The four numbers are split into a position and a nested `size`, and
    // the actions travel in `data`.
    map.hotspots = (hotspots ?? []).map(({ rect: [x = 0, y = 0, width = 0, height = 0], actions }) => ({
      x,
      y,
      size: { width, height },
      data: { action: ImageMapAction.RUN_ACTIONS, actions },
    }));
    // The id matters: `applyActions` looks for a component called "actionHandler" and adds its own
    // only if it finds none, so the map does not get a second one.
    map.insertComponent(new Component_ActionHandler(), 1, "actionHandler");
    // Without a current scene the target is null.
    map.target = SceneManager.scene?.behavior ?? null;
    return map;
  },

  "ui.Video": ({ loop, video }) => {
    const control = new Object_Video();
    control.video = video ?? null;
    // Videos repeat unless the descriptor sets `loop` to false; `??` keeps that explicit false.
    control.loop = loop ?? true;
    return control;
  },

  "ui.Panel": ({ color, modal }) => {
    const panel = new Object_Panel();
    panel.modal = modal ?? false;
    if (color) panel.color = colorOf(color);
    return panel;
  },

  "ui.Frame": ({ frameCornerSize, frameThickness, image, images }) => {
    const frame = new Object_Frame(image);
    frame.images = images;
    // `||` also replaces 0, so a thickness or corner size of 0 becomes 16, just like an omitted
    // one.
    frame.frameThickness = frameThickness || 16;
    frame.frameCornerSize = frameCornerSize || 16;
    return frame;
  },

  "ui.ThreePartImage": ({ firstPartSize, image, images, lastPartSize, middlePartSize }) => {
    const bar = new Object_ThreePartImage(image);
    bar.images = images;
    // As with the frame, 0 counts as omitted. A descriptor without sizes gives parts of 16, 1 and
    // 16.
    bar.firstPartSize = firstPartSize || 16;
    bar.middlePartSize = middlePartSize || 1;
    bar.lastPartSize = lastPartSize || 16;
    return bar;
  },

  "ui.Text": (descriptor) => {
    const { color, format, formatting, resolvePlaceholders, sizeToFit, text, textPadding, wordWrap } =
      descriptor;
    const control = new Object_Text();
    control.text = lcs(text) ?? "";
    // Passed on as it is, so an omitted key assigns undefined here, whereas `applySizeToFit` would
    // turn it into false.
    control.sizeToFit = sizeToFit;
    control.formatting = formatting ?? false;
    control.wordWrap = wordWrap ?? false;
    control.resolvePlaceholders = resolvePlaceholders;
    control.behavior.format = format ?? null;
    // Without `textPadding` the behaviour keeps the padding it was created with.
    if (textPadding) control.behavior.padding = Space.fromArray(textPadding);
    if (color) control.color = colorOf(color);
    return control;
  },

  "ui.Message": () => new Object_Message(),

  "ui.DataGrid": (descriptor) => new Object_DataGrid(descriptor),

  "ui.FreeLayout": (descriptor) =>
    applySizeToFit(new Object_FreeLayout(...fixedSidesOf(descriptor)), descriptor),

  "ui.StackLayout": (descriptor) =>
    applySizeToFit(new Object_StackLayout(...fixedSidesOf(descriptor), descriptor.orientation), descriptor),

  "ui.SpreadLayout": (descriptor) =>
    new Object_SpreadLayout(...fixedSidesOf(descriptor), descriptor.orientation),

  "ui.GridLayout": (descriptor) => {
    const { cellSpacing, columns, rows } = descriptor;
    // Rows and columns are handed over unchanged, without a default at this point.
    const grid = new Object_GridLayout(...fixedSidesOf(descriptor), rows, columns);
    if (cellSpacing) grid.cellSpacing = cellSpacing;
    return applySizeToFit(grid, descriptor);
  },
};

/** Returns the name of the `UIManager` method for a type, such as `createImage` for "ui.Image". */
export function factoryName(type: string): string {
  // Only the first "ui." is replaced, and a type that does not contain it comes back unchanged.
  return type.replace("ui.", "create");
}

/**
 * Sets folder, tiling and colour for buttons and images. Omitted keys leave the control's own
 * values alone, and the same control is returned so that the call can wrap a constructor.
 */
function applyPictureKeys<Control extends Object_UIElement>(
  control: Control,
  descriptor: ControlDescriptor,
): Control {
  const { color, imageFolder, looping } = descriptor;
  if (imageFolder) control.imageFolder = imageFolder;
  if (looping) tileImage(control, looping);
  if (color) control.color = colorOf(color);
  return control;
}

/**
 * Always writes the field: an omitted key becomes false, while a record with `horizontal` and
 * `vertical` is passed through.
 */
function applySizeToFit<Control extends Object_UIElement>(
  control: Control,
  { sizeToFit }: ControlDescriptor,
): Control {
  control.sizeToFit = sizeToFit ?? false;
  return control;
}

/**
 * Alpha is 255 only if the fourth entry is missing: [255, 0, 0] gives alpha 255, but [255, 0, 0,
 * 0] keeps 0.
 */
function colorOf([red, green, blue, alpha = 255]: number[]): Color {
  return new Color(red, green, blue, alpha);
}

/** Returns x, y, width and height of a frame. Expressions count as 0, because the first update computes them. */
function fixedSidesOf({ frame = [] }: ControlDescriptor): [number, number, number, number] {
  // For the frame ["50%", 10, 200] the four sides are 0, 10, 200 and 0, since a missing entry is
  // treated like an expression.
  const side = (index: number): number => (typeof frame[index] === "number" ? frame[index] : 0);
  return [side(0), side(1), side(2), side(3)];
}
