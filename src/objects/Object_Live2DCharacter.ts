import { Component_Animator } from "../animation/Component_Animator";
import type { Live2DModel } from "../engine/graphics/Live2DModel";
import { vn } from "../namespaces";
import type { CharacterRecord } from "../runtime/records";
import type { Component_CharacterBehavior } from "../scenes/Component_CharacterBehavior";
import type { Component_Live2D, Live2DMotion, Live2DMotionGroup } from "../scenes/Component_Live2D";
import { ResourceManager } from "../services";
import { Object_Visual, type ObjectData } from "./Object_Visual";

interface Live2DData extends ObjectData {
  /** Id by which commands find the character. Defaults to the id of the character record. */
  id?: string | number;
  /** Name of a file in "Live2D". */
  modelName?: string | null;
  motion?: Live2DMotion;
  motionGroup?: Live2DMotionGroup;
  expression?: Object_Live2DCharacter["expression"];
}

/** Story character with a Live2D model. Call `setup` before the first `update`. */
export class Object_Live2DCharacter extends Object_Visual {
  static override bundledFields = [
    "rid",
    "opacity",
    "offset",
    "zoom",
    "origin",
    "mirror",
    "expression",
    "modelName",
    "motion",
    "motionGroup",
  ];

  /** Id by which commands and messages find the character, or -1. Usually the id of the character record. */
  rid: string | number;
  name: CharacterRecord["name"];
  model: Live2DModel | null = null;
  modelName: string | null;
  motion: Live2DMotion;
  motionGroup: Live2DMotionGroup | null;
  expression: { name: string; fadeInTime?: number };
  talking = false;
  behavior: Component_CharacterBehavior = new vn.Component_CharacterBehavior();
  logic: Component_CharacterBehavior = this.behavior;
  animator: Component_Animator = new Component_Animator();
  visual: Component_Live2D = new vn.Component_Live2D();

  constructor(record?: CharacterRecord | null, data?: Live2DData | null) {
    super(data);
    this.zIndex = 200;
    this.rid = data?.id || (record?.index ?? -1);
    this.name = record?.name ?? "";
    this.modelName = data?.modelName || null;
    if (this.modelName) this.model = ResourceManager.getLive2DModel(`Live2D/${this.modelName}`);
    this.motion = data?.motion ?? { name: "", loop: true };
    this.motionGroup = data?.motionGroup ?? null;
    this.expression = data?.expression ?? { name: "" };
    this.addComponent(this.logic);
    this.addComponent(this.animator);
    this.addComponent(this.visual);
  }

  /** Returns the character's fields as plain data, with the position in the form that the constructor accepts. */
  override toDataBundle(): object {
    const { x, y } = this.dstRect;
    return { ...super.toDataBundle(), x, y };
  }
}
