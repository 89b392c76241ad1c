/*
 * Builds the engine documents of the common events from `eventFolders`. Each folder gives the
 * documents of its events and then its own, and the root folder comes last. An event's steps are
 * flattened into one command list, the commands get uids, and the variables found in parameters
 * and commands are declared beside them.
 */
import { collectVariables } from "../builders/collectDeclarations";
import { flatten } from "../builders/command";
import { withUids } from "../builders/commandUids";
import type { CommonEvent } from "../builders/commonEvent";
import { dataRecord, type GameDocument } from "../builders/document";
import { type EventFolder, eventFolders, rootFolderUid } from "../events/eventFolders";
import { eventUids } from "../names/events";

const category = "commonEvents";

/**
 * An event that sets only the required fields gets start condition 0, `parallel` false and
 * `singleInstance` true. `runs: "parallel"` changes the first two to 1 and true.
 */
function eventDocument(event: CommonEvent, folder: string): GameDocument {
  const { name, order, runs = "called", onlyWhile, freshVariables = false, parameters = [], steps } = event;
  const commands = withUids(flatten(steps));
  const isParallel = runs === "parallel";
  return dataRecord({
    uid: eventUids[name],
    category,
    name,
    order,
    folder,
    data: {
      startCondition: isParallel ? 1 : 0,
      parallel: isParallel,
      conditionEnabled: onlyWhile !== undefined,
      ...(onlyWhile && { conditionSwitch: onlyWhile }),
      autoPreload: true,
      singleInstance: !freshVariables,
      inline: runs === "inline",
      parameters,
      ...collectVariables([parameters, commands]),
      commands,
    },
  });
}

const folderDocument = (folder: Omit<EventFolder, "events">, parent?: string): GameDocument =>
  dataRecord({ ...folder, category, folder: parent, isFolder: true, data: {} });

/**
 * `events` is split off first, so a folder's document does not contain its events; they point to
 * it by uid.
 */
export const commonEventDocuments: readonly GameDocument[] = [
  ...eventFolders.flatMap(({ events, ...folder }) => [
    ...events.map((event) => eventDocument(event, folder.uid)),
    folderDocument(folder, rootFolderUid),
  ]),
  folderDocument({ name: "Common Events", uid: rootFolderUid, order: 1 }),
];
