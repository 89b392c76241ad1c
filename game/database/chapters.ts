import { command } from "../builders/command";
import { gameDocument } from "../builders/document";
import { type ChapterName, chapterUids } from "../names/scenes";

const orders: Record<ChapterName, number> = {
  "Chapter 1": 4,
  "Chapter 2": 5,
  "Chapter 3": 6,
  "In-Game UI": 8,
};

export const chapterDocuments = (Object.keys(orders) as ChapterName[]).map((name) =>
  gameDocument(
    chapterUids[name],
    {
      name,
      type: "vn.chapter",
      order: orders[name],
      commands: [command("vn.Chapter", { name, description: "" })],
    },
    ["name", "type", "order"],
  ),
);
