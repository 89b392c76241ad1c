import type { AppearAnimation } from "../animation/AppearAnimation";
import type { EasingDescriptor } from "../engine/platform/Easings";

/** Animation that hides the text of a message box. */
interface MessageFading {
  animation: AppearAnimation;
  /** Duration in frames. */
  duration: number;
  easing: EasingDescriptor | null;
}

/** Settings that are not saved. A new game only resets `skip` and the access to the menus. */
export interface TempSettings {
  skip: boolean;
  /** Maximum frames for animations and most waits while skipping; 0 completes them immediately. */
  skipTime: number;
  loadMenuAccess: boolean;
  menuAccess: boolean;
  backlogAccess: boolean;
  saveMenuAccess: boolean;
  messageFading: MessageFading;
  /** Whether the last tap on the log button opened the message log. */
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
