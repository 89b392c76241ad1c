import { Easings } from "../engine/platform/Easings";
import { gs } from "../namespaces";
import type { Object_Character } from "../objects/Object_Character";
import { lcs } from "../runtime/texts";
import { AudioManager, GameManager, Graphics, RecordManager } from "../services";
import type { Component_MessageTextRenderer } from "./Component_MessageTextRenderer";
import { findIcon } from "./icons";
import { endLink, startLink } from "./messageLinks";
import type { RendererToken } from "./RendererToken";
import { createEventCall } from "./textCodes";

type MessageCode = (
  renderer: Component_MessageTextRenderer,
  value: string | number,
  values: RendererToken["values"],
) => void;

/** Functions by text code. They run when the typing reaches the code. Unknown codes are ignored. */
const messageCodes = new Map<string, MessageCode>([
  ["W", pauseTyping],
  [
    "WE",
    (renderer, value) => {
      renderer.waitAtEnd = value === "Y";
    },
  ],
  [
    "DI",
    (renderer, value) => {
      renderer.drawImmediately = value === 1 || value === "Y";
    },
  ],
  [
    "S",
    (_renderer, value) => {
      GameManager.settings.messageSpeed = Number(value) || 0;
    },
  ],
  ["SP", (_renderer, value) => AudioManager.playSound(RecordManager.system.sounds[Number(value) - 1])],
  ["CE", callCommonEvent],
  ["CR", changeSpeaker],
  ["E", changeExpression],
  ["A", showIcon],
  ["LK", (renderer, value) => startOrEndLink(renderer, value, false)],
  ["SLK", (renderer, value) => startOrEndLink(renderer, value, true)],
]);

/** Whether a text code only adds an icon or a link to the text, without side effects. */
export function isVisibleCode(code: string | null): boolean {
  return code === "A" || code === "LK" || code === "SLK";
}

export function runMessageCode(
  renderer: Component_MessageTextRenderer,
  { code, value, values }: RendererToken,
): void {
  messageCodes.get(code ?? "")?.(renderer, value, values);
}

/** Pauses the typing to wait for `value` milliseconds or, if `value` is "A", for a tap. */
function pauseTyping(renderer: Component_MessageTextRenderer, value: string | number): void {
  renderer.drawImmediately = false;
  if (renderer.isSkipping) return;
  const frames = Math.round((Number(value) / 1000) * Graphics.frameRate);
  if (value === "A") renderer.awaitTap();
  else if (frames > 0) renderer.pause(frames);
}

/** Calls a common event. The typing continues meanwhile. */
function callCommonEvent(
  { object }: Component_MessageTextRenderer,
  value: string | number,
  values: RendererToken["values"],
): void {
  // In saved games of earlier builds, `value` also contains the parameters.
  const call = values ? { value, values } : createEventCall(String(value));
  const params = { values: call.values };
  const event = { commonEventId: call.value, params, finish: false, waiting: true };
  object.events.emit("callCommonEvent", object, event);
}

/** Sets the speaking character for the rest of the message. */
function changeSpeaker({ object }: Component_MessageTextRenderer, name: string | number): void {
  const character = RecordManager.charactersArray.find((record) => nameOf(record) === name);
  if (!character) return;
  object.character = character;
  if (object.scene) object.scene.currentCharacter = character;
}

function changeExpression({ object }: Component_MessageTextRenderer, value: string | number): void {
  const named = RecordManager.characterExpressionsArray.find((record) => nameOf(record) === value);
  const expression = named ?? RecordManager.characterExpressions[value];
  const { characters = [], currentCharacter } = object.scene ?? {};
  const speaker = characters.find((character) => character && character.rid === currentCharacter?.index);
  if (!expression || !speaker) return;
  const { changeAnimation, changeEasing, expressionDuration } = GameManager.defaults.character;
  const easing = Easings.fromObject(changeEasing);
  (speaker as Object_Character).behavior.changeExpression(
    expression,
    changeAnimation,
    easing,
    expressionDuration,
  );
}

/** Returns the default-language name of a character or an expression. Text codes use this name in all languages. */
function nameOf({ name }: { name: unknown }): unknown {
  return (name as { defaultText?: unknown } | null)?.defaultText ?? lcs(name);
}

function showIcon(renderer: Component_MessageTextRenderer, value: string | number): void {
  const icon = findIcon(value);
  if (icon) renderer.addCustomObject(new gs.Object_Animation(icon.record));
}

function startOrEndLink(
  renderer: Component_MessageTextRenderer,
  value: string | number,
  hasStyle: boolean,
): void {
  if (value === "E") endLink(renderer);
  else startLink(renderer, value, hasStyle);
}
