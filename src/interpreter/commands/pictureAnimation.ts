/*
 * Plays a sprite sheet in a picture, or stops it and restores the full image. With a known
 * animation record, the command obtains a picture, attaches or restarts its frame animation
 * component, and then places and shows the picture. Without an id, it looks up the existing
 * picture, removes that component and resets the picture's rectangles. Both paths search the
 * picture's component list first, since no other state here records that an animation is running.
 */
import { Component_FrameAnimation } from "../../animation/Component_FrameAnimation";
import { GameNotifier } from "../../engine/platform/GameNotifier";
import type { Object_Picture } from "../../objects/Object_Picture";
import type { AnimationRecord } from "../../runtime/records";
import { GameManager, RecordManager, ResourceManager } from "../../services";
import type { Command } from "../Command";
import type { Value } from "../Component_CommandValues";
import type { PictureParams } from "./createPicture";
import { selectDomain, selectNumberedObject } from "./numberedObjects";
import { showAtPosition } from "./placing";
import { appearDefaults, type TransitionParams, withDefaults } from "./transitions";

interface PlayAnimationParams extends PictureParams, TransitionParams {
  /** Id of an animation record. Without an id, the picture's current animation ends. */
  animationId?: Value<string> | null;
}

/** Starts a sprite-sheet animation in a picture, or ends the animation and shows the whole image again. */
export function commandPlayPictureAnimation(this: Command<PlayAnimationParams>): void {
  const { interpreter, params } = this;
  const transition = withDefaults(params, appearDefaults(GameManager.defaults.picture));
  const record = RecordManager.animations[interpreter.stringValueOf(params.animationId)];
  selectDomain(interpreter, "picture", params);
  if (record) {
    const picture = interpreter.createPicture(record.graphic, params);
    // Nothing has been attached or placed yet at this point, so the command can run again from its
    // start.
    if (!picture) {
      interpreter.retryCommand();
      return;
    }
    startFrameAnimation(picture, record);
    showAtPosition(interpreter, picture, transition);
    return;
  }
  // An id without a matching record gives null here, so a running animation is left alone; only a
  // missing or empty id ends it. The wait and the notification below happen in either case.
  const picture = params.animationId ? null : selectNumberedObject(interpreter, "picture", params);
  if (picture) endFrameAnimation(picture as Object_Picture);
  interpreter.waitForCompletion(picture, transition);
  GameNotifier.postMinorChange();
}

function startFrameAnimation(picture: Object_Picture, record: AnimationRecord): void {
  const running = findFrameAnimation(picture);
  if (running) {
    // Reusing the component keeps a single frame animation per picture. `findFrameAnimation`
    // depends on that, because it returns just the first match.
    running.refresh(record);
    running.start();
    running.update();
  } else {
    const animation = new Component_FrameAnimation(record);
    picture.addComponent(animation);
    animation.update();
  }
}

function endFrameAnimation(picture: Object_Picture): void {
  const animation = findFrameAnimation(picture);
  if (!animation) return;
  picture.removeComponent(animation);
  // Removing the component does not undo the cell selection, so both rectangles are set from the
  // bitmap. For a 60 by 60 image cut into three columns, the width goes from 20 back to 60.
  const image = ResourceManager.getBitmap(`Graphics/Pictures/${picture.image ?? ""}`);
  if (!image) return;
  picture.srcRect.set(0, 0, image.width, image.height);
  picture.dstRect.width = image.width;
  picture.dstRect.height = image.height;
}

function findFrameAnimation({ components }: Object_Picture): Component_FrameAnimation | undefined {
  return components.find((component) => component instanceof Component_FrameAnimation);
}
