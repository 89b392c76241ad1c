/*
 * Builds one document per chapter, combining its uid from `chapterUids` with its position from
 * `orders`.
 */
import { gameDocument } from "../builders/document";
import { type ChapterName, chapterUids } from "../names/scenes";

/**
 * The `Record` type makes the compiler reject a chapter name that has no order here.
 */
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
      // This command never runs, so the interpreter does not know it.
      commands: [{ id: "vn.Chapter", params: { name, description: "" }, indent: 0 }],
    },
    ["name", "type", "order"],
  ),
);
