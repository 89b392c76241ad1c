/*
 * Turns each screen into a scene document of the "In-Game UI" chapter; a screen without a `parent`
 * hangs directly under the chapter.
 */
import { sceneDocument } from "../builders/document";
import { chapterUids, sceneUid } from "../names/scenes";
import { screens } from "../screens/screens";

const chapter = chapterUids["In-Game UI"];

export const screenDocuments = screens.map(({ name, order, parent, steps }) =>
  sceneDocument({
    uid: sceneUid(name),
    name,
    parentId: parent ? sceneUid(parent) : chapter,
    chapterUid: chapter,
    order,
    steps,
  }),
);
