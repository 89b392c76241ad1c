import { isReadByBridge, readBytes } from "./readFile";

/** Value of `mode` that requests a data URL. Only has an effect if the phone app's shell reads the files. */
const AS_DATA_URL = 1;

/**
 * Reads a file for host pages and extensions, without unscrambling it. Calls back with the content or the error.
 * `extra` is passed on to `success`.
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
