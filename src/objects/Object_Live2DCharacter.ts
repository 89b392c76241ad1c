import { Component_Animator } from "../animation/Component_Animator";
import type { Live2DModel } from "../engine/graphics/Live2DModel";
import { Color } from "../engine/platform/Color";
import { Tone } from "../engine/platform/Tone";
import { vn } from "../namespaces";
import type { CharacterRecord } from "../runtime/records";
import type { Component_CharacterBehavior } from "../scenes/Component_CharacterBehavior";
import type { Component_Live2D, Live2DMotion, Live2DMotionGroup } from "../scenes/Component_Live2D";
import { ResourceManager } from "../services";
import { Object_Visual, type VisualData } from "./Object_Visual";

export interface Live2DCharacterData extends VisualData {
  id?: string;
  modelName?: string;
  motion?: Live2DMotion;
  motionGroup?: Live2DMotionGroup;
  expression?: { name: string; fadeInTime?: number };
}

/** A character of the story, shown as a Live2D model. It has to be set up before its first update. */
export class Object_Live2DCharacter extends Object_Visual {
  static override objectCodecBlackList = ["parent"];

  /** Id of the character record; -1 without one. */
  rid: string | number;
  angle = 0;
  mirror = false;
  tone: Tone = new Tone();
  color: Color = new Color(255, 255, 255, 0);
  model: Live2DModel | null = null;
  modelName: string | null = null;
  motion: Live2DMotion;
  motionGroup: Live2DMotionGroup | null;
  expression: { name: string; fadeInTime?: number };
  talking = false;
  behavior: Component_CharacterBehavior = new vn.Component_CharacterBehavior();
  logic: Component_CharacterBehavior = this.behavior;
  animator: Component_Animator = new Component_Animator();
  visual: Component_Live2D = new vn.Component_Live2D();

  constructor(record?: CharacterRecord | null, data?: Live2DCharacterData | null) {
    super(data);
    this.zIndex = 200;
    this.rid = data?.id || record?.index || -1;
    if (data?.modelName) {
      this.modelName = data.modelName;
      this.model = ResourceManager.getLive2DModel(`Live2D/${data.modelName}`);
    }
    this.motion = data?.motion ?? { name: "", loop: true };
    this.motionGroup = data?.motionGroup ?? null;
    this.expression = data?.expression ?? { name: "" };
    this.addComponent(this.logic);
    this.addComponent(this.animator);
    this.addComponent(this.visual);
  }

  toDataBundle(): Record<string, unknown> {
    const { rid, dstRect, opacity, offset, zoom, origin, mirror } = this;
    const { expression, modelName, motion, motionGroup } = this;
    return {
      ...{ rid, x: dstRect.x, y: dstRect.y, opacity, offset, zoom, origin, mirror },
      ...{ expression, modelName, motion, motionGroup },
    };
  }
}
