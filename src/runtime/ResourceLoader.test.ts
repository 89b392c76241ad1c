/*
 * Checks which resources `ResourceLoader` requests for commands, layouts and data, without loading
 * anything. The services are replaced by small objects whose loading methods append a path or a
 * label to `requested`. A test describes scenes in `documents` and common events in
 * `commonEvents`, calls the loader and compares the list. Except in the layout test, the order of
 * the requests counts too. The services read these shared variables at the time of the call, so a
 * test can change them between two calls.
 */
import { beforeEach, describe, expect, it } from "vitest";
import { ConnectionError } from "../engine/platform/readFile";
import { provide, type Services } from "../services";
import type { ControlDescriptor } from "../ui/framework/descriptors";
import type { GameDocument, StoredCommand } from "./documents";
import { Formula } from "./Formula";
import { ResourceLoader } from "./ResourceLoader";

const loader = new ResourceLoader();
const documents: Record<
  string,
  Pick<GameDocument, "loaded" | "error"> & { items: { commands?: StoredCommand[] } }
> = {};
/**
 * Unlike `documents`, this is not emptied between tests. A test has to set the events that it
 * calls and should not rely on an id being unused.
 */
const commonEvents: Record<string, object> = {};
/**
 * Replaced by a new array before each test. `request` looks the variable up on each call, so it
 * writes to the current array.
 */
let requested: string[];

/**
 * Returns null instead of a resource, so the code under test must not need the result.
 */
const request = (path: string): null => {
  requested.push(path);
  return null;
};
const command = (id: string, params: object): StoredCommand => ({
  id,
  params: params as StoredCommand["params"],
  indent: 0,
});
const choice = (uid: string): StoredCommand => command("vn.Choice", { action: { scene: { uid } } });
const picture = (name: string): StoredCommand => command("gs.ShowPicture", { graphic: { name } });

beforeEach(() => {
  requested = [];
  for (const uid of Object.keys(documents)) delete documents[uid];
  const face = (name: string) => ({ resource: { name } });
  provide({
    DataManager: {
      // Null stands for a scene that does not exist, such as "unknown" below.
      getDocument: (uid: string) => documents[uid] ?? null,
    } as unknown as Services["DataManager"],
    RecordManager: {
      commonEvents,
      characters: { shinta: { defaultExpressionId: "calm" }, mia: { defaultExpressionId: "" } },
      characterExpressions: {
        0: { idle: [face("first")], talking: [] },
        calm: { idle: [face("calm1"), face("calm2")], talking: [face("talk")] },
      },
      animations: { caret: { graphic: { name: "caret" } } },
      system: { sounds: [{ name: "bell" }], titleScreen: { name: "title" }, cursor: { name: "" } },
    } as unknown as Services["RecordManager"],
    LanguageManager: { languages: [{ icon: { name: "flag" } }] } as unknown as Services["LanguageManager"],
    ResourceManager: {
      getBitmap: request,
      getVideo: request,
      getAudioBuffer: request,
      getAudioStream: request,
      loadFonts: () => request("fonts"),
      requireBitmap: request,
    } as unknown as Services["ResourceManager"],
    AudioManager: {
      // The label separates sounds requested through `AudioManager` from those requested by path
      // through `ResourceManager`, which appear as "Audio/Sounds/...".
      loadSound: (sound: string | { name: string }) =>
        request(`sound ${typeof sound === "string" ? sound : sound.name}`),
      loadMusic: ({ name }: { name: string }) => request(`music ${name}`),
    } as unknown as Services["AudioManager"],
    UIManager: {
      customTypes: { box: { image: "box", controls: [{ type: "box" }] } },
      styles: { button: { image: "button" }, "button:hover": { image: "button_hover" } },
      selectors: { normal: 0, hover: 1 },
    } as unknown as Services["UIManager"],
  });
});

describe("scenes that commands call", () => {
  it("are awaited, also if another scene calls them, and may call each other", () => {
    // Scene "a" also calls itself, and "b" will call "a" later. The walk ends only if it visits a
    // scene once.
    documents.a = { loaded: true, items: { commands: [choice("b"), choice("a")] } };
    documents.b = { loaded: false, items: {} };
    const commands = [choice("a"), choice("unknown")];
    // True because of "b", which is reached through "a" and has not loaded. The missing scene
    // "unknown" does not count as pending, or the second result could not be false.
    expect(loader.loadEventCommandsData(commands)).toBe(true);
    documents.b = { loaded: true, items: { commands: [choice("a"), picture("end")] } };
    expect(loader.loadEventCommandsData(commands)).toBe(false);
    loader.loadEventCommandsGraphics(commands);
    expect(requested).toEqual(["Graphics/Pictures/end"]);
  });

  it("are awaited while the connection is down, but not if they are damaged", () => {
    const isAwaited = (error: Error): boolean => {
      // The document counts as loaded in both cases, so the type of the error alone decides
      // whether the caller has to wait.
      documents.a = { loaded: true, items: {}, error };
      return loader.loadEventCommandsData([choice("a")]);
    };
    expect([new ConnectionError(), new SyntaxError()].map(isAwaited)).toEqual([true, false]);
  });
});

