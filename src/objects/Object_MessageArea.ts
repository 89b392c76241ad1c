import { Component_Container } from "../components/Component_Container";
import { ObjectCodec } from "../engine/platform/ObjectCodec";
import type { ObjectCodecContext } from "../engine/platform/ObjectCodecContext";
import { Rect } from "../engine/platform/Rect";
import type { Object_Message } from "../ui/framework/Object_Message";
import type { Object_UIElement } from "../ui/framework/Object_UIElement";
import { Object_Visual, type ObjectData } from "./Object_Visual";

/** Additional message box at any position. Saved games contain only its rectangle and its message. */
export class Object_MessageArea extends Object_Visual {
  static override objectCodecBlackList = ["parent", "layout", "message"];

  layout: Object_UIElement | null = null;
  /** Text area in `layout` that shows the messages. */
  message: Object_Message | null = null;

  constructor(_parent?: unknown, data?: ObjectData | null) {
    super(data);
    this.addComponent(new Component_Container());
  }

  static toDataBundle({ message, layout }: Object_MessageArea, context: ObjectCodecContext): object {
    const dstRect = new Rect();
    if (layout) dstRect.set(layout.dstRect);
    return { message: ObjectCodec.encode(message, context), layout: { dstRect } };
  }
}
