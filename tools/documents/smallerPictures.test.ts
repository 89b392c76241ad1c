import {
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  statSync,
  utimesSync,
  writeFileSync,
} from "node:fs";
import { tmpdir } from "node:os";
import path from "node:path";
import sharp from "sharp";
import { expect, onTestFinished, test } from "vitest";
import { writeSmallerPictures } from "./smallerPictures";

test("a copy follows its picture, and goes when nobody wants it any more; a damaged picture is named", async () => {
  const root = mkdtempSync(path.join(tmpdir(), "pictures-"));
  onTestFinished(() => rmSync(root, { recursive: true }));
  // Files that are written at once may have the same time.
  const paint = async (width: number, time: number) => {
    const place = { create: { width, height: 8, channels: 3, background: "teal" } } as const;
    await sharp(place).png().toFile(`${root}/place.png`);
    utimesSync(`${root}/place.png`, time, time);
  };
  const wanted = [{ picture: "place.png", copy: "data/place.webp" }];
  const widthOfCopy = async () => (await sharp(`${root}/data/place.webp`, {}).metadata()).width;

  mkdirSync(`${root}/data`);
  writeFileSync(`${root}/data/left.webp`, "");
  await paint(10, 0);
  await writeSmallerPictures(wanted, root);
  expect(readdirSync(`${root}/data`)).toEqual(["place.webp"]);
  const first = statSync(`${root}/data/place.webp`).mtimeMs;
  await writeSmallerPictures(wanted, root);
  expect(statSync(`${root}/data/place.webp`).mtimeMs).toBe(first);

  const later = first / 1000 + 2;
  await paint(20, later);
  await writeSmallerPictures(wanted, root);
  expect(await widthOfCopy()).toBe(20);

  writeFileSync(`${root}/place.png`, readFileSync(`${root}/place.png`).subarray(0, 60));
  utimesSync(`${root}/place.png`, later, later);
  await expect(writeSmallerPictures(wanted, root)).rejects.toThrow("place.png cannot be read to its end");
});
