/*
 * Starts a real Vite server in a temporary folder and replaces only the compilation, so that the
 * test decides when each run ends and whether it fails. A written file reaches the plugin through
 * the server's watcher, and the plugin's answer is read from the messages it sends to the page.
 * The variables below are set anew before each test.
 */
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
/**
 * Ends the latest run, since each call of `compile` replaces it. Wait for the run with
 * `waitForRuns` first.
 */
let finishCompiling: (error?: Error) => void;
const compile = vi.fn<() => Promise<void>>();

const write = (file: string): void => writeFileSync(path.join(root, file), `${Math.random()}`);
const waitForRuns = async (count: number): Promise<void> => {
  await until(() => compile.mock.calls.length >= count);
  // `until` also accepts more runs than expected; this line does not.
  expect(compile).toHaveBeenCalledTimes(count);
};

/** Starts the server with a mistake in the story. Later compilations end when the test calls `finishCompiling`. */
beforeEach(async () => {
  // The watcher reports real paths: a Mac's temporary folder is behind a link, and Windows may shorten its name.
  root = realpathSync.native(mkdtempSync(path.join(tmpdir(), "documents-")));
  await mkdir(path.join(root, "game/story"), { recursive: true });
  write("game/story/one.txt");
  // The server waits for the first compilation, so this one must end by itself.
  compile.mockReset().mockRejectedValueOnce(new Error("one.txt:1: no"));
  compile.mockImplementation(
    () =>
      new Promise((resolve, reject) => (finishCompiling = (error) => (error ? reject(error) : resolve()))),
  );
  server = await createServer({
    root,
    configFile: false,
    logLevel: "silent",
    server: { port: 0 },
    plugins: [documents(compile)],
  });
  const watched = () => server.watcher.getWatched()[path.join(root, "game/story")];
  // A change could go unnoticed if the test wrote the file before the watcher knew it.
  await until(() => watched()?.includes("one.txt"));
});

afterEach(async () => {
  await server.close();
  rmSync(root, { recursive: true });
});

it("the server starts despite a mistake in the story, and the page shows later mistakes until they are corrected", async () => {
  // The spy starts after the first failure, so that error is not among the recorded messages.
  const send = vi.spyOn(server.ws, "send").mockImplementation(() => {});
  const sent = () => send.mock.calls.map(([payload]) => payload as unknown);
  const errorPayload = (message: string) => ({ type: "error", err: { message, stack: "" } });

  write("game/story/one.txt");
  await waitForRuns(2);
  // These files change while the first change is still being compiled.
  write("game/story/two.txt");
  write("game/story/three.txt");
  // The plugin must notice a change before run 2 ends. Both new files then share run 3.
  await new Promise((resolve) => server.watcher.once("add", resolve));
  finishCompiling(new Error("two.txt:1: no"));
  await waitForRuns(3);
  // No wait is needed, because the plugin sends the error of run 2 before it starts run 3.
  expect(sent()).toEqual([errorPayload("two.txt:1: no")]);
  finishCompiling();
  await until(() => sent().length > 1);
  expect(sent().slice(1)).toEqual([{ type: "full-reload" }]);
});
