// The message boxes of the game's layout: the ids of their controls, which saved games name as well. The texts stand
// apart from the box, in the control `textId`; the one in there, `messageId`, types them.

/** At the foot of the screen. */
export const bottomMessageBox = { id: "messageBox", textId: "gameMessage", messageId: "gameMessage_message" };

/** Fills the screen. */
export const fullScreenMessageBox = {
  id: "nvlMessageBox",
  textId: "nvlGameMessage",
  messageId: "nvlGameMessage_message",
};

export const messageBoxes = [bottomMessageBox, fullScreenMessageBox];
