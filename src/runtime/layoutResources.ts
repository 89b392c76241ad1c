/*
 * Walks the tree of a control's descriptor before the control exists and requests the files it
 * names, so that loading can begin early. Each descriptor passes its own pictures, animations,
 * movie, actions and `preload` lists to small request functions, then the walk continues with what
 * `nestedDescriptors` yields. Property values may be formulas or missing; `toList` and `isName`
 * drop whatever is not a list or a usable name, so callers pass values on unchecked. Nothing is
 * returned or awaited here.
 */
import { AudioManager, ResourceManager, UIManager } from "../services";
import type { AnimationStep, UIAnimationRecord } from "../ui/behaviours/animationSteps";
import type { ActionRecord } from "../ui/behaviours/Component_ActionHandler";
import type { ControlDescriptor } from "../ui/framework/descriptors";
import { formulaValue } from "./formulaValue";
import { picturePath } from "./picturePath";
import type { SoundRecord } from "./records";

interface PreloadEntry {
  name?: unknown;
  folder?: string;
  /** List, or a formula that returns a list. For each entry, the formula `image` returns a picture. */
  path?: unknown;
  image?: unknown;
}

const SOUND_ACTIONS = ["playVoice", "playSound"];

/**
 * Requests the pictures, movies and most sounds of a UI control, including its templates, styles and child controls.
 * Runs only the formulas in `preload`, since other formulas need the created control.
 */
export function requestLayoutResources(descriptor: ControlDescriptor, visited = new Set<object>()): void {
  // Nested values arrive unchecked, so a missing template or an unknown style ends here. `visited`
  // is shared by the whole walk: it requests a style used by many controls once and stops
  // descriptors that refer to each other in a circle.
  if (!descriptor || typeof descriptor !== "object" || visited.has(descriptor)) return;
  visited.add(descriptor);
  requestPreloads(descriptor);
  // Applies to this descriptor's images and animation steps only; nested descriptors use their own
  // folder.
  const { imageFolder } = descriptor;
  for (const image of [descriptor.image, ...toList(descriptor.images)]) requestBitmap(image, imageFolder);
  for (const animation of toList<UIAnimationRecord>(descriptor.animations)) {
    for (const step of toList<AnimationStep>(animation.flow)) requestStepResources(step, imageFolder);
  }
  requestVideo(descriptor.video);
  const fields = descriptor.customFields;
  requestFieldResources(fields);
  // A single `action` takes precedence, and `actions` is then ignored. Actions in the custom
  // fields are handled in both cases.
  const actions = descriptor.action ? [descriptor.action] : toList<ActionRecord>(descriptor.actions);
  for (const action of [...toList<ActionRecord>(fields?.actions as object), ...actions])
    requestActionSound(action);
  for (const part of nestedDescriptors(descriptor))
    requestLayoutResources(part as ControlDescriptor, visited);
}

/** Requests the pictures and the movie in the fields `image`, `fullImage` and `video`. */
export function requestFieldResources(fields?: Record<string, unknown> | null): void {
  requestBitmap(fields?.image);
  requestBitmap(fields?.fullImage);
  requestVideo(fields?.video);
}

/** Yields the parameters, template, styles, custom type and child controls of a descriptor. */
function* nestedDescriptors(descriptor: ControlDescriptor): Generator<unknown> {
  yield descriptor.params;
  yield descriptor.template;
  const { styles, selectors, customTypes } = UIManager;
  for (const name of [descriptor.style, ...toList(descriptor.styles)]) {
    if (typeof name !== "string") continue;
    yield styles[name];
    // A style can have a variant for each selector: for the style "button" and a selector "hover",
    // this yields `styles["button:hover"]`. Combinations without a style yield undefined, which
    // the walk skips.
    for (const selector of Object.keys(selectors)) yield styles[`${name}:${selector}`];
  }
  yield customTypes[descriptor.type];
  yield* toList(descriptor.controls as unknown[]);
}

function requestPreloads(descriptor: ControlDescriptor): void {
  const { preload } = descriptor;
  if (!preload) return;
  for (const entry of toList(preload.graphics) as PreloadEntry[]) {
    if (entry.name) {
      requestBitmap(formulaValue(null, entry.name), entry.folder);
    } else {
      // `path` gives the list and `image` is evaluated once for each element, so a list of three
      // records leads to up to three pictures. A formula without a result gives 0, which counts as
      // an empty list.
      const elements = formulaValue(null, entry.path);
      for (const element of toList(elements as object[])) requestBitmap(formulaValue(element, entry.image));
    }
  }
  // Names of movies and music are not evaluated, so a formula in their place requests nothing.
  for (const { name, folder } of toList(preload.videos) as PreloadEntry[]) requestVideo(name, folder);
  for (const entry of toList(preload.music) as (PreloadEntry | string)[]) {
    const name = typeof entry === "string" ? entry : entry.name;
    if (isName(name)) ResourceManager.getAudioStream(`${folderOf(entry) ?? "Audio/Music"}/${name}`);
  }
  for (const entry of toList(preload.sounds) as (PreloadEntry | string)[]) {
    // An entry can be a name, an object with a name or itself a formula, hence the fallback to
    // `entry`. Unlike the formulas for graphics, these run for the descriptor.
    const name = formulaValue(descriptor, typeof entry === "string" ? entry : (entry.name ?? entry));
    if (isName(name)) ResourceManager.getAudioBuffer(`${folderOf(entry) ?? "Audio/Sounds"}/${name}`);
  }
}

function requestStepResources(step: AnimationStep, imageFolder?: string): void {
  if (step.type === "changeImages")
    for (const image of toList(step.images)) requestBitmap(image, imageFolder);
  if (step.type === "maskTo") requestBitmap(step.mask, "Graphics/Masks");
  // Independent of the step's type, so a step that also changes images or a mask has its sound
  // loaded too.
  if (step.sound) AudioManager.loadSound(step.sound);
}

function requestActionSound(action: ActionRecord | null): void {
  if (!action?.name || !SOUND_ACTIONS.includes(action.name)) return;
  const params = action.params as { name?: SoundRecord | string } | undefined;
  if (params?.name) AudioManager.loadSound(params.name);
}

function requestBitmap(name: unknown, folder?: string): void {
  if (isName(name)) ResourceManager.getBitmap(picturePath(name, folder));
}

function requestVideo(name: unknown, folder = "Movies"): void {
  if (isName(name)) ResourceManager.getVideo(`${folder}/${name}`);
}

/**
 * The empty string must be refused as well, since it would produce a path that ends after the
 * folder, such as "Movies/".
 */
function isName(value: unknown): value is string {
  return typeof value === "string" && value !== "";
}

function folderOf(entry: PreloadEntry | string): string | undefined {
  return typeof entry === "string" ? undefined : entry.folder;
}

/** Returns a list without its empty entries. Other values, such as formulas, count as an empty list. */
function toList<Entry>(value: Entry[] | object | null | undefined): Entry[] {
  return Array.isArray(value) ? value.filter(Boolean) : [];
}
