import { Component_Animator } from "../../animation/Component_Animator";
import { DEFAULT_DOMAIN } from "../../components/Component_DomainContainer";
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
  /** Emitted when the last page of a message is complete. */
  waiting: object;
  /** Emitted when a complete message ends, after a tap or automatically. */
  finish: object;
  /** Emitted when an unfinished message is removed, or when the control is disposed. */
  gone: object;
  /** Emitted when a page of a message is complete, including the last page. */
  messageWaiting: object;
  /** Emitted before the next page of a message replaces the current one. */
  messageBatch: object;
  /** Emitted just before "finish". */
  messageFinish: object;
  /** Emitted when a text code calls a common event of the game. */
  callCommonEvent: {
    commonEventId: string | number;
    params: { values: unknown[] };
    finish: boolean;
    waiting: boolean;
  };
}

interface MessageBundle extends ControlBundle {
  font: FontRecord;
  width: number;
  height: number;
}

/** Text area in which the story's messages appear letter by letter. Hidden until the first message. */
export class Object_Message extends Object_UIElement {
  /** Fields that saved games do not contain, because the rebuilt control has its own values. */
  static override objectCodecBlackList = [
    "parent",
    "domain",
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
  /** Object domain of the message area that contains this control. */
  domain = DEFAULT_DOMAIN;
  settings: MessageSettings = new MessageSettings();
  textRenderer: Component_MessageTextRenderer = new Component_MessageTextRenderer();
  message: Component_MessageBehavior = new Component_MessageBehavior();
  declare behavior: Component_MessageBehavior;
  /** Messages that were shown since the control was last cleared. */
  messages: Paragraph[] = [];
  /** Speaker of the current message. */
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

  /**
   * Restores position, appearance, font and size, but keeps the current message, because commands of the story may wait
   * for it.
   */
  override restore({ font, width, height, ...bundle }: MessageBundle): void {
    super.restore(bundle);
    this.font = new Font(font);
    this.dstRect.width = width;
    this.dstRect.height = height;
  }
}