it("pictures are requested for the scenes and events that hotspots, choices and timers call", () => {
  documents.a = { loaded: true, items: { commands: [picture("scene")] } };
  commonEvents.event = { commands: [picture("event")] };
  const toScene = { type: 3, scene: { uid: "a" } };
  const toEvent = { type: 1, commonEventId: "event" };
  // Each list reaches the scene before the event, so one expected result fits all three. The timer
  // wraps its action in a further object, under `data`.
  for (const commands of [
    [command("gs.AddHotspot", { actions: { onClick: toScene, onEnter: toEvent } })],
    [command("vn.Choice", { action: toScene }), command("vn.Choice", { action: toEvent })],
    [choice("a"), command("gs.StartTimer", { action: { type: 1, data: toEvent } })],
  ]) {
    // `beforeEach` runs once for the whole test, not for each list, so the requests of the
    // previous list have to be dropped here.
    requested = [];
    loader.loadEventCommandsGraphics(commands);
    expect(requested).toEqual(["Graphics/Pictures/scene", "Graphics/Pictures/event"]);
  }
});

describe("commands request what they show and play", () => {
  // Added to several commands below to check that the mask is requested after the command's own
  // pictures.
  const masking = { type: 2, mask: { graphic: { name: "clouds" } } };
  it.each([
    [
      "gs.ShowPicture",
      { graphic: { name: "door" }, animation: masking },
      ["Graphics/Pictures/door", "Graphics/Masks/clouds"],
    ],
    ["gs.ShowPicture", { graphic: null, animation: { type: 1 } }, []],
    ["gs.ShowPicture", { graphic: { index: 0, scope: 0, name: "Message" } }, []],
    [
      "vn.ChangeBackground",
      { graphic: { name: "hall" }, animation: masking },
      ["Graphics/Backgrounds/hall", "Graphics/Masks/clouds"],
    ],
    [
      "vn.CharacterJoinScene",
      { characterId: "shinta" },
      ["Graphics/Characters/calm1", "Graphics/Characters/calm2", "Graphics/Characters/talk"],
    ],
    [
      "vn.CharacterJoinScene",
      { characterId: "mia", animation: masking },
      ["Graphics/Characters/first", "Graphics/Masks/clouds"],
    ],
    [
      "vn.CharacterChangeExpression",
      { expressionId: "0", animation: masking },
      ["Graphics/Characters/first", "Graphics/Masks/clouds"],
    ],
    [
      "gs.ShowMessage",
      { animations: ["caret"], voice: { name: "hello" }, expressionId: "0" },
      ["Graphics/Pictures/caret", "sound hello", "Graphics/Characters/first"],
    ],
    ["gs.MaskPicture", { mask: { sourceType: 1, video: { name: "fire" } } }, ["Movies/fire"]],
    ["gs.PlayMusic", { music: { name: "song" } }, ["music song"]],
    ["gs.PlayPictureAnimation", { animationId: { index: 1, scope: 1 } }, []],
    [
      "gs.AddHotspot",
      { baseGraphic: { name: "door" }, hoverGraphic: { name: "open" } },
      ["Graphics/Pictures/door", "Graphics/Pictures/open"],
    ],
    ["vn.ChangeScene", { scene: { uid: "a" } }, []],
  ])("%s", (id, params, expected) => {
    // Each row runs as a list with a single command. An empty expected list means that the command
    // must request nothing, even if its parameters contain a name, as in the row with "Message".
    loader.loadEventCommandsGraphics([command(id, params)]);
    expect(requested).toEqual(expected);
  });

  it("the resources of called common events are requested once", () => {
    // Calls itself, and is called below by a hotspot and by a command. Its picture must still be
    // requested a single time.
    commonEvents.menu = {
      commands: [picture("menu"), command("gs.CallCommonEvent", { commonEventId: "menu" })],
    };
    // Has no commands of its own, so it causes requests only through its arguments. Types and
    // values are matched by position: 1 has no resource type, "next" is a scene to walk through,
    // and "asked" is a picture in the given folder.
    commonEvents.goto = {
      parameters: ["", "sceneId", "Graphics/Pictures"].map((stringValueType) => ({ stringValueType })),
      commands: [],
    };
    // Common events can also be called by a number, as the command with the id 2 does below.
    commonEvents[2] = { commands: [picture("third")] };
    commonEvents.help = { commands: [picture("help")] };
    // Called from within the text of a message, by the code `{CE:horn/"loud"}`. The part after the
    // slash is not part of the id.
    commonEvents.horn = { commands: [command("gs.PlaySound", { sound: { name: "horn" } })] };
    documents.next = { loaded: true, items: { commands: [picture("next")] } };
    loader.loadEventCommandsGraphics([
      command("gs.ShowImageMap", {
        ground: { name: "map" },
        hotspots: [
          { data: { action: 2, commonEventId: "menu" } },
          { data: { action: 2, commonEventId: "help" } },
          { data: { action: 1, label: "x" } },
        ],
      }),
      command("gs.CallCommonEvent", { commonEventId: "menu" }),
      command("gs.CallCommonEvent", { commonEventId: "goto", parameters: { values: [1, "next", "asked"] } }),
      command("gs.CallCommonEvent", { commonEventId: 2 }),
      command("gs.ShowMessage", { message: { defaultText: 'Awas!{CE:horn/"loud"} Minggir!' } }),
    ]);
    // Resources that the list names itself come before those of the events and scenes it calls.
    // That is why "asked", from the third command, precedes "menu", which the first command's
    // hotspot calls.
    expect(requested).toEqual([
      ...["map", "asked", "menu", "help", "next", "third"].map((name) => `Graphics/Pictures/${name}`),
      "sound horn",
    ]);
  });
});

