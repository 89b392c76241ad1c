/*
 * Carries the state of a Live2D character over to the object that draws it; only the size goes the
 * other way, from the drawable to the character. An update first makes sure that the model is
 * initialized, then hands over the model and the plain properties, and after that looks at the
 * motion, the motion group and the expression. These three are passed on only when they differ
 * from the values that the component remembers. Restoring a character clears the remembered
 * values, so that its motions and expression start again.
 */
import { Component } from "../components/Component";
import { Live2DObject } from "../engine/graphics/Live2DObject";
import type { Object_Live2DCharacter } from "../objects/Object_Live2DCharacter";
import { AudioManager } from "../services";

export interface Live2DMotion {
  name: string;
  fadeInTime?: number;
  loop: boolean;
}

export interface Live2DMotionGroup {
  name: string;
  playType: number;
  loop: boolean;
}

/**
 * Number of updates for which a mouth position is held while the character talks without a voice.
 */
const MOUTH_FRAMES = 5;

/** Draws a Live2D character. Copies its position, motion, expression and speech to the drawable once a frame. */
export class Component_Live2D extends Component<Object_Live2DCharacter> {
  l2dObject: Live2DObject | null = null;
  /** Motion of the character at the latest update, to detect a change. */
  motion: Live2DMotion = { name: "", loop: true };
  motionGroup: Live2DMotionGroup | null = null;
  expression: { name: string; fadeInTime?: number } = { name: "" };
  /**
   * Starts at 1, so that the first talking update without a voice counts down to 0 and moves the
   * mouth at once.
   */
  talkingDuration = 1;
  talkingStep: 0 | 1 | 2 = 0;
  talkingSteps: [number, number, number] = [0, 0.5, 1];

  override setup(): void {
    super.setup();
    this.l2dObject = new Live2DObject();
  }

  override dispose(): void {
    super.dispose();
    this.l2dObject?.dispose();
  }

  /** Restarts the motion, expression and motion group of a loaded character. */
  override onDataBundleRestore(): void {
    // Forget what was started before. Otherwise, the comparisons in the update methods could find
    // no change and start nothing.
    this.motion = { name: "", loop: true };
    this.expression = { name: "" };
    this.motionGroup = null;
    if (!this.l2dObject || !this.object) return;
    this.updateMotion(this.l2dObject);
    this.updateExpression(this.l2dObject);
    this.updateMotionGroup(this.l2dObject);
  }

  override update(): void {
    super.update();
    const { l2dObject, object } = this;
    if (!l2dObject) return;
    if (object.model && !object.model.initialized) object.model.initialize();
    this.updateProperties(l2dObject);
    this.updateMotion(l2dObject);
    this.updateMotionGroup(l2dObject);
    this.updateExpression(l2dObject);
    if (object.viewport) l2dObject.viewport = object.viewport;
    if (object.effects) l2dObject.effects = object.effects;
    this.updateTalking(l2dObject);
  }

  private updateProperties(l2dObject: Live2DObject): void {
    const { object } = this;
    l2dObject.model = object.model;
    object.dstRect.width = l2dObject.width;
    object.dstRect.height = l2dObject.height;
    l2dObject.x = object.dstRect.x + object.offset.x;
    l2dObject.y = object.dstRect.y + object.offset.y;
    l2dObject.z = object.zIndex;
    l2dObject.visible = object.visible;
    l2dObject.opacity = object.opacity;
    l2dObject.zoomX = object.zoom.x;
    l2dObject.zoomY = object.zoom.y;
    l2dObject.anchor.set(object.anchor.x, object.anchor.y);
    l2dObject.angle = object.angle;
    l2dObject.tone = object.tone;
    l2dObject.color = object.color;
  }

  private updateMotion(l2dObject: Live2DObject): void {
    const { motion } = this.object;
    // Compares the objects, not the names: a new object with the same name restarts the motion,
    // while changing a field of the current object has no effect.
    if (!motion || motion === this.motion) return;
    this.motion = motion;
    if (!motion.name) return;
    l2dObject.playMotion(motion.name, motion.fadeInTime);
    l2dObject.loopMotion = motion.loop;
  }

  private updateMotionGroup(l2dObject: Live2DObject): void {
    const { motionGroup } = this.object;
    if (motionGroup === this.motionGroup) return;
    this.motionGroup = motionGroup;
    if (!motionGroup?.name) return;
    l2dObject.playMotionGroup(motionGroup.name, motionGroup.playType);
    l2dObject.loopMotion = motionGroup.loop;
  }

  private updateExpression(l2dObject: Live2DObject): void {
    const { expression } = this.object;
    // Compares names, unlike the motions, so a new object with the same name but another fade time
    // changes nothing.
    if (!expression || expression.name === this.expression.name) return;
    this.expression = expression;
    l2dObject.setExpression(expression.name, expression.fadeInTime);
  }

  /** Moves the mouth with the volume of the latest voice. Without a voice, the mouth opens and closes regularly. */
  private updateTalking(l2dObject: Live2DObject): void {
    l2dObject.talking = this.object.talking;
    if (!this.object.talking) return;
    const { voice } = AudioManager;
    if (voice) {
      // An average volume of 50 becomes 0.5. A voice without a volume value counts as 0.
      l2dObject.talkingVolume = (voice.averageVolume || 0) / 100;
    } else if (--this.talkingDuration <= 0) {
      this.talkingStep = this.talkingStep === 0 ? randomOpenStep() : 0;
      this.talkingDuration = MOUTH_FRAMES;
      l2dObject.talkingVolume = this.talkingSteps[this.talkingStep];
    }
  }
}

/** Returns a random index of `talkingSteps`: half open (1) twice as often as fully open (2). */
function randomOpenStep(): 1 | 2 {
  return Math.random() < 2 / 3 ? 1 : 2;
}
