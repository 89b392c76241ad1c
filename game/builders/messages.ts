import { messageBox, type Rect } from "../geometry";
import { gameDomain } from "../names/variables";
import { type Command, command, lockAllExcept, lockFields, toFlag } from "./command";
import { black, type Colour, type LocalizableText, localizable } from "./primitives";

interface ShowMessageParams {
  /** Uid of the speaking character, or 0 for the narrator. */
  readonly characterId: string | 0;
  readonly message: LocalizableText;
  readonly waitForCompletion: 1;
  /** With 1, the scene would continue after the message without a tap. */
  readonly partial: 0;
  readonly expressionId: null;
  readonly duration: number;
  readonly expressions: readonly string[];
  readonly animations: readonly string[];
  readonly fieldFlags: { readonly duration: 1 };
}

/** Shows a message letter by letter. Waits until the player continues, unless the setting `waitAtEnd` is 0. */
export const showMessage = (characterId: string | 0, text: string): Command<ShowMessageParams> =>
  command("gs.ShowMessage", {
    characterId,
    message: localizable(text),
    waitForCompletion: 1,
    partial: 0,
    expressionId: null,
    duration: 15,
    expressions: [],
    animations: [],
    fieldFlags: lockFields("duration"),
  });

/** Fades out the message text. The message box stays. */
export const clearMessage = ({ wait }: { readonly wait: boolean }): Command =>
  command("gs.ClearMessage", {
    duration: 30,
    waitForCompletion: toFlag(wait),
    fieldFlags: lockFields("duration"),
  });

interface MessageSettings {
  readonly autoErase: 0 | 1;
  /** 0: the scene continues at the end of a message without a tap, and the message stays visible. */
  readonly waitAtEnd: 0 | 1;
  readonly font: string;
  readonly size: number;
  readonly italic: 0 | 1;
  readonly color: Colour;
  readonly outline: 0 | 1;
  readonly shadow: 0 | 1;
}

const settingFields = [
  ...["autoErase", "waitAtEnd", "backlog", "useCharacterColor"],
  ...["lineHeight", "lineSpacing", "linePadding", "paragraphSpacing"],
  ...["font", "size", "bold", "italic", "smallCaps", "underline", "strikeThrough", "color"],
  ...["outline", "outlineColor", "outlineSize", "shadow", "shadowColor", "shadowOffsetX", "shadowOffsetY"],
];

/** Changes the given settings of the current message object. Omitted settings keep their values. */
export const changeMessageSettings = (settings: Partial<MessageSettings>): Command =>
  command("gs.MessageSettings", {
    ...settings,
    fieldFlags: lockAllExcept(settings, settingFields),
  });

/** Sets the text style of the paper message box: black without outline and shadow. */
export const usePaperTextStyle = changeMessageSettings({
  font: "Rubik-Regular",
  size: messageBox.letterSize,
  italic: 0,
  color: black,
  outline: 0,
  shadow: 0,
});

/** Creates an area on the screen that can show messages. */
export const createMessageArea = (number: number, { x, y, width, height }: Rect): Command =>
  command("gs.CreateMessageArea", {
    number,
    numberDomain: gameDomain,
    box: { x, y, size: { width, height } },
  });

export const eraseMessageArea = (number: number): Command =>
  command("gs.EraseMessageArea", { number, numberDomain: gameDomain });

const setMessageTarget = (target: { type: 0; id: string } | { type: 1; number: number }): Command =>
  command("gs.SetTargetMessage", { id: "", number: 0, ...target, numberDomain: gameDomain, clear: 1 });

/** Shows later messages in the area with this number. */
export const writeMessagesToArea = (number: number): Command => setMessageTarget({ type: 1, number });
/** Shows later messages in the default message object instead of a message area. */
export const writeMessagesToScreen = (): Command => setMessageTarget({ type: 0, id: "gameMessage_message" });

/** Opens or closes the log of past messages. */
export const setLogVisible = (isVisible: boolean): Command =>
  command("vn.BacklogVisibility", { visible: toFlag(isVisible), backgroundVisible: 1 });