it("a scene with messages requires the backgrounds of its image maps, a menu does not", () => {
  const map = command("gs.ShowImageMap", { ground: { name: "map" }, selected: { name: "buttons" } });
  // Without a message command the list counts as a menu, so nothing is required.
  loader.requireImageMapGrounds([map]);
  expect(requested).toEqual([]);
  // The message makes the same map part of a story scene. Its ground is now required, but not its
  // picture for selected hotspots, "buttons".
  loader.requireImageMapGrounds([map, command("gs.ShowMessage", {})]);
  expect(requested).toEqual(["Graphics/Pictures/map"]);
});

it("layouts request the pictures and sounds of their controls, templates and styles", () => {
  // Gives the list that the second preloaded graphic is repeated for. Its `image` formula runs for
  // each slot, giving "one" and "two", and has to skip the null.
  const slots = new Formula(() => [{ thumb: "one" }, null, { thumb: "two" }]);
  loader.loadUiLayoutGraphics({
    type: "ui.FreeLayout",
    preload: {
      graphics: [
        { name: "photo", folder: "Graphics/Gallery" },
        { path: slots, image: new Formula((slot) => (slot as unknown as { thumb: string }).thumb) },
      ],
      music: ["song", { name: "rain", folder: "Audio/Sounds" }],
      sounds: [
        null,
        { name: "steps" },
        new Formula((layout) => ((layout as ControlDescriptor).preload ? "door" : "lost")),
      ],
    },
    // A plain function, unlike a `Formula`, is not evaluated in advance, so "known later" must not
    // appear among the requests.
    image: () => "known later",
    controls: [
      { type: "box", styles: ["button"], actions: [{ name: "playSound", params: { name: "click" } }] },
      {
        type: "ui.Image",
        image: "logo",
        animations: [
          {
            flow: [
              { type: "maskTo", mask: "soft", sound: { name: "whoosh" } },
              { type: "changeImages", images: ["wink"] },
            ],
          },
        ],
      },
    ],
  });
  // Both lists are sorted, because the order does not matter here. Duplicates would still fail the
  // test: the "box" template contains a "box" itself, yet its picture is expected once. The style
  // "button" also brings in "button:hover".
  expect(requested.sort()).toEqual(
    [
      "Audio/Music/song",
      "Audio/Sounds/door",
      "Audio/Sounds/rain",
      "Audio/Sounds/steps",
      "Graphics/Gallery/photo",
      "Graphics/Masks/soft",
      "Graphics/Pictures/box",
      "Graphics/Pictures/button",
      "Graphics/Pictures/button_hover",
      "Graphics/Pictures/logo",
      "Graphics/Pictures/one",
      "Graphics/Pictures/two",
      "Graphics/Pictures/wink",
      "sound click",
      "sound whoosh",
    ].sort(),
  );
});

it("data fields, the system record and all templates request the resources that they name", () => {
  // The data URL must stay as it is, without a folder in front. The empty image is skipped, and so
  // is `title`, which is not a list.
  loader.loadUiDataFieldsGraphics({
    slots: [{ image: "data:image/png;base64,AA/" }, { image: null }],
    title: "x",
  });
  loader.loadUiGraphicsFromObject({ fullImage: "photo", video: "clip", text: "x" });
  loader.loadSystemSounds();
  // A null layout adds no requests. What remains are the fonts, the system graphics and the
  // templates, in this order.
  loader.loadInterface(null);
  expect(requested).toEqual([
    "data:image/png;base64,AA/",
    "Graphics/Pictures/photo",
    "Movies/clip",
    "sound bell",
    "fonts",
    "Graphics/Pictures/title",
    "Graphics/Icons/flag",
    "Graphics/Pictures/box",
  ]);
});
