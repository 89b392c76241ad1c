import type { Command } from "../../game/builders/command";
import type { GameDocument } from "../../game/builders/document";
import { engineOperations } from "../../game/builders/system";
import { visitCommandResources } from "../../src/runtime/commandResources";
import { RecordManager } from "../../src/runtime/RecordManager";
import { provide } from "../../src/services";
import { findGalleryErrors } from "./findGalleryErrors";
import { findUnlistedErrors } from "./findUnlistedErrors";
import { findUnsetSwitchErrors, findVariableErrors } from "./findVariableErrors";
import { findPictureErrors, listPictureNames, type PictureFolder } from "./pictureFiles";

/** Looks for what would only show while playing. Each fault names its place. */
export function findFaults(documents: readonly GameDocument[]): string[] {
  provideRecords(documents);
  return [
    ...findDuplicates(documents.map(({ uid }) => uid)).map((uid) => `two documents have the uid ${uid}`),
    ...documents.flatMap((document) =>
      [...findMissingValueErrors(document), ...findCommandErrors(commandsOf(document))].map(
        (fault) => `${document.items.name} (${document.uid}): ${fault}`,
      ),
    ),
    ...documents.filter(({ uid }) => !uidPattern.test(uid)).map(formatUidError),
    ...findUnlistedErrors(documents.map(({ items }) => items.name)),
    ...findPictureErrors(),
    ...findGalleryErrors(documents, documents.flatMap(commandsOf)),
    ...findVariableErrors(),
    ...findUnsetSwitchErrors(documents.flatMap(commandsOf)),
  ];
}

/** As the game does: by them it knows which pictures a command needs. */
function provideRecords(documents: readonly GameDocument[]): void {
  const records = documents.filter(({ items }) => items.type === "data_record");
  const manager = new RecordManager();
  // The game completes its records.
  manager.documents = structuredClone(records) as unknown as typeof manager.documents;
  manager.initialize();
  provide({ RecordManager: manager });
}

const uidPattern = /^([0-9A-Z]{16}|[0-9A-Z]{36})$/;
const formatUidError = ({ uid, items }: GameDocument): string =>
  `"${items.name}" has the uid "${uid}"; a uid is 36 digits and capital letters`;

export function commandsOf({ items }: GameDocument): readonly Command[] {
  const { commands } = { ...items, ...(items.data as object | undefined) } as { commands?: Command[] };
  return commands ?? [];
}

/** A name that does not exist leaves a hole where its uid should stand. */
const findMissingValueErrors = (document: GameDocument): string[] =>
  [...walkValues(document, "")]
    .filter(({ value }) => value === undefined)
    .map(({ place }) => `${place} is missing`);

function findCommandErrors(commands: readonly Command[]): string[] {
  const labels = commands
    .filter(({ id }) => id === "gs.Label")
    .map(({ params }) => (params as { name: string }).name);
  const faults = findDuplicates(labels).map((label) => `the label "${label}" stands twice`);
  for (const [index, { id, params }] of commands.entries()) {
    const place = `command ${index + 1} (${id})`;
    for (const target of findTargetLabels(id, params))
      if (!labels.includes(target)) faults.push(`${place}: there is no label "${target}"`);
    for (const [root, folder, picture] of findPictures(id, params))
      if (!listPictureNames(folder).has(picture))
        faults.push(`${place}: there is no picture "${picture}" in ${root}/${folder}`);
    if ("script" in params && !(engineOperations as readonly unknown[]).includes(params.script))
      faults.push(`${place}: the engine knows no job "${params.script}"`);
  }
  return faults;
}

/** Names of the labels of its own list that a command may lead to. What a variable names is known only in the game. */
export const findTargetLabels = (id: string, params: { name?: unknown; target?: unknown }): string[] => [
  ...(id === "gs.JumpToLabel" && typeof params.name === "string" && params.target !== "activeScene"
    ? [params.name]
    : []),
  ...[...walkValues(params, "")]
    .filter(({ place, value }) => place.endsWith(".label") && value !== "")
    .map(({ value }) => String(value)),
];

/** The pictures that the game loads for a command, by the parts of their paths. */
function findPictures(id: string, params: object) {
  const paths: [root: "Graphics", folder: PictureFolder, name: string][] = [];
  const addPicture = (path: string) => paths.push(path.split("/") as (typeof paths)[number]);
  visitCommandResources(id, params, {
    picture: addPicture,
    optionalPicture: addPicture,
    visitScene() {},
    visitCommonEvent() {},
  });
  return paths;
}

function* walkValues(data: object, place: string): Generator<{ place: string; value: unknown }> {
  for (const [key, value] of Object.entries(data)) {
    yield { place: `${place}.${key}`, value };
    if (value && typeof value === "object") yield* walkValues(value, `${place}.${key}`);
  }
}

const findDuplicates = (names: readonly string[]): string[] =>
  names.filter((name, index) => names.indexOf(name) !== index);
