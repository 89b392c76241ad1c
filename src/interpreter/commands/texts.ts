import { Color, type ColorRecord } from "../../engine/platform/Color";
import { Object_Text } from "../../objects/Object_Text";
import type { LocalizableText } from "../../runtime/documents";
import { GameManager } from "../../services";
import { type Command, isLocked } from "../Command";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";
import type { AnimationParams } from "./changeParams";
import { defaultsCommand } from "./defaultsCommand";
import {
  createFinder,
  erasureCommand,
  type NumberedParams,
  putNumberedObject,
  selectReusableObject,
} from "./numberedObjects";
import {
  interpreterMethod,
  moveAlongPath,
  moveToPosition,
  objectCommand,
  withoutNotification,
} from "./objectCommand";
import { type ArrangementParams, arrangeObject, showAtPosition } from "./placing";
import { changeTextStyle, type TextStyleParams } from "./textStyle";
import { appearDefaults, type TransitionParams, withDefaults } from "./transitions";

interface ShowTextParams extends NumberedParams, ArrangementParams, TransitionParams {
  text: LocalizableText | string;
  /** Index in `positionAnchors`: the point of the text to place at the command's position. */
  positionOrigin?: number;
}

/**
 * Points of a text as fractions of its width and height: corners and centres of sides, clockwise from the top left,
 * then the centre.
 */
const positionAnchors = [
  [0, 0],
  [0.5, 0],
  [1, 0],
  [1, 0.5],
  [1, 1],
  [0.5, 1],
  [0, 1],
  [0, 0.5],
  [0.5, 0.5],
] as const;

const DEFAULT_Z_INDEX = 700;

/** Shows a text with text codes, in the style that an earlier command has set for the text's number. */
function commandShowText(this: Command<ShowTextParams>): void {
  const { interpreter, params } = this;
  const defaults = GameManager.defaults.text;
  const text =
    selectReusableObject(interpreter, "text", params) ??
    putNumberedObject(interpreter, "text", new Object_Text(), params);
  const usualZIndex = DEFAULT_Z_INDEX + interpreter.numberValueOf(params.number);
  arrangeObject(interpreter, text, params, defaults, usualZIndex);
  const origin = isLocked(params, "positionOrigin") ? defaults.positionOrigin : params.positionOrigin;
  const [x, y] = positionAnchors[origin ?? 0] ?? positionAnchors[0];
  text.positionAnchor.set(x, y);
  text.text = params.text;
  text.textRenderer.variableContext = interpreter.context;
  text.sizeToFit = true;
  text.formatting = true;
  const transition = withDefaults(params, appearDefaults(defaults));
  // Only measure a text that fades in, since its position may depend on its size. A later frame draws the text.
  text.behavior.waitsForTurn = interpreter.durationValueOf(transition.duration) > 0;
  text.visible = !text.behavior.waitsForTurn;
  text.update();
  text.visible = true;
  showAtPosition(interpreter, text, transition);
}

/**
 * Changes the style of a text. If the text does not exist, a hidden text keeps the style for the next "gs.ShowText".
 */
function commandChangeTextSettings(this: Command<NumberedParams & TextStyleParams>): void {
  const { interpreter, params } = this;
  let text = selectReusableObject(interpreter, "text", params);
  if (!text) {
    text = putNumberedObject(interpreter, "text", new Object_Text(), params);
    text.visible = false;
  }
  changeTextStyle(interpreter, text, params);
  // Redraw explicitly, since a change of the padding alone does not redraw the text.
  text.behavior.refresh(text.bitmap !== null);
  text.update();
}

const findText = createFinder("text");

/** Blends the letters of a text with a colour. */
function colorText(
  interpreter: Component_CommandInterpreter,
  text: Object_Text,
  params: AnimationParams & { color: ColorRecord },
): void {
  const color = new Color(params.color);
  interpreter.animate(text, params, (animator, ...timing) => animator.colorTo(color, ...timing));
}

/** Redraws a text with the current values of its variables. */
function refreshText(_interpreter: Component_CommandInterpreter, { behavior }: Object_Text): void {
  behavior.refresh(true);
}

export const textCommands = {
  "gs.ChangeTextSettings": commandChangeTextSettings,
  "gs.TextDefaults": defaultsCommand("text"),
  "gs.ShowText": commandShowText,
  "gs.RefreshText": objectCommand(findText, refreshText, withoutNotification),
  "gs.ColorText": objectCommand(findText, colorText),
  "gs.EraseText": erasureCommand("text"),
  "gs.TextMotionBlur": objectCommand(findText, interpreterMethod("objectMotionBlur"), withoutNotification),
  "gs.MoveText": objectCommand(findText, moveToPosition),
  "gs.MoveTextPath": objectCommand(findText, moveAlongPath),
  "gs.RotateText": objectCommand(findText, interpreterMethod("rotateObject")),
  "gs.ZoomText": objectCommand(findText, interpreterMethod("zoomObject")),
  "gs.BlendText": objectCommand(findText, interpreterMethod("blendObject")),
  "gs.TextEffect": objectCommand(findText, interpreterMethod("objectEffect")),
};
