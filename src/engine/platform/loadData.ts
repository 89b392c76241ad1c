import { isReadByBridge, readBytes } from "./readFile";

/** Asks for a text that holds the file as a data URL, where the phone app reads its files itself. */
const AS_DATA_URL = 1;

/**
 * Reads a file for host pages and extensions: calls back with its bytes as they are shipped, or with the error. What
 * `extra` holds is handed back with the result.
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
