import { DataPreparer } from "./DataPreparer";
import { hosts } from "./hosts";
import { Platform } from "./Platform";

/** A line that has brought nothing at all for so long has lost what is still on its way. */
const IDLE_TIMEOUT_SECONDS = 10;

/** Answers of a server that is only busy just now, beside those from 500 on. */
const RETRYABLE_STATUSES = [408, 425, 429];

/** How often anything has come in. A slow line that is busy with other files is no reason to give one up. */
let receivedCount = 0;
let isConnectionDown = false;

/** Whether the last thing that was heard of the line is that a file did not come through it. */
export function isOffline(): boolean {
  return isConnectionDown;
}

function markOnline(): void {
  receivedCount++;
  isConnectionDown = false;
}

/** Says that there is no such file, so that asking again is of no use. */
export class FileNotFoundError extends Error {}

/** Says that the line did not bring a file, which will come when it is asked for again. */
export class ConnectionError extends Error {}

/** In a phone app on iOS the page may not read the app's files, but the bridge may. */
export function isReadByBridge(): boolean {
  return Platform.isSafariMobile && hosts.phoneBridge !== undefined;
}

/** Of files whose answer was of no use. */
const freshUrls = new Map<string, string>();

/**
 * Reads a file of the app, named from the app's root, as it is shipped.
 * Behind a "?" the name may bear a mark, for caches: who does not know the file under it is asked without.
 * Rejects when there is no such file, or when it does not come.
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

/** The same, unscrambled where a release ships its files scrambled. */
export async function readFile(path: string): Promise<ArrayBuffer> {
  return DataPreparer.prepare(await readBytes(path));
}

/** The same as a text. */
export async function readText(path: string): Promise<string> {
  return new TextDecoder().decode(await readFile(path));
}

/**
 * Reads a file and makes something of it. If that fails, the browser may have kept a wrong answer, such as the page of a
 * Wi-Fi: from then on the file is asked for under a new address.
 */
export async function readAndParse<T>(
  path: string,
  make: (bytes: ArrayBuffer) => T | Promise<T>,
): Promise<T> {
  const bytes = await readFile(path);
  try {
    return await make(bytes);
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
      // Packaged files are answered with status 0.
      const isRead = status === 0 ? response?.byteLength > 0 : status < 400;
      if (isRead) resolve(response);
      else if (status >= 500 || RETRYABLE_STATUSES.includes(status)) fail(`is not sent just now (${status})`);
      else reject(new FileNotFoundError(`"${path}" not found (${status})`));
    };
    request.onerror = () => fail("cannot be read");
    request.onabort = () => fail("does not come");
    request.send();
    abortWhenIdle(request);
  });
}

/** The seconds are counted one by one: while the phone sleeps, it hears nothing. */
function abortWhenIdle(request: XMLHttpRequest): void {
  let heard = receivedCount;
  let silence = 0;
  const timer = setInterval(() => {
    silence = heard === receivedCount ? silence + 1 : 0;
    heard = receivedCount;
    if (silence >= IDLE_TIMEOUT_SECONDS) request.abort();
  }, 1000);
  request.onloadend = () => clearInterval(timer);
}
