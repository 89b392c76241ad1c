import { readdirSync } from "node:fs";
import { type BackgroundName, pictures, unlistedPictures } from "../../game/names/pictures";

type Folder = "Backgrounds" | "Characters" | "Icons" | "Pictures";

const found = new Map<Folder, ReadonlySet<string>>();

/** The pictures that a folder below `resources/Graphics` really holds, without their ending. */
export function pictureFiles(folder: Folder): ReadonlySet<string> {
  if (!found.has(folder)) {
    const files = readdirSync(`public/resources/Graphics/${folder}`);
    found.set(
      folder,
      new Set(files.filter((file) => file.endsWith(".png")).map((file) => file.slice(0, -4))),
    );
  }
  return found.get(folder)!;
}

/** Every place that a scene may show. */
export const backgroundNames = (): BackgroundName[] => [...pictureFiles("Backgrounds")] as BackgroundName[];

/** What the game names and does not ship. */
export function missingPictures(): string[] {
  return [pictures, unlistedPictures].flatMap((folders) =>
    (Object.entries(folders) as [Folder, readonly string[]][]).flatMap(([folder, names]) => {
      const files = pictureFiles(folder);
      const missing = names.filter((name) => !files.has(name));
      return missing.map(
        (name) => `public/resources/Graphics/${folder}/${name}.png is missing; npm run pictures paints it`,
      );
    }),
  );
}
