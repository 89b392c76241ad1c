/*
 * Turns what Roads finds from the title screen into messages for the story's writers. Open ends
 * come first, then script lines that were not heard.
 */
import { screenUids } from "../../game/names/scenes";
import { type Command, scriptPlace } from "../../game/words/command";
import type { GameDocument } from "../../game/words/document";
import { commandsOf } from "./findFaults";
import { Roads } from "./Roads";

/** Follows every road from the title: none may just stop, and no line may be left out on the way. */
export function findOpenEnds(documents: readonly GameDocument[]): string[] {
  const { scenes, heard, openEnds } = new Roads(documents, screenUids["Title Screen"]);
  // Only scenes that a road reaches are searched, so a scene without any road to it gives no
  // message here.
  const messages = documents
    .filter(({ uid }) => scenes.has(uid))
    .flatMap((scene) => commandsOf(scene).filter((command) => command[scriptPlace]));
  return [
    ...[...openEnds].map(([message, where]) => tell(message, stops[where])),
    ...messages
      .filter((message) => !heard.has(message))
      .map((message) => tell(message, "no road comes to this line")),
  ];
}

/**
 * The keys are the values that Roads stores in openEnds.
 */
const stops = {
  here: "a road stops behind this line; [ending] belongs below it, or a way on",
  "in an empty scene": "behind this line the road leads into a scene without a word",
};

/**
 * Expects a command with message text; line breaks are escaped to keep the quotation on one line.
 */
function tell(message: Command, fault: string): string {
  const { defaultText } = (message.params as { message: { defaultText: string } }).message;
  return `${message[scriptPlace]}: ${fault}\n    ${defaultText.replaceAll("\n", "\\n")}`;
}
