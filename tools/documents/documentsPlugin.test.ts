import { mkdtempSync, realpathSync, rmSync, writeFileSync } from "node:fs";
import { mkdir } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import { createServer, type ViteDevServer } from "vite";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { until } from "../../tests/until";
import { documents } from "./documentsPlugin";

let root: string;
let server: ViteDevServer;
let finish: (mistake?: Error) => void;
const compile = vi.fn<() => Promise<void>>();

const write = (file: string): void => writeFileSync(path.join(root, file), `${Math.random()}`);
const runs = async (count: number): Promise<void> => {
  await until(() => compile.mock.calls.length >= count);
  expect(compile).toHaveBeenCalledTimes(count);
};

/** The story has a mistake when the server starts; later runs end when the test says so. */
beforeEach(async () => {
  // The watcher reports real paths: a Mac's temporary folder is behind a link, and Windows may shorten its name.
  root = realpathSync.native(mkdtempSync(path.join(tmpdir(), "documents-")));
  await mkdir(path.join(root, "game/story"), { recursive: true });
  write("game/story/one.txt");
  compile.mockReset().mockRejectedValueOnce(new Error("one.txt:1: no"));
  compile.mockImplementation(
    () => new Promise((resolve, reject) => (finish = (mistake) => (mistake ? reject(mistake) : resolve()))),
  );
  server = await createServer({
    root,
    configFile: false,
    logLevel: "silent",
    server: { port: 0 },
    plugins: [documents(compile)],
  });
  const watched = () => server.watcher.getWatched()[path.join(root, "game/story")];
  await until(() => watched()?.includes("one.txt"));
});

afterEach(async () => {
  await server.close();
  rmSync(root, { recursive: true });
});

it("starts in spite of a mistake and shows it in the page until it is mended", async () => {
  const send = vi.spyOn(server.ws, "send").mockImplementation(() => {});
  const sent = () => send.mock.calls.map(([payload]) => payload as unknown);
  const mistake = (message: string) => ({ type: "error", err: { message, stack: "" } });

  write("game/story/one.txt");
  await runs(2);
  // While the first change is being compiled.
  write("game/story/two.txt");
  write("game/story/three.txt");
  await new Promise((resolve) => server.watcher.once("add", resolve));
  finish(new Error("two.txt:1: no"));
  await runs(3);
  expect(sent()).toEqual([mistake("two.txt:1: no")]);
  finish();
  await until(() => sent().length > 1);
  expect(sent().slice(1)).toEqual([{ type: "full-reload" }]);
});
