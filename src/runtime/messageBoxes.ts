/** A message box of the game's layout and what types its texts: controls by their ids, which saved games name as well. */
interface MessageBox {
  readonly id: string;
  /** Holds the texts, apart from the box. */
  readonly textId: string;
  /** Types them: the control in there. */
  readonly messageId: string;
}

/** At the foot of the screen. */
export const footBox: MessageBox = {
  id: "messageBox",
  textId: "gameMessage",
  messageId: "gameMessage_message",
};

/** Fills the screen. */
export const pageBox: MessageBox = {
  id: "nvlMessageBox",
  textId: "nvlGameMessage",
  messageId: "nvlGameMessage_message",
};

export const messageBoxes = [footBox, pageBox];
