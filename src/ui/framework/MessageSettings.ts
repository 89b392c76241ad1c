/** How a message control treats its messages; the story can change all of it. Spaces are pixels. */
export class MessageSettings {
  /** A complete message waits for the player. */
  waitAtEnd = true;
  /** Each message takes the place of the one before; else it becomes a further paragraph. */
  autoErase = true;
  /** Messages are written to the log. */
  backlog = true;
  lineSpacing = 0;
  linePadding = 6;
  paragraphSpacing = 0;
  /** Letters take the text colour of the speaking character. */
  useCharacterColor = false;
  /** At least; without it lines are as high as their letters need. */
  lineHeight?: number;
}
