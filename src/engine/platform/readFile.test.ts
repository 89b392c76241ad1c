import { beforeEach, expect, it, vi } from "vitest";
import { isLineDown, readFile } from "./readFile";

class Request {
  static sent: Request[] = [];
  onprogress = (): void => {};
  onabort = (): void => {};
  onloadend = (): void => {};

  open(): void {}

  send(): void {
    Request.sent.push(this);
  }

  abort(): void {
    this.onabort();
    this.onloadend();
  }
}

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal("XMLHttpRequest", Request);
  return () => vi.useRealTimers();
});

it("gives a file up when nothing at all has come for ten seconds, but not because the phone has slept", async () => {
  const answer = vi.fn();
  readFile("data/scenes.json").catch(answer);
  await vi.advanceTimersByTimeAsync(9000);
  Request.sent[0]!.onprogress();
  await vi.advanceTimersByTimeAsync(9000);
  vi.spyOn(performance, "now").mockReturnValue(3_600_000);
  await vi.advanceTimersByTimeAsync(1000);
  expect(answer).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1000);
  expect(answer).toHaveBeenCalledOnce();
  expect(isLineDown()).toBe(true);
});
