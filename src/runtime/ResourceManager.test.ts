/*
 * Checks which requests share one resource, when loading counts as finished, and which owner's end
 * releases a resource. Each test starts with a new manager whose current owner is the system
 * context, and creates scene contexts where it needs them. File requests stay pending until
 * `failFiles` ends them, so a test decides the order in which sounds finish. Nothing calls
 * `update` in the background: "loaded" can only be emitted when a test calls it.
 */
import { beforeEach, expect, it, vi } from "vitest";
import { provideFiles } from "../../tests/testFiles";
import type { AudioBuffer } from "../engine/audio/AudioBuffer";
import { Bitmap } from "../engine/graphics/Bitmap";
import { dataCache } from "../engine/platform/Data";
import { provide } from "../services";
import { AudioManager } from "./AudioManager";
import { createParameters } from "./parameters";
import { ResourceManager } from "./ResourceManager";

let resources: ResourceManager;
let loaded: number;

/** Callbacks that make a pending file request fail, by path. A failed file counts as loaded. */
const files: Record<string, () => void> = {};

provideFiles(
  (path) =>
    new Promise((resolve) => {
      files[path] = () => resolve(undefined);
    }),
);

async function failFiles(...names: string[]): Promise<void> {
  // The sound must have been requested before, since the request is what stores the callback.
  // Otherwise this call throws.
  for (const name of names) files[`resources/${name}.wav`]();
  // The timeout runs after the promise callbacks that are already queued, so the sounds have seen
  // the failure when the test continues.
  await new Promise((resolve) => setTimeout(resolve));
}

beforeEach(() => {
  resources = new ResourceManager();
  // `AudioManager` is needed even without playback, because releasing a sound passes it to
  // `disposeBuffer`.
  provide({ $PARAMS: createParameters(), ResourceManager: resources, AudioManager: new AudioManager() });
  vi.spyOn(console, "error").mockImplementation(() => {});
  loaded = 0;
  resources.events.on("loaded", () => loaded++);
});

it('each path has a single resource, and "loaded" is emitted once when nothing is pending', async () => {
  const first = resources.getAudioBuffer("a");
  expect(resources.getAudioBuffer("a")).toBe(first);
  resources.getAudioBuffer("b");
  await failFiles("b");
  // "b" is dropped from the pending list, but "a" is still in it, so no event follows.
  resources.update();
  expect([resources.resourcesLoaded, loaded]).toEqual([false, 0]);
  await failFiles("a");
  resources.update();
  // The second call finds `resourcesLoaded` already true and returns before the emit, so the count
  // stays at 1.
  resources.update();
  expect([resources.resourcesLoaded, loaded]).toEqual([true, 1]);
  resources.getAudioBuffer("c");
  await failFiles("c");
  resources.update();
  expect(loaded).toBe(2);
});

it("no scene waits for a sound with an empty entry in the resource list", () => {
  dataCache.RESOURCES = { uid: "RESOURCES", items: { resources: { silence: [] } } };
  const silence = resources.getAudioBuffer("silence");
  // `dataCache` is shared by the tests, so the entry is removed before an assertion can throw.
  delete dataCache.RESOURCES;
  expect([silence.loaded, silence.error, resources.resourcesLoaded]).toEqual([true, true, true]);
});

it("a custom bitmap is created once, on its first use", () => {
  const create = vi.fn(() => ({}) as Bitmap);
  resources.setCustomBitmap("$map", create);
  expect(create).not.toHaveBeenCalled();
  expect(resources.getBitmap("$map")).toBe(resources.getCustomBitmap("$map"));
  expect(create).toHaveBeenCalledOnce();
});

