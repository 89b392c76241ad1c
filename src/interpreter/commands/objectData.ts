import type { AnimationKind } from "../../animation/Component_AnimationKinds";
import { Object_MessageArea } from "../../objects/Object_MessageArea";
import type { Object_Text } from "../../objects/Object_Text";
import type { CharacterObject } from "../../objects/stageKinds";
import { bottomMessageBox } from "../../runtime/messageBoxes";
import { lcs } from "../../runtime/texts";
import type { VariableReference } from "../../runtime/VariableStore";
import { RecordManager, SceneManager } from "../../services";
import type { Command, Flag } from "../Command";
import type { Component_CommandInterpreter } from "../Component_CommandInterpreter";
import type { Value } from "../Component_CommandValues";
import { findFigure } from "./characters";
import { createFinder, type NumberedParams, selectNumberedObject } from "./numberedObjects";

interface ObjectDataParams extends NumberedParams {
  objectType: number;
  layer?: Value<number>;
  characterId?: Value<string>;
  field: number;
}

/** An object whose fields are read and written by name. */
type Fields = Record<string, unknown>;

const TEXT = 2;
const VIDEO = 3;
const CHARACTER = 4;

type Find = (
  interpreter: Component_CommandInterpreter,
  params: ObjectDataParams,
) => object | null | undefined;

/** Functions that find an object, by `objectType`. */
const finders: Record<number, Find | undefined> = {
  0: createFinder("picture"),
  1: (interpreter, { layer }) => interpreter.scene.backgrounds[interpreter.numberValueOf(layer)],
  [TEXT]: createFinder("text"),
  [VIDEO]: createFinder("video"),
  [CHARACTER]: (interpreter, { characterId = "" }) => findFigure(interpreter, { characterId }),
  5: () => SceneManager.objectById(bottomMessageBox.id),
  6: (interpreter, params) => selectNumberedObject(interpreter, "messageArea", params)?.layout,
  7: createFinder("hotspot"),
};

/**
 * Property of an object that commands can read or set. Commands use percentages for properties of the kind "fraction".
 */
interface Property {
  part?: "dstRect" | "anchor" | "zoom";
  name: string;
  kind: "number" | "fraction" | "switch";
}

const number = (name: string, part?: Property["part"]): Property => ({ part, name, kind: "number" });
const fraction = (name: string, part: Property["part"]): Property => ({ part, name, kind: "fraction" });

const beforeSize = [
  number("x", "dstRect"),
  number("y", "dstRect"),
  fraction("x", "anchor"),
  fraction("y", "anchor"),
  fraction("x", "zoom"),
  fraction("y", "zoom"),
];
const size = [number("width", "dstRect"), number("height", "dstRect")];
const afterSize: Property[] = [
  number("zIndex"),
  number("opacity"),
  number("angle"),
  { name: "visible", kind: "switch" },
  number("blendMode"),
  { name: "mirror", kind: "switch" },
];

// Properties in the order of their field numbers. The size is read-only.
const readable = [...beforeSize, ...size, ...afterSize];
const writable = [...beforeSize, ...afterSize];

/** Animations that would overwrite a property after a command has set it. */
const animationsByProperty: Record<string, AnimationKind[] | undefined> = {
  dstRect: ["move", "path"],
  zoom: ["zoom"],
  angle: ["rotate"],
  opacity: ["blend"],
};

/** Returns the name of the field that holds the content of an object. */
function contentField(objectType: number): string {
  if (objectType === TEXT) return "text";
  return objectType === VIDEO ? "video" : "image";
}

function propertyOwnerOf(object: object, { part, name }: Property): Fields | undefined {
  const { parent } = object as { parent?: object | null };
  // The z-index of a message area belongs to the area, not to its layout.
  if (name === "zIndex" && parent instanceof Object_MessageArea) return parent as unknown as Fields;
  return (part ? (object as Fields)[part] : object) as Fields | undefined;
}

/** Stores a property of an object in a variable. Without the object, only a character's id and name can be read. */
function commandGetObjectData(this: Command<ObjectDataParams & { targetVariable: VariableReference }>): void {
  const { interpreter, params } = this;
  const { objectType, targetVariable } = params;
  const object = finders[objectType]?.(interpreter, params);
  let { field } = params;
  if (objectType === CHARACTER && field < 2) {
    const record = RecordManager.characters[interpreter.stringValueOf(params.characterId)];
    const text = field === 0 ? record?.index : lcs(record?.name ?? "");
    interpreter.setStringValueTo(targetVariable, text ?? "");
    return;
  }
  if (objectType === CHARACTER) field -= 2;
  if (!object) return;
  if (field === 0) {
    const content = (object as Fields)[contentField(objectType)];
    interpreter.setStringValueTo(targetVariable, String(lcs(content) ?? ""));
    return;
  }
  const property = readable[field - 1];
  if (property)
    storeProperty(interpreter, targetVariable, property, propertyOwnerOf(object, property)?.[property.name]);
}

function storeProperty(
  interpreter: Component_CommandInterpreter,
  variable: VariableReference,
  { kind }: Property,
  value: unknown,
): void {
  if (kind === "switch") {
    interpreter.setBooleanValueTo(variable, Boolean(value));
    return;
  }
  const amount = Number(value ?? 0);
  interpreter.setNumberValueTo(variable, kind === "fraction" ? Math.round(amount * 100) : amount);
}

interface SetObjectDataParams extends ObjectDataParams {
  numberValue?: Value<number>;
  textValue?: Value<string>;
  switchValue?: Value<Flag>;
}

/**
 * Sets a property of an object without an animation. If the object does not exist, only the name of a character can be
 * set.
 */
function commandSetObjectData(this: Command<SetObjectDataParams>): void {
  const { interpreter, params } = this;
  const { objectType } = params;
  const object = finders[objectType]?.(interpreter, params);
  let { field } = params;
  if (objectType === CHARACTER && field === 0) {
    const record = RecordManager.characters[interpreter.stringValueOf(params.characterId)];
    const name = interpreter.stringValueOf(params.textValue);
    if (record) record.name = name;
    if (object) (object as CharacterObject).name = name;
    return;
  }
  if (objectType === CHARACTER) field--;
  if (!object) return;
  if (field === 0) {
    if (objectType === TEXT) (object as Object_Text).textRenderer.variableContext = interpreter.context;
    (object as Fields)[contentField(objectType)] = interpreter.stringValueOf(params.textValue);
    return;
  }
  const property = writable[field - 1];
  const owner = property && propertyOwnerOf(object, property);
  if (!owner) return;
  const { animator, isLeaving } = object as Partial<CharacterObject>;
  if (!isLeaving) animator?.end(...(animationsByProperty[property.part ?? property.name] ?? []));
  owner[property.name] = newValueOf(interpreter, property, params);
}

function newValueOf(
  interpreter: Component_CommandInterpreter,
  { kind }: Property,
  { numberValue, switchValue }: SetObjectDataParams,
): number | boolean {
  if (kind === "switch") return interpreter.booleanValueOf(switchValue);
  return interpreter.numberValueOf(numberValue) / (kind === "fraction" ? 100 : 1);
}

/** Sets the default object domain of commands. Each domain has its own object numbers. */
function commandChangeObjectDomain(this: Command<{ domain: Value<string> }>): void {
  const { interpreter, params } = this;
  interpreter.scene.behavior.changeObjectDomain(interpreter.stringValueOf(params.domain));
}

export const objectDataCommands = {
  "vn.GetObjectData": commandGetObjectData,
  "vn.SetObjectData": commandSetObjectData,
  "gs.ChangeObjectDomain": commandChangeObjectDomain,
};
