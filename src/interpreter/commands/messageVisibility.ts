/*
 * Shows and hides messages, their boxes and the message log, and sets which menus may be opened.
 * The message and box commands each find an object and hand it to one shared routine, which starts
 * the animation, records the direction in `isLeaving` and then lets the interpreter wait. The log
 * has no animation here: it is created as a new control to open and disposed to close. The
 * exported table links command ids to these functions, which run with the command as `this`.
 */
import type { Component_Animator } from "../../animation/Component_Animator";
import { CallBack } from "../../engine/platform/CallBack";
import { GameNotifier } from "../../engine/platform/GameNotifier";
import { findMessageLog } from "../../runtime/messageLog";
import { GameManager, UIManager } from "../../services";
import type { Object_UIElement } from "../../ui/framework/Object_UIElement";
import { type Command, type FieldFlags, type Flag, isLocked } from "../Command";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";
import type { Value } from "../Component_CommandValues";
import { defaultsCommand } from "./defaultsCommand";
import {
  appearDefaults,
  disappearDefaults,
  type TransitionParams,
  transitionOf,
  withDefaults,
} from "./transitions";

/**
 * While a hide animation runs, `visible` can still be true, so `isLeaving` is needed to tell that
 * the object is on its way out.
 */
type AnimatedElement = Object_UIElement & { animator: Component_Animator; isLeaving?: boolean };

interface VisibilityParams extends TransitionParams {
  visible: Flag;
}

function commandMessageVisibility(this: Command<VisibilityParams>): void {
  animateVisibility(this.interpreter, this.interpreter.targetMessage(), this.params);
}

function commandMessageBoxVisibility(this: Command<VisibilityParams & { id: Value<string> }>): void {
  const { interpreter, params } = this;
  if (params.visible) interpreter.scene.behavior.ensureInterface();
  const box = interpreter.messageBoxObject(interpreter.stringValueOf(params.id));
  animateVisibility(interpreter, box as AnimatedElement | null, params);
}

/** Shows or hides a message or its box with an animation. For locked fields, uses the defaults of message boxes. */
function animateVisibility(
  interpreter: Component_CommandInterpreter,
  object: AnimatedElement | null,
  params: VisibilityParams,
): void {
  const isVisible = Boolean(params.visible);
  // Does nothing if the object already is, or is becoming, what the command asks for. A box
  // halfway through hiding has `visible` true and `isLeaving` true, so it counts as hidden: a
  // second hide returns here, but a show goes on and turns it back.
  if (!object || (object.visible && !object.isLeaving) === isVisible) return;
  const defaults = GameManager.defaults.messageBox;
  const change = withDefaults(params, isVisible ? appearDefaults(defaults) : disappearDefaults(defaults));
  const { animation, easing, duration } = transitionOf(interpreter, change);
  const { animator, dstRect, offset } = object;
  object.isLeaving = !isVisible;
  if (isVisible) {
    // End an earlier hide animation, and restore the position and opacity.
    animator.end("slide", "mask", "blend");
    offset.x = offset.y = 0;
    object.opacity = 255;
    animator.appear(dstRect.x, dstRect.y, animation, easing, duration);
  } else {
    animator.disappear(animation, easing, duration, CallBack("onObjectHidden", interpreter));
  }
  object.update();
  // Takes the merged values rather than `params`, so that the wait follows the same values as the
  // animation.
  interpreter.waitForCompletion(object, change);
  GameNotifier.postMinorChange();
}

interface BacklogVisibilityParams {
  visible: Flag;
  backgroundVisible: Flag;
}

/** Opens or closes the message log. */
function commandBacklogVisibility(this: Command<BacklogVisibilityParams>): void {
  const { visible, backgroundVisible } = this.params;
  // An open log is removed in both cases, so opening it again replaces it instead of stacking a
  // second one.
  findMessageLog()?.dispose();
  if (!visible) return;
  // Add the id by which `findMessageLog` finds the list, so that the list can be closed.
  const list = { ...UIManager.customTypes["ui.MessageBacklog"]!, id: "backlog" };
  const descriptor = backgroundVisible ? "ui.MessageBacklogBox" : list;
  this.interpreter.scene.behavior.createControl(this, { descriptor });
}

interface UIAccessParams {
  generalMenu: Value<Flag>;
  saveMenu: Value<Flag>;
  loadMenu: Value<Flag>;
  backlog: Value<Flag>;
  fieldFlags?: FieldFlags;
}

/**
 * Maps the fields of the command to keys of `tempSettings`. The loop in `commandUIAccess` runs
 * over these keys, so a further menu needs an entry here as well as a field in `UIAccessParams`.
 */
const accessSettings = {
  generalMenu: "menuAccess",
  saveMenu: "saveMenuAccess",
  loadMenu: "loadMenuAccess",
  backlog: "backlogAccess",
} as const;

/** Sets which menus the player may open. */
function commandUIAccess(this: Command<UIAccessParams>): void {
  const { interpreter, params } = this;
  for (const field of Object.keys(accessSettings) as (keyof typeof accessSettings)[]) {
    // A locked field keeps the setting it had before.
    if (isLocked(params, field)) continue;
    GameManager.tempSettings[accessSettings[field]] = interpreter.booleanValueOf(params[field]);
  }
}

export const messageVisibilityCommands = {
  "vn.MessageVisibility": commandMessageVisibility,
  "vn.MessageBoxVisibility": commandMessageBoxVisibility,
  "vn.MessageBoxDefaults": defaultsCommand("messageBox"),
  "vn.BacklogVisibility": commandBacklogVisibility,
  "vn.UIAccess": commandUIAccess,
};
