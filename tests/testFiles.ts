import { vi } from "vitest";
import { dataCache } from "../src/engine/platform/Data";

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
        // Copy the file, because decoding a sound empties its buffer.
        this.response =
          typeof content === "string"
            ? (new TextEncoder().encode(content).buffer as ArrayBuffer)
            : (content?.slice() ?? null);
        this.onload?.();
      } catch {
        this.onerror?.();
      }
      this.onloadend?.();
    }
  }
  vi.stubGlobal("XMLHttpRequest", FileRequest);
}

/**
 * Declares the game's resources and provides their files, by path. For a missing file, use a path without an extension
 * and the value null.
 */
export function provideResources(files: Record<string, ArrayBuffer | null>): void {
  const extensions = Object.keys(files).map((path) => path.split(/(?=\.)/));
  const resources = Object.fromEntries(extensions.map(([name, extension]) => [name, extension ?? []]));
  dataCache.RESOURCES = { uid: "RESOURCES", items: { resources } };
  provideFiles((path) => files[path.replace("resources/", "")] ?? undefined);
}
