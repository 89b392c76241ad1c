import { Component_FrameAnimation } from "../../animation/Component_FrameAnimation";
import { GameNotifier } from "../../engine/platform/GameNotifier";
import type { Object_Picture } from "../../objects/Object_Picture";
import type { AnimationRecord } from "../../runtime/records";
import { GameManager, RecordManager, ResourceManager } from "../../services";
import type { Command } from "../Command";
import type { Value } from "../Component_CommandValues";
import { createPicture, type PictureParams } from "./createPicture";
import { findNumbered } from "./numberedObjects";
import { showObject } from "./placing";
import { appearing, type TransitionParams, transitionOf } from "./transitions";

interface PlayAnimationParams extends PictureParams, TransitionParams {
  /** None ends the animation that the picture plays. */
  animationId?: Value<string> | null;
}

/** Shows a picture that plays an animation of the game's database, or ends one and shows the whole image again. */
export function commandPlayPictureAnimation(this: Command<PlayAnimationParams>): void {
  const { interpreter, params } = this;
  const defaults = appearing(GameManager.defaults.picture);
  const record = RecordManager.animations[interpreter.stringValueOf(params.animationId)];
  if (record) {
    const picture = createPicture(interpreter, record.graphic, params);
    if (!picture) {
      interpreter.retry();
      return;
    }
    playFrames(picture, record);
    showObject(interpreter, picture, params, defaults);
    return;
  }
  if (!params.animationId) endFrames(findNumbered(interpreter, "picture", params) as Object_Picture | null);
  interpreter.waitForCompletion(params, transitionOf(interpreter, params, defaults).duration);
  GameNotifier.postMinorChange();
}

function playFrames(picture: Object_Picture, record: AnimationRecord): void {
  const running = findFrames(picture);
  if (running) {
    running.refresh(record);
    running.start();
    running.update();
  } else {
    const animation = new Component_FrameAnimation(record);
    picture.addComponent(animation);
    animation.update();
  }
}

function endFrames(picture: Object_Picture | null): void {
  const animation = picture && findFrames(picture);
  if (!animation) return;
  picture.removeComponent(animation);
  const image = ResourceManager.getBitmap(`Graphics/Pictures/${picture.image ?? ""}`);
  if (!image) return;
  picture.srcRect.set(0, 0, image.width, image.height);
  picture.dstRect.width = image.width;
  picture.dstRect.height = image.height;
}

function findFrames({ components }: Object_Picture): Component_FrameAnimation | undefined {
  return components.find((component) => component instanceof Component_FrameAnimation);
}
