import type { AppearAnimation } from "../animation/AppearAnimation";
import type { EasingDescriptor } from "../engine/platform/Easings";

/** Animation that hides the text of a message box. */
interface MessageFading {
  animation: AppearAnimation;
  /** Duration in frames. */
  duration: number;
  easing: EasingDescriptor | null;
}

/** Settings that are not saved. Most of them stay when a new game starts. */
export interface TempSettings {
  skip: boolean;
  /** Frames that waits and animations take while skipping; 0 completes them immediately. */
  skipTime: number;
  loadMenuAccess: boolean;
  menuAccess: boolean;
  backlogAccess: boolean;
  saveMenuAccess: boolean;
  messageFading: MessageFading;
  /** Whether the message log is open. */
  logOpened?: boolean;
}

export function createTempSettings(): TempSettings {
  return {
    skip: false,
    skipTime: 5,
    loadMenuAccess: true,
    menuAccess: true,
    backlogAccess: true,
    saveMenuAccess: true,
    messageFading: { animation: { type: 1 } as AppearAnimation, duration: 15, easing: null },
  };
}
