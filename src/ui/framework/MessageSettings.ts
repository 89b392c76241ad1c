import { DEFAULT_DOMAIN } from "../../components/Component_DomainContainer";

/** Settings of a text area for messages. Story commands can change them. Distances are in pixels. */
export class MessageSettings {
  domain = DEFAULT_DOMAIN;
  /** Whether a complete message waits for the player. */
  waitAtEnd = true;
  /** Whether a message replaces the previous one. Otherwise, the message is added to the previous text. */
  autoErase = true;
  /** Whether messages are added to the message log. */
  backlog = true;
  lineSpacing = 0;
  linePadding = 6;
  paragraphSpacing = 0;
  /** Whether a message has the text colour of its speaker. */
  useCharacterColor = false;
  /** Minimum height of the bitmap of a line. Does not change the distance between lines. */
  lineHeight?: number;
}
