import { Component_Animation } from "../animation/Component_Animation";
import { Component_Animator } from "../animation/Component_Animator";
import { Component_Sprite } from "../components/Component_Sprite";
import type { Bitmap } from "../engine/graphics/Bitmap";
import { Mask } from "../engine/graphics/Mask";
import type { Color } from "../engine/platform/Color";
import { Rect } from "../engine/platform/Rect";
import { Tone } from "../engine/platform/Tone";
import { vn } from "../namespaces";
import type { CharacterRecord, ExpressionRecord } from "../runtime/records";
import type { Component_CharacterBehavior } from "../scenes/Component_CharacterBehavior";
import { RecordManager } from "../services";
import { Object_Visual, type VisualData } from "./Object_Visual";

export interface CharacterData extends VisualData {
  /** Id of the character record. */
  id?: string;
  expressionId?: string;
  mirror?: boolean;
}

/** A character of the story, shown in the pictures of its current expression. */
export class Object_Character extends Object_Visual {
  static override objectCodecBlackList = ["parent"];

  srcRect: Rect = new Rect();
  mask: Mask = new Mask();
  tone: Tone = new Tone();
  /** Only from the first colour animation on. */
  color?: Color;
  angle = 0;
  mirror: boolean;
  /** Name of a file in "Graphics/Characters"; the behaviour picks it every frame. */
  image: string | null = "";
  bitmap: Bitmap | null = null;
  /** Id of the character record, by which commands and messages find the character; -1 without one. */
  rid: string | number;
  expression: ExpressionRecord | null;
  talking = false;
  behavior: Component_CharacterBehavior = new vn.Component_CharacterBehavior();
  logic: Component_CharacterBehavior = this.behavior;
  animator: Component_Animator = new Component_Animator();
  visual: Component_Sprite = new Component_Sprite();

  constructor(record?: CharacterRecord | null, data?: CharacterData | null) {
    super(data);
    this.zIndex = 200;
    this.mirror = data?.mirror ?? false;
    this.rid = data?.id || record?.index || -1;
    this.expression = findExpression(data?.expressionId);
    this.visual.imageFolder = "Graphics/Characters";
    this.addComponent(this.logic);
    this.addComponent(this.visual);
    this.addComponent(this.animator);
    this.componentsFromDataBundle(data ?? undefined);
  }

  override restore(bundle: Record<string, unknown>): void {
    const { srcRect, mask, expressionId, ...fields } = bundle;
    super.restore(fields);
    if (srcRect) this.srcRect = Rect.fromObject(srcRect as Rect);
    if (mask) this.mask = new Mask(mask);
    this.expression = findExpression(expressionId as string | undefined);
  }

  toDataBundle(): Record<string, unknown> {
    const { rid, dstRect, srcRect, opacity, zoom, angle, anchor, zIndex, offset, motionBlur, mirror } = this;
    const components = this.componentsToDataBundle(Component_Animation);
    return {
      ...{ rid, dstRect, srcRect, opacity, zoom, angle, anchor, zIndex, offset, motionBlur },
      ...{ mask: this.mask.toDataBundle(), mirror, expressionId: this.expression?.index, components },
    };
  }
}

/** Without an id, the first expression of the database. */
function findExpression(id?: string): ExpressionRecord | null {
  return RecordManager.characterExpressions?.[id || 0] ?? null;
}
