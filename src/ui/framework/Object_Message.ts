import { Component_Animator } from "../../animation/Component_Animator";
import type { Component_EventEmitter } from "../../components/Component_EventEmitter";
import { Font, type FontRecord } from "../../engine/graphics/Font";
import { Rect } from "../../engine/platform/Rect";
import { Fonts } from "../../runtime/Fonts";
import type { CharacterRecord, SoundRecord } from "../../runtime/records";
import { Component_MessageBehavior, type Paragraph } from "../../text/Component_MessageBehavior";
import { Component_MessageTextRenderer } from "../../text/Component_MessageTextRenderer";
import type { ControlBundle } from "./controlBundle";
import { MessageSettings } from "./MessageSettings";
import { Object_UIElement } from "./Object_UIElement";

interface MessageEvents {
  /** A text stands there in full. */
  waiting: object;
  /** It was read. */
  finish: object;
  /** Nobody can read it any more. */
  gone: object;
  /** A page is full, or the text complete. */
  messageWaiting: object;
  /** A page was read: another one follows, or none. */
  messageBatch: object;
  messageFinish: object;
  /** A text asks for one. */
  callCommonEvent: { commonEventId?: string; params: { values: unknown[] } };
}

interface MessageBundle extends ControlBundle {
  font: FontRecord;
  width: number;
  height: number;
}

/** The area without a box in which the story's messages are typed. It is hidden until its first message. */
export class Object_Message extends Object_UIElement {
  /** What belongs to the live control and not to what it says. */
  static override objectCodecBlackList = [
    "parent",
    "styles",
    "activeStyles",
    "parentsByStyle",
    "descriptor",
    "params",
    "layoutRect",
    "formulas",
    "bindings",
    "actions",
    "animations",
  ];

  declare events: Component_EventEmitter<MessageEvents>;
  declare font: Font;
  declare animator: Component_Animator;
  settings: MessageSettings = new MessageSettings();
  textRenderer: Component_MessageTextRenderer = new Component_MessageTextRenderer();
  message: Component_MessageBehavior = new Component_MessageBehavior();
  declare behavior: Component_MessageBehavior;
  /** What stands there since the control was cleared. */
  messages: Paragraph[] = [];
  /** Who speaks the current message. */
  character?: CharacterRecord | null;
  voice?: SoundRecord | null;

  constructor() {
    super();
    this.visible = false;
    this.font = new Font(Fonts.TEXT);
    this.srcRect = new Rect();
    this.behavior = this.message;
    this.animator = new Component_Animator();
    this.addComponent(this.animator);
    this.addComponent(this.textRenderer);
    this.addComponent(this.message);
  }

  override toDataBundle(): MessageBundle {
    const { width, height } = this.dstRect;
    return { ...super.toDataBundle(), font: this.font.toDataBundle(), width, height };
  }

  /** The message that stands there is not touched: whoever waits for it waits on. */
  override restore({ font, width, height, ...bundle }: MessageBundle): void {
    super.restore(bundle);
    this.font = new Font(font);
    this.dstRect.width = width;
    this.dstRect.height = height;
  }
}
