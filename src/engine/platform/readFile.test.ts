import { beforeEach, expect, it, vi } from "vitest";
import { provide } from "../../services";
import { Application } from "./Application";
import { isOffline, readFile } from "./readFile";

class Request {
  static sent: Request[] = [];
  onprogress = (): void => {};
  onabort = (): void => {};
  onload = (): void => {};
  onloadend = (): void => {};
  status = 200;
  response = new ArrayBuffer(0);

  open(): void {}

  send(): void {
    Request.sent.push(this);
  }

  abort(): void {
    // Keep `onloadend` after an abort: it stops the timer that counts idle seconds.
    this.onabort();
    this.onloadend();
  }
}

beforeEach(() => {
  Request.sent = [];
  vi.useFakeTimers();
  vi.stubGlobal("XMLHttpRequest", Request);
  return () => vi.useRealTimers();
});

it("a request fails after ten seconds without any data, not counting the time that the phone was asleep", async () => {
  const onError = vi.fn();
  readFile("data/scenes.json").catch(onError);
  await vi.advanceTimersByTimeAsync(9000);
  // The data resets the count at the tick of second 10, so the tenth idle second is second 20, not
  // 19.
  Request.sent[0]!.onprogress();
  await vi.advanceTimersByTimeAsync(9000);
  // The clock jumps by an hour, but only timer ticks count as idle time.
  vi.spyOn(performance, "now").mockReturnValue(3_600_000);
  await vi.advanceTimersByTimeAsync(1000);
  expect(onError).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1000);
  expect(onError).toHaveBeenCalledOnce();
  expect(isOffline()).toBe(true);
});

it("files are unscrambled for the game, but not for host pages", async () => {
  provide({ $PARAMS: { needsPreparation: true, preparationKey: [1, 2] } } as never);
  const shipped = new Promise<ArrayBuffer>((resolve, reject) => {
    Application.loadData("data/notes.json", (bytes) => resolve(bytes as ArrayBuffer), reject);
  });
  const plain = readFile("data/notes.json");
  // Nothing is awaited before this loop, so both requests must have been sent synchronously.
  for (const request of Request.sent) {
    request.response = new Uint8Array([8, 8, 8]).buffer;
    request.onload();
  }
  const values = [await shipped, await plain].map((bytes) => [...new Uint8Array(bytes)]);
  // The key has two numbers for three bytes, so the third byte uses the first number again.
  expect(values).toEqual([
    [8, 8, 8],
    [9, 10, 9],
  ]);
});
