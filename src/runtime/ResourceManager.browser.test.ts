/*
 * Runs the real `ResourceManager` in a browser and checks how pictures are shared between scenes,
 * prefetched, released and recovered after a lost connection. Pictures come from data URLs or from
 * files that the tests provide. Loading advances while `ResourceManager.update` is called, so the
 * tests call it repeatedly, as the game does once a frame. A scene is represented by a context:
 * pictures requested while it is current belong to it, and `resourcesLoaded` tells whether the
 * scene can start.
 */
import { expect, it, vi } from "vitest";
import { provideFiles } from "../../tests/testFiles";
import { openTestScreen } from "../../tests/testScreen";
import { until } from "../../tests/until";
import { Bitmap } from "../engine/graphics/Bitmap";
import { Color } from "../engine/platform/Color";
import { isOffline } from "../engine/platform/readFile";
import { ResourceManager } from "../services";

/** Returns the data URL of a picture in one colour. */
function pictureAddress(color: string): string {
  const canvas = document.createElement("canvas");
  const surface = canvas.getContext("2d")!;
  surface.fillStyle = color;
  surface.fillRect(0, 0, 10, 10);
  return canvas.toDataURL();
}

/** Provides the same file for all pictures. Requests fail while `isLost` of the returned connection is true. */
async function providePictures(): Promise<{ isLost: boolean }> {
  // Returned to the test as an object, so that changing `isLost` later also affects the requests
  // that follow.
  const connection = { isLost: false };
  const file = await (await fetch(pictureAddress("red"))).arrayBuffer();
  provideFiles((path) => {
    // Undefined means that the file does not exist, whereas the rejected promise below acts as a
    // failed connection. The two lead to different behavior, so they must not be mixed up.
    if (!path.endsWith(".png")) return undefined;
    return connection.isLost ? Promise.reject() : file;
  });
  return connection;
}

const load = (): Promise<unknown> =>
  until(() => {
    // Has to run on each check, since waiting alone does not finish the loading.
    ResourceManager.update();
    return ResourceManager.resourcesLoaded;
  });

it("pictures that the next scene also uses are not loaded again", async () => {
  openTestScreen();
  // Different colors give different data URLs, so these count as three separate pictures.
  const [door, window, garden] = ["red", "green", "blue"].map(pictureAddress);
  ResourceManager.context = ResourceManager.createContext();
  const [first, second] = [door, window].map((path) => ResourceManager.getBitmap(path));
  await load();
  // Gives up the first scene's pictures but does not dispose them yet. The next scene can
  // therefore take over the door.
  ResourceManager.release(ResourceManager.context);

  ResourceManager.context = ResourceManager.createContext();
  expect(ResourceManager.getBitmap(door)).toBe(first);
  expect(ResourceManager.resourcesLoaded).toBe(true);
  ResourceManager.getBitmap(garden);
  await load();
  // Has to follow the new scene's requests. The door was requested again and stays, while the
  // window was not and is disposed.
  ResourceManager.releaseLeftovers();
  expect([first?.disposed, second?.disposed]).toEqual([false, true]);
  expect(ResourceManager.getBitmap(window)).not.toBe(second);
});

it.each([
  ["a file", pictureAddress("#f00")],
  ["a custom bitmap", "$door"],
])("a hue gives a separate picture of %s in other colors", async (_source, door) => {
  openTestScreen();
  const custom = new Bitmap(10, 10, 1.5);
  custom.fillRect(0, 0, 10, 10, new Color(255, 0, 0));
  ResourceManager.setCustomBitmap("$door", custom);
  // Turning the hue of red by 120 degrees gives green, and 0 leaves it red.
  const [red, green] = [0, 120].map((hue) => ResourceManager.getBitmap(door, hue));
  await load();
  expect([red, green].map((bitmap) => bitmap?.getPixel(5, 5).toString())).toEqual([
    new Color(255, 0, 0).toString(),
    new Color(0, 255, 0).toString(),
  ]);
  // The hue is part of what identifies a picture: the same path and hue give the same bitmap
  // again.
  expect(ResourceManager.getBitmap(door, 120)).toBe(green);
});

it("prefetched pictures are ready when a scene requests them, and are released if none does", async () => {
  await providePictures();
  openTestScreen();
  const paths = ["Graphics/Pictures/door", "Graphics/Pictures/window"];
  ResourceManager.prefetchPictures([...paths, "Graphics/Pictures/garden"]);
  const { resourcesByPath } = ResourceManager;
  await until(() => {
    // Several frames pass before a file arrives.
    for (let frame = 0; frame < 5; frame++) ResourceManager.update();
    return paths.every((path) => resourcesByPath[path]?.loaded);
  });
  const [door, window] = paths.map((path) => resourcesByPath[path]);
  expect(ResourceManager.getBitmap(paths[0])).toBe(door);
  // Checked without another update, so the prefetched picture has to be ready at once.
  expect(ResourceManager.resourcesLoaded).toBe(true);
  // An empty queue releases what was only prefetched. The door now belongs to the scene and
  // survives, but the window does not.
  ResourceManager.prefetchPictures([]);
  expect([door?.disposed, window?.disposed]).toEqual([false, true]);
});

