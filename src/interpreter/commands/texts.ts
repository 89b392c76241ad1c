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
  /** Which point of the text stands at its position, as a place in `positionAnchors`. */
  positionOrigin?: number;
}

/** The corners and the middles of the sides, clockwise from the top left, then the centre. */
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

/** Shows a text with text codes, in the look that its number was given before. */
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
  // A named position depends on its size. What only begins to appear is measured here, and drawn in the next frame.
  text.behavior.waitsForTurn = interpreter.durationValueOf(transition.duration) > 0;
  text.visible = !text.behavior.waitsForTurn;
  text.update();
  text.visible = true;
  showAtPosition(interpreter, text, transition);
}

/** Changes how a text looks; where there is none yet, how the next one will look. */
function commandChangeTextSettings(this: Command<NumberedParams & TextStyleParams>): void {
  const { interpreter, params } = this;
  let text = selectReusableObject(interpreter, "text", params);
  if (!text) {
    text = putNumberedObject(interpreter, "text", new Object_Text(), params);
    text.visible = false;
  }
  changeTextStyle(interpreter, text, params);
  // Padding alone does not make a text draw itself anew.
  text.behavior.refresh(text.bitmap !== null);
  text.update();
}

const findText = createFinder("text");

/** Mixes a colour into the text. */
function colorText(
  interpreter: Component_CommandInterpreter,
  text: Object_Text,
  params: AnimationParams & { color: ColorRecord },
): void {
  const color = new Color(params.color);
  interpreter.animate(text, params, (animator, ...timing) => animator.colorTo(color, ...timing));
}

/** Draws the text anew, for variables that its codes show. */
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
