import { mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { mkdir } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import { createServer, type ViteDevServer } from "vite";
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { documents } from "./documentsPlugin";

let root: string;
let server: ViteDevServer;
let finish: (error?: Error) => void;
const compile = vi.fn(
  () =>
    new Promise<void>((resolve, reject) => {
      finish = (error) => (error ? reject(error) : resolve());
    }),
);

const write = (file: string): void => writeFileSync(path.join(root, file), `${Math.random()}`);
const runs = (count: number) => vi.waitFor(() => expect(compile).toHaveBeenCalledTimes(count), 10_000);

beforeEach(async () => {
  root = mkdtempSync(path.join(tmpdir(), "documents-"));
  await mkdir(path.join(root, "game/story"), { recursive: true });
  write("game/story/one.txt");
  compile.mockClear();
  server = await createServer({
    root,
    configFile: false,
    logLevel: "silent",
    plugins: [documents(compile)],
  });
  const watched = () => server.watcher.getWatched()[path.join(root, "game/story")];
  await vi.waitFor(() => expect(watched()).toEqual(["one.txt"]));
});

afterEach(async () => {
  await server.close();
  rmSync(root, { recursive: true });
});

it("shows a changed or new story at once, and keeps the page while it has a fault", async () => {
  const reload = vi.spyOn(server.ws, "send").mockImplementation(() => {});
  write("game/story/one.txt");
  await runs(1);
  // While the first change is being compiled.
  write("game/story/two.txt");
  write("game/story/three.txt");
  await new Promise((resolve) => server.watcher.once("add", resolve));
  finish(new Error("unknown label"));
  await runs(2);
  expect(reload).not.toHaveBeenCalled();
  finish();
  await vi.waitFor(() => expect(reload).toHaveBeenCalledExactlyOnceWith({ type: "full-reload" }));
});
