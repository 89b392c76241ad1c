/*
 * Builds the path of each listed picture and keeps those without a PNG file, so a failure prints
 * the missing paths themselves.
 */
import { existsSync } from "node:fs";
import { expect, test } from "vitest";
import { pictures, unlistedPictures } from "./pictures";

test("every picture that the game may name has its file", () => {
  const files = [pictures, unlistedPictures].flatMap((folders) =>
    Object.entries(folders).flatMap(([folder, names]) =>
      names.map((name: string) => `${folder}/${name}.png`),
    ),
  );
  expect(files.filter((file) => !existsSync(`public/resources/Graphics/${file}`))).toEqual([]);
});
