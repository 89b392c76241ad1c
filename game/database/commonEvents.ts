import { type EventFolder, eventFolders, rootFolderUid } from "../events/eventFolders";
import { eventUids } from "../names/events";
import type { CommonEvent, EventParameter } from "../words/commonEvent";
import { commandList, dataRecord, type GameDocument } from "../words/document";

const category = "commonEvents";

/** An event's own variables go by the labels of the parameters that they receive. */
const namesOf = (parameters: readonly EventParameter[], kind: "numberVariable" | "stringVariable") =>
  parameters.flatMap(({ label: name, [kind]: variable }) => (variable ? [{ name, ...variable }] : []));

function eventDocument(event: CommonEvent, folder: string): GameDocument {
  const { name, order, runs = "called", onlyWhile, freshVariables = false, parameters = [], steps } = event;
  const besideScenes = runs === "beside every scene";
  return dataRecord({
    uid: eventUids[name],
    category,
    name,
    order,
    folder,
    data: {
      startCondition: besideScenes ? 1 : 0,
      parallel: besideScenes,
      conditionEnabled: onlyWhile !== undefined,
      ...(onlyWhile && { conditionSwitch: onlyWhile }),
      autoPreload: besideScenes,
      singleInstance: !freshVariables,
      inline: runs === "pasted",
      parameters,
      numberVariables: namesOf(parameters, "numberVariable"),
      stringVariables: namesOf(parameters, "stringVariable"),
      commands: commandList(eventUids[name], steps),
    },
  });
}

const folderDocument = (folder: Omit<EventFolder, "events">, parent?: string): GameDocument =>
  dataRecord({ ...folder, category, folder: parent, isFolder: true, data: {} });

export const commonEventDocuments: readonly GameDocument[] = [
  ...eventFolders.flatMap(({ events, ...folder }) => [
    ...events.map((event) => eventDocument(event, folder.uid)),
    folderDocument(folder, rootFolderUid),
  ]),
  folderDocument({ name: "Common Events", uid: rootFolderUid, order: 1 }),
];
