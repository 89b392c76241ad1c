import { Component_Animator } from "../animation/Component_Animator";
import type { Live2DModel } from "../engine/graphics/Live2DModel";
import { vn } from "../namespaces";
import type { CharacterRecord } from "../runtime/records";
import type { Component_CharacterBehavior } from "../scenes/Component_CharacterBehavior";
import type { Component_Live2D, Live2DMotion, Live2DMotionGroup } from "../scenes/Component_Live2D";
import { ResourceManager } from "../services";
import { Object_Visual } from "./Object_Visual";

/** A character of the story, shown as a Live2D model. It has to be set up before its first update. */
export class Object_Live2DCharacter extends Object_Visual {
  /** Id of the character record; -1 without one. */
  rid: string | number;
  name: CharacterRecord["name"];
  model: Live2DModel | null = null;
  modelName: string | null = null;
  motion: Live2DMotion = { name: "", loop: true };
  motionGroup: Live2DMotionGroup | null = null;
  expression: { name: string; fadeInTime?: number } = { name: "" };
  talking = false;
  behavior: Component_CharacterBehavior = new vn.Component_CharacterBehavior();
  logic: Component_CharacterBehavior = this.behavior;
  animator: Component_Animator = new Component_Animator();
  visual: Component_Live2D = new vn.Component_Live2D();

  constructor(record?: CharacterRecord | null, modelName?: string | null) {
    super();
    this.zIndex = 200;
    this.rid = record?.index ?? -1;
    this.name = record?.name ?? "";
    if (modelName) {
      this.modelName = modelName;
      this.model = ResourceManager.getLive2DModel(`Live2D/${modelName}`);
    }
    this.addComponent(this.logic);
    this.addComponent(this.animator);
    this.addComponent(this.visual);
  }
}
