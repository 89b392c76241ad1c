/*
 * Checks how resource keys become file paths, going through the real resource list, platform
 * detection and parameters rather than mocks. `beforeAll` puts a small list into the shared
 * `dataCache`, with one entry for each case that the lookup distinguishes. Each test then calls
 * `detectPlatform` itself, because the preferred formats and the root folder depend on the
 * detected platform.
 */
import { afterEach, beforeAll, describe, expect, it } from "vitest";
import { createParameters } from "../../runtime/parameters";
import { provide } from "../../services";
import { dataCache } from "./Data";
import { audioPath, imagePath, videoPath } from "./filePaths";
import { hosts } from "./hosts";
import { detectPlatform, Platform } from "./Platform";

const CHROME = "Mozilla/5.0 AppleWebKit/537.36 Chrome/120 Safari/537.36";
const IPHONE = "Mozilla/5.0 (iPhone) AppleWebKit/605 Version/17 Safari/604";

beforeAll(() => {
  provide({ $PARAMS: createParameters() });
  const resources = {
    "Graphics/Pictures/title": ".png",
    "Graphics/Pictures/title_jp": ".webp",
    "Graphics/Fonts/metal": ".fnt",
    "Movies/both": [".webm", ".mp4"],
    "Movies/old": [".mov"],
    "Audio/Sounds/ring": [".ogg", ".m4a"],
    "Audio/Sounds/door": [],
  };
  dataCache.RESOURCES = { uid: "RESOURCES", items: { resources } };
});

afterEach(() => {
  // `hosts` is shared by the whole program, so a bridge left here would reach the tests that
  // follow.
  delete hosts.phoneBridge;
});

describe("file paths", () => {
  it("use the variant for the player's language", () => {
    detectPlatform(CHROME);
    expect(imagePath("Graphics/Pictures/title", "jp")).toBe("resources/Graphics/Pictures/title_jp.webp");
    // `title_en_US` is not in the list, so the lookup falls back to the plain key.
    expect(imagePath("Graphics/Pictures/title", "en_US")).toBe("resources/Graphics/Pictures/title.png");
    expect(imagePath("Graphics/Fonts/metal")).toBe("resources/Graphics/Fonts/metal.png");
    expect(imagePath("Graphics/Pictures/unlisted")).toBe("resources/Graphics/Pictures/unlisted.png");
  });

  it.each([
    [CHROME, ".webm", ".mov", ".ogg"],
    [IPHONE, ".mp4", ".mov", ".m4a"],
  ])("use a format that the browser plays (%s)", (userAgent, movie, oldMovie, sound) => {
    detectPlatform(userAgent);
    expect(videoPath("Movies/both")).toBe(`resources/Movies/both${movie}`);
    // Neither browser's preferred format is listed, so the first listed extension is used even if
    // the browser may not play it.
    expect(videoPath("Movies/old")).toBe(`resources/Movies/old${oldMovie}`);
    expect(audioPath("Audio/Sounds/ring")).toBe(`resources/Audio/Sounds/ring${sound}`);
    // An empty list means that there is no sound and gives null, while a key without an entry gets
    // the default extension.
    expect(audioPath("Audio/Sounds/door")).toBeNull();
    expect(audioPath("Audio/Sounds/unlisted")).toBe("resources/Audio/Sounds/unlisted.wav");
  });

  it("point to Android's expansion file if the game uses one", () => {
    hosts.phoneBridge = { platformId: "android", onReady: () => {}, readAppFile: () => Promise.reject() };
    detectPlatform(CHROME);
    expect(imagePath("a/b")).toBe("resources/a/b.png");
    const parameters = createParameters();
    parameters.platform.usePlayStoreExpansionFile = true;
    provide({ $PARAMS: parameters });
    // The root is chosen at each call, so the new parameters take effect without detecting the
    // platform again.
    expect(imagePath("a/b")).toBe("content://com.Veyla.game/resources/a/b.png");
    expect(Platform.isWeb).toBe(false);
  });
});
