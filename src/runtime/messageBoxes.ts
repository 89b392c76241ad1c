// Ids of the game's message boxes in the user interface. Do not change them, since saved games contain them. `id` is
// the box, `textId` the separate container of its text, and `messageId` the text itself.

export const bottomMessageBox = { id: "messageBox", textId: "gameMessage", messageId: "gameMessage_message" };

export const fullScreenMessageBox = {
  id: "nvlMessageBox",
  textId: "nvlGameMessage",
  messageId: "nvlGameMessage_message",
};

export const messageBoxes = [bottomMessageBox, fullScreenMessageBox];
