import { expect, it } from "vitest";
import { provideFiles } from "../../tests/testFiles";
import { openTestScreen } from "../../tests/testScreen";
import { until } from "../../tests/until";
import { Bitmap } from "../engine/graphics/Bitmap";
import { Color } from "../engine/platform/Color";
import { isOffline } from "../engine/platform/readFile";
import { ResourceManager } from "../services";

/** A picture of its own for each colour. */
function pictureAddress(color: string): string {
  const canvas = document.createElement("canvas");
  const surface = canvas.getContext("2d")!;
  surface.fillStyle = color;
  surface.fillRect(0, 0, 10, 10);
  return canvas.toDataURL();
}

const load = (): Promise<unknown> =>
  until(() => {
    ResourceManager.update();
    return ResourceManager.resourcesLoaded;
  });

it("hands pictures on from scene to scene without loading them again", async () => {
  openTestScreen();
  const [door, window, garden] = ["red", "green", "blue"].map(pictureAddress);
  ResourceManager.context = ResourceManager.createContext();
  const [first, second] = [door, window].map((path) => ResourceManager.getBitmap(path));
  await load();
  ResourceManager.release(ResourceManager.context);

  ResourceManager.context = ResourceManager.createContext();
  expect(ResourceManager.getBitmap(door)).toBe(first);
  expect(ResourceManager.resourcesLoaded).toBe(true);
  ResourceManager.getBitmap(garden);
  await load();
  ResourceManager.releaseLeftovers();
  expect([first?.disposed, second?.disposed]).toEqual([false, true]);
  expect(ResourceManager.getBitmap(window)).not.toBe(second);
});

it("gives a picture in other colours as a picture of its own", async () => {
  openTestScreen();
  const door = pictureAddress("#f00");
  const [red, green] = [0, 120].map((hue) => ResourceManager.getBitmap(door, hue));
  await load();
  expect([red, green].map((bitmap) => bitmap?.getPixel(5, 5).toString())).toEqual([
    new Color(255, 0, 0).toString(),
    new Color(0, 255, 0).toString(),
  ]);
  expect(ResourceManager.getBitmap(door, 120)).toBe(green);
});

it("has pictures ready before a scene asks for them, and lets go what is not needed after all", async () => {
  const file = await (await fetch(pictureAddress("red"))).arrayBuffer();
  provideFiles((path) => (path.endsWith(".png") ? file : undefined));
  openTestScreen();
  const paths = ["Graphics/Pictures/door", "Graphics/Pictures/window"];
  ResourceManager.prefetchPictures([...paths, "Graphics/Pictures/garden"]);
  const { resourcesByPath } = ResourceManager;
  await until(() => {
    ResourceManager.update();
    return paths.every((path) => resourcesByPath[path]?.loaded);
  });
  const [door, window] = paths.map((path) => resourcesByPath[path]);
  expect(ResourceManager.getBitmap(paths[0])).toBe(door);
  expect(ResourceManager.resourcesLoaded).toBe(true);
  ResourceManager.prefetchPictures([]);
  expect([door?.disposed, window?.disposed]).toEqual([false, true]);
});

it("gives the room on the GPU to what comes first, also when something else has it", async () => {
  const file = await (await fetch(pictureAddress("red"))).arrayBuffer();
  provideFiles((path) => (path.endsWith(".png") ? file : undefined));
  openTestScreen();
  const [menu, ...places] = Array.from({ length: 9 }, (_, index) => `Graphics/Pictures/${index}`);
  const { resourcesByPath } = ResourceManager;
  const arrive = (paths: string[]): Promise<unknown> =>
    until(() => {
      ResourceManager.update();
      return paths.every((path) => resourcesByPath[path]?.loaded);
    });
  ResourceManager.prefetchPictures([menu]);
  await arrive([menu]);
  ResourceManager.prefetchPictures([...places, menu]);
  expect(resourcesByPath[menu]).toBeUndefined();
  await arrive(places);
});

it("holds no picture for scenes that the story has passed while the file was on its way", async () => {
  const file = await (await fetch(pictureAddress("red"))).arrayBuffer();
  provideFiles((path) => (path.endsWith(".png") ? file : undefined));
  openTestScreen();
  await load();
  const [door, window] = ["Graphics/Pictures/door", "Graphics/Pictures/window"];
  ResourceManager.prefetchPictures([door]);
  ResourceManager.update();
  ResourceManager.prefetchPictures([window]);
  const { resourcesByPath } = ResourceManager;
  await until(() => {
    ResourceManager.update();
    return resourcesByPath[window]?.loaded;
  });
  expect(resourcesByPath[door]).toBeUndefined();
});

it("goes on having pictures ready when the line is back", async () => {
  const file = await (await fetch(pictureAddress("red"))).arrayBuffer();
  let isLineGone = true;
  provideFiles((path) => {
    if (!path.endsWith(".png")) return undefined;
    return isLineGone ? Promise.reject() : file;
  });
  openTestScreen();
  await load();
  const gate = "Graphics/Pictures/gate";
  ResourceManager.prefetchPictures([gate]);
  ResourceManager.update();
  await until(isOffline);
  isLineGone = false;
  await until(() => {
    ResourceManager.update();
    return ResourceManager.resourcesByPath[gate]?.loaded;
  });
});

it("keeps the file of a picture that has come: it comes again without a line, for several at once", async () => {
  const file = await (await fetch(pictureAddress("red"))).arrayBuffer();
  let isLineGone = false;
  provideFiles(() => (isLineGone ? Promise.reject() : file));
  openTestScreen();
  const show = async (): Promise<boolean> => {
    const picture = new Bitmap("Graphics/Pictures/pond");
    await until(() => picture.loaded);
    return !picture.error;
  };
  expect(await show()).toBe(true);
  isLineGone = true;
  expect(await Promise.all([show(), show()])).toEqual([true, true]);
});
