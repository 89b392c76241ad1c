// Control ids of the game's message boxes. Do not change them, since saved games contain them. `id` is the box,
// `textId` the separate control for its text, and `messageId` the control inside `textId` that types the messages.

/** Message box at the bottom of the screen. */
export const bottomMessageBox = { id: "messageBox", textId: "gameMessage", messageId: "gameMessage_message" };

/** Message box that fills the screen. */
export const fullScreenMessageBox = {
  id: "nvlMessageBox",
  textId: "nvlGameMessage",
  messageId: "nvlGameMessage_message",
};

export const messageBoxes = [bottomMessageBox, fullScreenMessageBox];
