import { vi } from "vitest";

type Content = string | ArrayBuffer;

/** Files that were asked for, in order. */
export const requestedPaths: string[] = [];

/**
 * Lets tests in Node read packaged files: `find` gives the content of a path, at once or later. Nothing means that
 * there is no such file, a rejection that the line is gone.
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
