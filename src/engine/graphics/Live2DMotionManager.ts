import { type KitModel, type KitMotion, type KitMotionQueue, live2DKit } from "./live2dKit";

/** Order in which the motions of a group are played. */
export const Live2DMotionPlayTypes = { ORDERED: 0, RANDOM: 1 } as const;

/** Plays a group of motions one after another. */
export class Live2DMotionManager {
  group: KitMotion[] | null = null;
  playType: number = Live2DMotionPlayTypes.ORDERED;
  currentMotion: KitMotion | null = null;
  /** Whether the next motion of the group starts when one has finished. */
  loop = true;
  private readonly queue: KitMotionQueue | null = live2DKit?.createMotionQueue() ?? null;

  /**
   * Starts a group of motions. An ordered group starts with its second motion, because `startNextMotion` advances from
   * the first.
   */
  startMotionGroup(group: KitMotion[], playType: number = Live2DMotionPlayTypes.ORDERED): void {
    this.group = group;
    this.playType = playType;
    this.currentMotion = group[0] ?? null;
    this.startNextMotion();
  }

  startNextMotion(): void {
    const { group, currentMotion } = this;
    if (!group?.length) return;
    if (this.playType === Live2DMotionPlayTypes.ORDERED) {
      this.currentMotion = group[(group.indexOf(currentMotion!) + 1) % group.length] ?? null;
    } else if (this.playType === Live2DMotionPlayTypes.RANDOM) {
      this.currentMotion = group[Math.floor(Math.random() * group.length)] ?? null;
    }
    if (this.currentMotion) this.startMotion(this.currentMotion);
  }

  /** Starts a motion, while the current one fades out. */
  startMotion(motion: KitMotion): void {
    this.queue?.startMotion(motion, false);
  }

  isFinished(): boolean {
    return this.queue?.isFinished() ?? true;
  }

  /**
   * Applies the current motion to the model's parameters, and starts the next motion of the group if `loop` is set.
   * Call it once per frame.
   */
  updateParam(model: KitModel): void {
    this.queue?.updateParam(model);
    if (this.group && this.loop && this.queue?.isFinished()) this.startNextMotion();
  }
}
