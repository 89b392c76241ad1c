import { Font } from "./engine/graphics/Font";
import { Application } from "./engine/platform/Application";
import { Color } from "./engine/platform/Color";
import { dataCache } from "./engine/platform/Data";
import { Colors } from "./engine/platform/enumerations";
import { Rect } from "./engine/platform/Rect";
import { Tone } from "./engine/platform/Tone";
import { gs, ui, vn } from "./namespaces";
import { publishGetter, publishGlobal } from "./runtime/globalNames";
import { ObjectManager } from "./runtime/ObjectManager";
import { lcs, lcsi, lcsm } from "./runtime/texts";
import {
  $PARAMS,
  AudioManager,
  DataManager,
  GameManager,
  GameStorage,
  Graphics,
  Input,
  LanguageManager,
  RecordManager,
  Renderer,
  ResourceManager,
  SceneManager,
  UIManager,
} from "./services";

const fixedNames = {
  GS: { dataCache },
  gs,
  vn,
  ui,
  Application,
  ObjectManager,
  Color,
  Colors,
  Rect,
  Tone,
  Font,
};
const functions = { lcs, lcsi, lcsm, MAX: Math.max, MIN: Math.min };

/** What is replaced while the game starts, or whenever another game is loaded. */
const changingNames = {
  $PARAMS: () => $PARAMS,
  $tempFields: () => GameManager.tempFields,
  AudioManager: () => AudioManager,
  DataManager: () => DataManager,
  GameManager: () => GameManager,
  GameStorage: () => GameStorage,
  Graphics: () => Graphics,
  Input: () => Input,
  LanguageManager: () => LanguageManager,
  RecordManager: () => RecordManager,
  Renderer: () => Renderer,
  ResourceManager: () => ResourceManager,
  SceneManager: () => SceneManager,
};

/**
 * Publishes the names that formulas of the interface, the host page and the authoring editor use. Our own code
 * imports modules instead.
 */
export function publishGlobals(): void {
  for (const [name, value] of Object.entries({ ...fixedNames, ...functions })) publishGlobal(name, value);
  for (const [name, read] of Object.entries(changingNames)) publishGetter(name, read);
  Object.assign(ui, { UIManager, UiFactory: UIManager });
}
