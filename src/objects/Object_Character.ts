import { Component_Animator } from "../animation/Component_Animator";
import { Component_Sprite } from "../components/Component_Sprite";
import type { Bitmap } from "../engine/graphics/Bitmap";
import { vn } from "../namespaces";
import type { CharacterRecord, ExpressionRecord } from "../runtime/records";
import type { Component_CharacterBehavior } from "../scenes/Component_CharacterBehavior";
import { RecordManager } from "../services";
import { Object_Visual, type ObjectData } from "./Object_Visual";

interface CharacterData extends ObjectData {
  mirror?: boolean;
  /** Id by which commands find the character. Defaults to the id of the character record. */
  id?: string | number;
  expressionId?: string | number;
}

/** Story character that shows the pictures of its current expression. */
export class Object_Character extends Object_Visual {
  static override bundledFields = [...Object_Visual.bundledFields, "rid", "expressionId"];

  /** Name of a file in "Graphics/Characters". `behavior` selects it from the pictures of `expression`. */
  image: string | null = "";
  bitmap: Bitmap | null = null;
  /** Id by which commands and messages find the character, or -1. Usually the id of the character record. */
  rid: string | number;
  name: CharacterRecord["name"];
  /** Current expression, by default expression 0 of the game's database. */
  expression: ExpressionRecord | null = null;
  talking = false;
  behavior: Component_CharacterBehavior = new vn.Component_CharacterBehavior();
  logic: Component_CharacterBehavior = this.behavior;
  animator: Component_Animator = new Component_Animator();
  visual: Component_Sprite = new Component_Sprite();

  constructor(record?: CharacterRecord | null, data?: CharacterData | null) {
    super(data);
    this.zIndex = 200;
    this.rid = data?.id || (record?.index ?? -1);
    this.mirror = data?.mirror ?? false;
    this.expressionId = data?.expressionId;
    this.name = record?.name ?? "";
    this.visual.imageFolder = "Graphics/Characters";
    this.addComponent(this.logic);
    this.addComponent(this.visual);
    this.addComponent(this.animator);
    this.componentsFromDataBundle(data);
  }

  /** Id of the current expression. A missing id selects expression 0. */
  get expressionId(): string | number | undefined {
    return this.expression?.index;
  }

  set expressionId(id: string | number | undefined) {
    this.expression = RecordManager.characterExpressions?.[id || 0] ?? null;
  }
}
