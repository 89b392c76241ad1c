/** Settings of a message control. Commands of the story can change them. Distances are in pixels. */
export class MessageSettings {
  /** Whether a complete message waits for the player. */
  waitAtEnd = true;
  /** Whether a message replaces the previous one. Otherwise, the message is added as a new paragraph. */
  autoErase = true;
  /** Whether messages are added to the message log. */
  backlog = true;
  lineSpacing = 0;
  linePadding = 6;
  paragraphSpacing = 0;
  /** Whether a message has the text colour of its speaker. */
  useCharacterColor = false;
  /** Minimum height of a line. If omitted, a line is as high as its letters need. */
  lineHeight?: number;
}
