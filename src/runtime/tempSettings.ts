import type { AppearAnimation } from "../animation/AppearAnimation";
import type { EasingDescriptor } from "../engine/platform/Easings";

/** How the content of a message box fades away. */
interface MessageFading {
  animation: AppearAnimation;
  /** In frames. */
  duration: number;
  easing: EasingDescriptor | null;
}

/** Switches of the running game. They are not saved, and most outlive a new game. */
export interface TempSettings {
  skip: boolean;
  /** Frames to which waits and animations shrink while skipping; 0 does them at once. */
  skipTime: number;
  loadMenuAccess: boolean;
  menuAccess: boolean;
  backlogAccess: boolean;
  saveMenuAccess: boolean;
  messageFading: MessageFading;
  /** The message log is open. */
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
