import { isReadByBridge, readBytes } from "./readFile";

/** Value of the parameter `mode` with which `loadData` provides a data URL. Ignored outside the iOS app. */
const AS_DATA_URL = 1;

/**
 * Reads a file for host pages, without unscrambling it. Passes the content and `extra` to `success`, or the error to
 * `failure`.
 */
export function loadData(
  path: string,
  success: (result: ArrayBuffer | string, extra?: unknown) => void,
  failure: (error: Error) => void,
  mode = 0,
  extra?: unknown,
): void {
  const isText = mode === AS_DATA_URL && isReadByBridge();
  readBytes(path)
    .then<ArrayBuffer | string>((bytes) => (isText ? toDataUrl(bytes) : bytes))
    .then((result) => success(result, extra), failure);
}

function toDataUrl(bytes: ArrayBuffer): Promise<string> {
  return new Promise((resolve) => {
    const reader = new FileReader();
    reader.onload = () => resolve(reader.result as string);
    reader.readAsDataURL(new Blob([bytes]));
  });
}
