/*
 * Runs DataManager against packaged files that exist only in memory. Before each test a new
 * manager requests the index and waits for it, after which the request log is emptied, so the
 * tests see only their own requests. The "loaded" spy keeps its one call for the index, which
 * later counts include. Files arrive asynchronously, and only `update` emits the event, so tests
 * go through `waitForFiles` before they look at results. The last test imports the modules anew to
 * start with preloaded documents.
 */
import { beforeEach, describe, expect, it, type Mock, vi } from "vitest";
import { provideFiles, requestedPaths } from "../../tests/testFiles";
import { dataCache } from "../engine/platform/Data";
import { provide } from "../services";
import { DataManager } from "./DataManager";
import { createParameters } from "./parameters";

/** Contents of the packaged files by path. All other files are missing. */
const files: Record<string, string | undefined> = {};
/** Wrong responses in the browser's cache, by address. */
const cachedResponses: Record<string, string | undefined> = {};
// An address with a query, such as "data/A.data?x", misses the entry "data/A.data" in
// `cachedResponses` and gets the packaged file instead.
provideFiles((address) => cachedResponses[address] ?? files[address.split("?")[0]!]);

const documentFile = (uid: string, items: object): string =>
  `GS.dataCache['${uid}'] = ${JSON.stringify({ uid, items })};\n`;

let manager: DataManager;
let loaded: Mock<() => void>;

async function waitForFiles(): Promise<void> {
  await new Promise((resolve) => setTimeout(resolve));
  manager.update();
}

const report = vi.spyOn(console, "error").mockImplementation(() => {});

beforeEach(async () => {
  report.mockClear();
  provide({ $PARAMS: createParameters() });
  // The cache belongs to the module and outlives a test, so it is emptied in place.
  for (const uid of Object.keys(dataCache)) delete dataCache[uid];
  const summary = (type: string, name: string) => ({ items: { type, name } });
  // B stands before A, so that index order differs from alphabetical order.
  const index = { B: summary("scene", "second"), A: summary("scene", "first"), C: summary("chapter", "one") };
  files["data/SUMMARIES.data"] = documentFile("SUMMARIES", index);
  files["data/A.data"] = documentFile("A", { type: "scene", name: "first", commands: ["é"] });
  files["data/B.data"] = 'alert("run me")';
  files["data/C.data"] = documentFile("another", {});
  manager = new DataManager();
  loaded = vi.fn();
  manager.events.on("loaded", loaded);
  // Until the index has loaded, `getDocument` creates a document for any uid, so null for unknown
  // uids depends on this step.
  manager.getDocument("SUMMARIES");
  await waitForFiles();
  requestedPaths.length = 0;
});

describe("DataManager", () => {
  it("returns a document with the fields from the list of all documents, and adds the others when its file has loaded", async () => {
    const document = manager.getDocument("A");
    expect([document?.items, document?.loaded]).toEqual([{ type: "scene", name: "first" }, false]);
    expect(manager.getDocument("A")).toBe(document);
    await waitForFiles();
    // The load callback replaces `items` on the same object, so callers can keep the reference.
    expect([document?.items.commands, document?.loaded]).toEqual([["é"], true]);
    expect(requestedPaths).toEqual(["data/A.data"]);
    expect(loaded).toHaveBeenCalledTimes(2);
  });

  it("finds documents by type, in the order of the list of all documents", () => {
    expect(manager.getDocumentsByType("scene").map(({ uid }) => uid)).toEqual(["B", "A"]);
    expect(manager.getDocumentByType("scene")?.uid).toBe("B");
    expect([manager.getDocumentsByType("map"), manager.getDocumentByType("map")]).toEqual([[], null]);
  });

  it("counts an unusable document as loaded and never runs its text", async () => {
    const [missing, script, misplaced] = [
      manager.getDocument("D"),
      manager.getDocument("B"),
      manager.getDocument("C"),
    ];
    await waitForFiles();
    expect(missing).toBeNull();
    expect([script?.loaded, script?.error?.message]).toEqual([true, "the file holds no document"]);
    expect(misplaced?.error?.message).toBe('the file holds document "another"');
    // B and C are reported. D is not in the index, so it returns null before any loading.
    expect(report).toHaveBeenCalledTimes(2);
    expect(loaded).toHaveBeenCalledTimes(2);
  });

  it("loads an unusable document again, and at once if the browser's cache may be wrong", async () => {
    cachedResponses["data/A.data"] = "<title>Log in to this Wi-Fi</title>";
    const documents = ["A", "B"].map((uid) => manager.getDocument(uid));
    await waitForFiles();
    // Removed only after the wait, so A must have got its contents while the wrong response was
    // still in place.
    delete cachedResponses["data/A.data"];
    expect(documents.map((document) => document?.error?.message)).toEqual([
      undefined,
      "the file holds no document",
    ]);
    files["data/B.data"] = documentFile("B", { type: "scene", name: "second", commands: ["è"] });
    // 3000 ms ahead exceeds the retry delay of 2000 ms, so the next request for B loads it again.
    const later = vi.spyOn(performance, "now").mockReturnValue(performance.now() + 3000);
    expect(manager.getDocument("B")?.loaded).toBe(false);
    await waitForFiles();
    later.mockRestore();
    expect(documents.map((document) => document?.items.commands)).toEqual([["é"], ["è"]]);
    expect(documents[1]?.error).toBeUndefined();
  });
});

it("preloaded documents are available at once, others are loaded once from the pack or their own file", async () => {
  // The static imports keep their old instances after this, hence the dynamic imports below.
  vi.resetModules();
  const summary = { items: { type: "scene" } };
  files["data/scenes.json"] = JSON.stringify({ B: { uid: "B", items: { commands: ["packed"] } } });
  const { provide: provideAnew } = await import("../services");
  provideAnew({ $PARAMS: createParameters() });
  const { Data, preloadedDocuments } = await import("../engine/platform/Data");
  preloadedDocuments.set("SUMMARIES", { uid: "SUMMARIES", items: { A: summary, B: summary } });
  manager = new (await import("./DataManager")).DataManager();
  manager.events.on("loaded", loaded);
  loaded.mockClear();
  requestedPaths.length = 0;
  // A preloaded document calls back during `load`, so `documentsLoaded` never becomes false, yet
  // the event is still due.
  expect([manager.getDocument("SUMMARIES")?.loaded, manager.documentsLoaded]).toEqual([true, true]);
  for (let frame = 0; frame < 2; frame++) manager.update();
  expect(loaded).toHaveBeenCalledOnce();
  const prefetched = vi.fn();
  Data.load("A", prefetched);
  const documents = ["A", "B"].map((uid) => manager.getDocument(uid));
  expect(manager.documentsLoaded).toBe(false);
  await waitForFiles();
  expect(documents.map((document) => document?.items.commands)).toEqual([["é"], ["packed"]]);
  // A is already loaded: the callback runs a second time, but no second request appears below.
  Data.load("A", prefetched);
  await waitForFiles();
  expect(prefetched).toHaveBeenCalledTimes(2);
  expect(requestedPaths).toEqual(["data/scenes.json", "data/A.data"]);
});
