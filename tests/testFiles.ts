import { vi } from "vitest";

type Content = string | ArrayBuffer;

/** Paths of all files that the tested code has requested, in order. */
export const requestedPaths: string[] = [];

/**
 * Replaces `XMLHttpRequest`. `find` returns the content of the file at a path. If it returns undefined, the response is
 * a 404; if it rejects, the request fails with a connection error.
 */
export function provideFiles(
  find: (path: string) => Content | undefined | Promise<Content | undefined>,
): void {
  class FileRequest {
    status = 0;
    response: ArrayBuffer | null = null;
    onload?: () => void;
    onerror?: () => void;
    onloadend?: () => void;
    private path = "";

    open(_method: string, path: string): void {
      this.path = path;
    }

    async send(): Promise<void> {
      requestedPaths.push(this.path);
      try {
        const content = await find(this.path);
        this.status = content === undefined ? 404 : 200;
        this.response =
          typeof content === "string"
            ? (new TextEncoder().encode(content).buffer as ArrayBuffer)
            : (content ?? null);
        this.onload?.();
      } catch {
        this.onerror?.();
      }
      this.onloadend?.();
    }
  }
  vi.stubGlobal("XMLHttpRequest", FileRequest);
}
