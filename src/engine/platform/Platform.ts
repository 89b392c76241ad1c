import { hosts } from "./hosts";

/** What the game runs on. Set once, before anything else starts. */
export const Platform = {
  isEdge: false,
  isChrome: false,
  isSafari: false,
  isSafariMobile: false,
  isPhoneBridge: false,
  isAndroid: false,
  /** Runs on the game-hosting service. */
  isAtsumaru: false,
  isDesktopShell: false,
  isHostProcess: false,
  /** A plain page, in no shell of any kind. */
  isWeb: false,
};

export function detectPlatform(userAgent: string, isHostProcess = false): void {
  const isEdge = userAgent.includes("Edge");
  const isChrome = !isEdge && userAgent.includes("Chrome");
  const { phoneBridge } = hosts;
  const isPhoneBridge = Boolean(phoneBridge);
  const isDesktopShell = Boolean(hosts.desktopShell);
  Object.assign(Platform, {
    isEdge,
    isChrome,
    isSafari: !isEdge && !isChrome && userAgent.includes("Safari"),
    // An iPad calls itself a Mac; in an app the shell knows better.
    isSafariMobile: phoneBridge?.platformId === "ios" || /ipad|iphone/i.test(userAgent),
    isPhoneBridge,
    isAndroid: phoneBridge?.platformId === "android",
    isAtsumaru: Boolean(hosts.hostingService),
    isDesktopShell,
    isHostProcess,
    isWeb: !isPhoneBridge && !isDesktopShell && !isHostProcess,
  });
}

/** Whether a finger is the usual pointer. Tablets that pose as desktops give themselves away by their touch points. */
export function isMobileDevice(): boolean {
  const { userAgent, maxTouchPoints, userAgentData } = navigator as Navigator & {
    userAgentData?: { mobile: boolean };
  };
  if (userAgentData?.mobile) return true;
  return (
    /android|iphone|ipad|ipod|mobile/i.test(userAgent) || (/macintosh/i.test(userAgent) && maxTouchPoints > 1)
  );
}
