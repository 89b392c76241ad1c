import { DataPreparer } from "./DataPreparer";
import { hosts } from "./hosts";
import { Platform } from "./Platform";

/** A request is aborted when no data of any file has arrived for this long. */
const IDLE_TIMEOUT_SECONDS = 10;

/** HTTP status codes of a busy server, in addition to 500 and above. */
const RETRYABLE_STATUSES = [408, 425, 429];

/** Number of times that data of any file has arrived. While it grows, no request is aborted. */
let receivedCount = 0;
let isConnectionDown = false;

/** Whether the last request failed because of the connection or the server. */
export function isOffline(): boolean {
  return isConnectionDown;
}

function markOnline(): void {
  receivedCount++;
  isConnectionDown = false;
}

/** The file does not exist on the server. A retry is useless. */
export class FileNotFoundError extends Error {}

/** The connection or the server failed. A later request may succeed. */
export class ConnectionError extends Error {}

/** Whether the phone app's shell reads the files. On iOS, the page cannot read them itself. */
export function isReadByBridge(): boolean {
  return Platform.isSafariMobile && hosts.phoneBridge !== undefined;
}

/** URLs that bypass the browser's cache, by path, for files that arrived damaged. */
const freshUrls = new Map<string, string>();

/**
 * Reads a file of the game as it was shipped. `path` starts at the game's root and may end with a content hash, as in
 * `door.png?1f3a`. If the server does not find this URL, the file is requested without the hash. Rejects with
 * `FileNotFoundError`, `ConnectionError` or an error of the phone app's shell.
 */
export async function readBytes(path: string): Promise<ArrayBuffer> {
  const [file] = path.split("?") as [string];
  const address = freshUrls.get(path) ?? path;
  if (isReadByBridge()) return (await hosts.phoneBridge!.readAppFile(`www/${file}`, "bytes")) as ArrayBuffer;
  return requestFile(address).catch((reason) => {
    if (reason instanceof FileNotFoundError && file !== address) return requestFile(file);
    throw reason;
  });
}

/** Reads a file and unscrambles it if the release has scrambled files. */
export async function readFile(path: string): Promise<ArrayBuffer> {
  return DataPreparer.prepare(await readBytes(path));
}

export async function readText(path: string): Promise<string> {
  return new TextDecoder().decode(await readFile(path));
}

/**
 * Reads a file and parses it. If parsing fails, the browser may have cached a wrong response, such as the login page of
 * a Wi-Fi network. Later requests then use a new URL.
 */
export async function readAndParse<T>(
  path: string,
  parse: (bytes: ArrayBuffer) => T | Promise<T>,
): Promise<T> {
  const bytes = await readFile(path);
  try {
    return await parse(bytes);
  } catch (reason) {
    freshUrls.set(path, `${path.split("?")[0]}?${Date.now()}`);
    throw reason;
  }
}

function requestFile(path: string): Promise<ArrayBuffer> {
  return new Promise((resolve, reject) => {
    const request = new XMLHttpRequest();
    request.open("GET", path);
    request.responseType = "arraybuffer";
    request.onprogress = markOnline;
    const fail = (reason: string): void => {
      isConnectionDown = true;
      reject(new ConnectionError(`"${path}" ${reason}`));
    };
    request.onload = () => {
      markOnline();
      const { response, status } = request;
      // A request for a file that is packed with an app has the status 0.
      const isRead = status === 0 ? response?.byteLength > 0 : status < 400;
      if (isRead) resolve(response);
      else if (status >= 500 || RETRYABLE_STATUSES.includes(status))
        fail(`is temporarily unavailable (${status})`);
      else reject(new FileNotFoundError(`"${path}" not found (${status})`));
    };
    request.onerror = () => fail("cannot be loaded");
    request.onabort = () => fail("does not arrive");
    request.send();
    abortWhenIdle(request);
  });
}

/**
 * Aborts a request when no data arrives. Counts seconds with a timer, because a clock would include the time that the
 * phone is asleep.
 */
function abortWhenIdle(request: XMLHttpRequest): void {
  let lastCount = receivedCount;
  let idleSeconds = 0;
  const timer = setInterval(() => {
    idleSeconds = lastCount === receivedCount ? idleSeconds + 1 : 0;
    lastCount = receivedCount;
    if (idleSeconds >= IDLE_TIMEOUT_SECONDS) request.abort();
  }, 1000);
  request.onloadend = () => clearInterval(timer);
}
