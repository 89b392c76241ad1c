/*
 * Runs `writeSmallerPictures` repeatedly on one picture in a temporary folder: first with no copy,
 * then unchanged, repainted and finally damaged. The steps build on each other, so their order
 * matters.
 */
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
import { until } from "../../tests/until";
import { isNewer } from "../projectFiles";
import { writeSmallerPictures } from "./smallerPictures";

test("a smaller copy is updated with its picture and deleted when it is unused, and a damaged picture causes an error", async () => {
  const root = mkdtempSync(path.join(tmpdir(), "pictures-"));
  onTestFinished(() => rmSync(root, { recursive: true }));
  const picture = `${root}/place.png`;
  const paint = async (width: number) => {
    const image = { create: { width, height: 8, channels: 3, background: "teal" } } as const;
    await sharp(image).png().toFile(picture);
    // A copied or moved picture may keep an old modification time.
    utimesSync(picture, 0, 0);
    // Waits until new files get a later time, because files that are written in quick succession may have the same
    // time.
    await until(() => {
      writeFileSync(`${root}/later`, "");
      return isNewer(`${root}/later`, picture);
    });
  };
  const wanted = [{ picture: "place.png", copy: "data/place.webp" }];
  const widthOfCopy = async () => (await sharp(readFileSync(`${root}/data/place.webp`)).metadata()).width;

  mkdirSync(`${root}/data`);
  // No wanted copy has this name, so the first run must delete it.
  writeFileSync(`${root}/data/left.webp`, "");
  await paint(10);
  await writeSmallerPictures(wanted, root);
  expect(readdirSync(`${root}/data`)).toEqual(["place.webp"]);
  // An equal modification time after the second run shows that the copy was skipped, not written
  // again.
  const first = statSync(`${root}/data/place.webp`).mtimeMs;
  await writeSmallerPictures(wanted, root);
  expect(statSync(`${root}/data/place.webp`).mtimeMs).toBe(first);

  // The picture's modification time is 0 again, so comparing only modification times would keep
  // the old copy with a width of 10.
  await paint(20);
  await writeSmallerPictures(wanted, root);
  expect(await widthOfCopy()).toBe(20);

  // The signature and header of a PNG file take 33 bytes, so 60 bytes keep the header but cut off
  // the pixels.
  writeFileSync(picture, readFileSync(picture).subarray(0, 60));
  await expect(writeSmallerPictures(wanted, root)).rejects.toThrow("place.png is damaged");
});
