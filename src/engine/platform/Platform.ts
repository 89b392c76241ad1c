import { hosts } from "./hosts";

/** Properties of the current platform. `detectPlatform` sets them before the game starts. */
export const Platform = {
  isEdge: false,
  isChrome: false,
  isSafari: false,
  isSafariMobile: false,
  isPhoneBridge: false,
  isAndroid: false,
  /** Whether the game runs on the hosting service. */
  isAtsumaru: false,
  isDesktopShell: false,
  isHostProcess: false,
  /** Whether the game runs in a normal browser tab, without a shell. */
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
    // In an app, the shell knows the platform. Browsers are recognised by their user agent, which misses iPads that
    // identify as Macs.
    isSafariMobile: phoneBridge?.platformId === "ios" || /ipad|iphone/i.test(userAgent),
    isPhoneBridge,
    isAndroid: phoneBridge?.platformId === "android",
    isAtsumaru: Boolean(hosts.hostingService),
    isDesktopShell,
    isHostProcess,
    isWeb: !isPhoneBridge && !isDesktopShell && !isHostProcess,
  });
}

/** Whether the device is mainly used by touch. iPads that identify as Macs are recognised by their touch points. */
export function isMobileDevice(): boolean {
  const { userAgent, maxTouchPoints, userAgentData } = navigator as Navigator & {
    userAgentData?: { mobile: boolean };
  };
  if (userAgentData?.mobile) return true;
  return (
    /android|iphone|ipad|ipod|mobile/i.test(userAgent) || (/macintosh/i.test(userAgent) && maxTouchPoints > 1)
  );
}
