import { hosts } from "./hosts";
import { Platform } from "./Platform";

/** Asks for a text that holds the file as a data URL, where the phone app reads its files itself. */
export const AS_DATA_URL = 1;

/**
 * Reads a file of the app, named from the app's root, and calls back with its bytes or with the error. Missing
 * files are errors. In a phone app on iOS the bridge reads it, there also as a data URL if `mode` asks for it. What
 * `extra` holds is handed back with the result.
 */
export function loadData(
  path: string,
  success: (result: ArrayBuffer | string, extra?: unknown) => void,
  failure: (error: Error) => void,
  mode = 0,
  extra?: unknown,
): void {
  const succeed = (result: ArrayBuffer | string): void => success(result, extra);
  if (Platform.isSafariMobile && hosts.phoneBridge) {
    const form = mode === AS_DATA_URL ? "dataUrl" : "bytes";
    hosts.phoneBridge.readAppFile(`www/${path}`, form).then(succeed, failure);
    return;
  }
  const request = new XMLHttpRequest();
  request.open("GET", path);
  request.responseType = "arraybuffer";
  request.onload = () => {
    // Packaged files are answered with status 0.
    const isRead = request.status === 0 ? request.response?.byteLength > 0 : request.status < 400;
    if (isRead) succeed(request.response);
    else failure(new Error(`"${path}" not found (${request.status})`));
  };
  request.onerror = () => failure(new Error(`"${path}" cannot be read`));
  request.send();
}
