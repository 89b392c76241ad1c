import { Component_Animator } from "../animation/Component_Animator";
import { Component_Sprite } from "../components/Component_Sprite";
import type { Bitmap } from "../engine/graphics/Bitmap";
import { vn } from "../namespaces";
import type { CharacterRecord, ExpressionRecord } from "../runtime/records";
import type { Component_CharacterBehavior } from "../scenes/Component_CharacterBehavior";
import { RecordManager } from "../services";
import { Object_Visual } from "./Object_Visual";

/** A character of the story, shown in the pictures of its current expression. */
export class Object_Character extends Object_Visual {
  /** Name of a file in "Graphics/Characters"; the behaviour picks it every frame. */
  image: string | null = "";
  bitmap: Bitmap | null = null;
  /** Id of the character record, by which commands and messages find the character; -1 without one. */
  rid: string | number;
  name: CharacterRecord["name"];
  /** The first of the database until a command chooses one. */
  expression: ExpressionRecord | null = RecordManager.characterExpressions?.[0] ?? null;
  talking = false;
  behavior: Component_CharacterBehavior = new vn.Component_CharacterBehavior();
  logic: Component_CharacterBehavior = this.behavior;
  animator: Component_Animator = new Component_Animator();
  visual: Component_Sprite = new Component_Sprite();

  constructor(record?: CharacterRecord | null) {
    super();
    this.zIndex = 200;
    this.rid = record?.index ?? -1;
    this.name = record?.name ?? "";
    this.visual.imageFolder = "Graphics/Characters";
    this.addComponent(this.logic);
    this.addComponent(this.visual);
    this.addComponent(this.animator);
  }
}