it("a scene releases the resources that no other scene uses", () => {
  const system = resources.getAudioBuffer("system");
  const kept = resources.createContext();
  resources.context = kept;
  const shared = resources.getAudioBuffer("shared");
  resources.context = resources.createContext();
  const own = resources.getAudioBuffer("own");
  resources.getAudioBuffer("shared");
  // The system context already owns this path, so it stays the owner and the scene does not become
  // one.
  resources.getAudioBuffer("system");
  const areDisposed = (): boolean[] =>
    [system, shared, own].map((resource: AudioBuffer) => resource.disposed);

  // "shared" survives because `kept` still owns it. "own" has no second owner.
  resources.dispose();
  expect(areDisposed()).toEqual([false, false, true]);
  expect(resources.context).toBe(resources.systemContext);
  expect(resources.getAudioBuffer("own")).not.toBe(own);

  resources.context = kept;
  resources.dispose();
  expect(areDisposed()).toEqual([false, true, true]);
});

it("a resource that was released while loading is no longer pending", () => {
  resources.context = resources.createContext();
  resources.getAudioBuffer("slow");
  resources.dispose();
  resources.update();
  expect(resources.resourcesLoaded).toBe(true);
});

it("a custom bitmap is found by its path once it is set, and a path without a file name has no bitmap", () => {
  // Both calls return before a request is made, so nothing becomes pending.
  expect([resources.getBitmap("$snapshot"), resources.getBitmap("Graphics/Pictures/")]).toEqual([null, null]);
  expect(resources.resourcesLoaded).toBe(true);
  for (const key of ["$snapshot", "mine", "Graphics/Pictures/door"]) {
    const bitmap = {} as Bitmap;
    resources.setCustomBitmap(key, bitmap);
    expect(resources.getBitmap(key)).toBe(bitmap);
  }
});

it("a missing sound is requested once in each scene, and again for the system context", async () => {
  const requestAsSystem = (): AudioBuffer => {
    let sound: AudioBuffer | undefined;
    resources.withContext(null, () => {
      sound = resources.getAudioBuffer("bell");
    });
    return sound!;
  };
  resources.context = resources.createContext();
  const lost = requestAsSystem();
  await failFiles("bell");
  // A scene gets the failed sound back unchanged. Only a call with the system context as current
  // owner replaces it.
  expect(resources.getAudioBuffer("bell")).toBe(lost);
  const found = requestAsSystem();
  expect(found).not.toBe(lost);
  resources.dispose();
  expect([found.disposed, requestAsSystem() === found]).toEqual([false, true]);
});

it("the paths in a saved game are added to the resources of the scene", () => {
  const cached = resources.getAudioBuffer("saved");
  resources.context = resources.createContext();
  const own = resources.getAudioBuffer("own");
  // "saved" takes the existing sound from the cache, while "" and "gone" are kept with null. Paths
  // keep their insertion order, so "own" comes first.
  resources.context.fromDataBundle(["saved", "", "gone"], resources.resourcesByPath);
  expect(resources.context.toDataBundle()).toEqual(["own", "saved", "", "gone"]);
  resources.dispose();
  expect([own.disposed, cached.disposed]).toEqual([true, false]);
});

it("the current scene's bitmaps and sounds can be released separately, and those of the system context at the end", () => {
  const system = resources.getAudioBuffer("system");
  resources.context = resources.createContext();
  const own = resources.getAudioBuffer("own");
  expect(resources.context.resources).toEqual([{ name: "own", data: own }]);
  // Objects with this prototype pass the `instanceof Bitmap` check in `disposeBitmaps` without
  // running the constructor.
  const nameless = [1, 2].map(() => Object.assign(Object.create(Bitmap.prototype), { dispose: vi.fn() }));
  resources.addCustomBitmap(nameless[0]);
  resources.context.add("", nameless[1]);
  resources.disposeBitmaps();
  expect(nameless.map(({ dispose }) => dispose.mock.calls.length)).toEqual([1, 1]);
  expect(own.disposed).toBe(false);
  resources.disposeAudio();
  expect([own.disposed, system.disposed]).toEqual([true, false]);
  // This switches owners without releasing the scene, so the next `dispose` ends the system
  // context itself.
  resources.context = null;
  resources.dispose();
  expect([system.disposed, Object.keys(resources.resourcesByPath)]).toEqual([true, []]);
});