it("the first pictures of the queue are prefetched to the GPU, even if others have to be released", async () => {
  await providePictures();
  openTestScreen();
  // Picture 0 becomes `menu`, and pictures 1 to 8 become `places`.
  const [menu, ...places] = Array.from({ length: 9 }, (_, index) => `Graphics/Pictures/${index}`);
  const { resourcesByPath } = ResourceManager;
  const loadPrefetched = (paths: string[]): Promise<unknown> =>
    until(() => {
      ResourceManager.update();
      return paths.every((path) => resourcesByPath[path]?.loaded);
    });
  ResourceManager.prefetchPictures([menu]);
  await loadPrefetched([menu]);
  ResourceManager.prefetchPictures([...places, menu]);
  // The menu picture is still in the queue, but behind eight others, so it has to make room
  // although it had already loaded.
  expect(resourcesByPath[menu]).toBeUndefined();
  await loadPrefetched(places);
});

it("a prefetched file that arrives after the queue has changed does not become a picture", async () => {
  await providePictures();
  openTestScreen();
  await load();
  const [door, window] = ["Graphics/Pictures/door", "Graphics/Pictures/window"];
  ResourceManager.prefetchPictures([door]);
  // Starts the request for the door. The queue changes in the next step without any waiting
  // between, so the file can arrive only after the change.
  ResourceManager.update();
  ResourceManager.prefetchPictures([window]);
  const { resourcesByPath } = ResourceManager;
  await until(() => {
    ResourceManager.update();
    return resourcesByPath[window]?.loaded;
  });
  // The door's file may have arrived by now, but it is no longer in the queue and must not take up
  // memory as a picture.
  expect(resourcesByPath[door]).toBeUndefined();
});

it("prefetching continues when the connection is back", async () => {
  const connection = await providePictures();
  connection.isLost = true;
  openTestScreen();
  await load();
  const gate = "Graphics/Pictures/gate";
  ResourceManager.prefetchPictures([gate]);
  ResourceManager.update();
  // Makes sure that the request has really failed before the connection returns. Otherwise the
  // test could pass without any interruption.
  await until(isOffline);
  connection.isLost = false;
  // The queue is not set again: further updates alone have to resume it.
  await until(() => {
    ResourceManager.update();
    return ResourceManager.resourcesByPath[gate]?.loaded;
  });
});

it("pictures that could not be loaded appear when the connection is back, and a scene waits for required ones", async () => {
  const connection = await providePictures();
  connection.isLost = true;
  openTestScreen();
  ResourceManager.context = ResourceManager.createContext();
  const pictures = [
    ResourceManager.getBitmap("Graphics/Pictures/river"),
    ResourceManager.getOptionalBitmap("Graphics/Pictures/optional"),
    ResourceManager.getOptionalBitmap("Graphics/Pictures/required"),
  ];
  // Turns a picture that was requested as optional into one that the scene has to wait for.
  ResourceManager.requireBitmap("Graphics/Pictures/required");
  // A picture that failed also counts as loaded, with `error` set.
  await until(() => pictures.every((picture) => picture?.loaded));
  ResourceManager.update();
  // All three pictures have finished, but the scene still has to wait because the required one has
  // failed.
  expect(ResourceManager.resourcesLoaded).toBe(false);
  connection.isLost = false;
  await load();
  // The scene may continue before the other pictures are repaired, so updates go on until no error
  // is left. The bitmaps are the same objects as before and need no new request.
  await until(() => {
    ResourceManager.update();
    return pictures.every((picture) => !picture?.error);
  });
  // Drops the errors logged by the intended failures. `console.error` must already be a mock,
  // since `vi.mocked` changes only its type.
  vi.mocked(console.error).mockClear();
});

it("an optional picture that failed for another scene does not pause this scene", async () => {
  provideFiles(() => undefined);
  openTestScreen();
  const [path, optionalPath] = ["Graphics/Pictures/missing", "Graphics/Pictures/optional"];
  ResourceManager.context = ResourceManager.createContext();
  // Both pictures fail in the first scene, so the second scene finds them already failed.
  for (const name of [path, optionalPath]) ResourceManager.getBitmap(name);
  await load();
  ResourceManager.context = ResourceManager.createContext();
  ResourceManager.getOptionalBitmap(optionalPath);
  expect(ResourceManager.resourcesLoaded).toBe(true);
  // The same kind of failed picture, requested as a normal one, does make the scene wait.
  ResourceManager.getBitmap(path);
  expect(ResourceManager.resourcesLoaded).toBe(false);
  vi.mocked(console.error).mockClear();
});

it("a picture that has loaded once can be loaded again without a connection", async () => {
  const connection = await providePictures();
  openTestScreen();
  const show = async (): Promise<boolean> => {
    // Created directly rather than through `ResourceManager`, so each call loads a new bitmap
    // instead of getting an existing one.
    const picture = new Bitmap("Graphics/Pictures/pond");
    await until(() => picture.loaded);
    return !picture.error;
  };
  expect(await show()).toBe(true);
  connection.isLost = true;
  // Requests are rejected now, so both bitmaps depend on what was kept from the first load.
  // Loading two at once checks that they can share it.
  expect(await Promise.all([show(), show()])).toEqual([true, true]);
});
