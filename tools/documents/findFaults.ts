import type { Command } from "../../game/builders/command";
import type { GameDocument } from "../../game/builders/document";
import { engineOperations } from "../../game/builders/system";
import { visitCommandResources } from "../../src/runtime/commandResources";
import { RecordManager } from "../../src/runtime/RecordManager";
import { provide } from "../../src/services";
import { findGalleryErrors } from "./findGalleryErrors";
import { findUnlistedErrors } from "./findUnlistedErrors";
import { findLocalVariableErrors, findUnsetSwitchErrors, findVariableErrors } from "./findVariableErrors";
import { findPictureErrors, listPictureNames, type PictureFolder } from "./pictureFiles";

/** Returns errors that would otherwise appear only while the game is played. Each error names its document or file. */
export function findFaults(documents: readonly GameDocument[]): string[] {
  provideRecords(documents);
  return [
    ...findDuplicates(documents.map(({ uid }) => uid)).map(
      (uid) => `two entries in the folder game have the uid ${uid}; change some characters of one uid`,
    ),
    ...documents.flatMap((document) =>
      [
        ...findMissingValueErrors(document),
        ...findCommandErrors(commandsOf(document)),
        ...findLocalVariableErrors(document),
      ].map((error) => `${document.items.name} (${document.uid}): ${error}`),
    ),
    ...documents.filter(({ uid }) => !uidPattern.test(uid)).map(formatUidError),
    ...findUnlistedErrors(documents.map(({ items }) => items.name)),
    ...findPictureErrors(),
    ...findGalleryErrors(documents, documents.flatMap(commandsOf)),
    ...findVariableErrors(),
    ...findUnsetSwitchErrors(documents.flatMap(commandsOf)),
  ];
}

/** Provides the records of the game's database to `visitCommandResources`, which finds a command's pictures in them. */
function provideRecords(documents: readonly GameDocument[]): void {
  const records = documents.filter(({ items }) => items.type === "data_record");
  const manager = new RecordManager();
  // Copy the records, because the record manager adds fields to them.
  manager.documents = structuredClone(records) as unknown as typeof manager.documents;
  manager.initialize();
  provide({ RecordManager: manager });
}

const uidPattern = /^([0-9A-Z]{16}|[0-9A-Z]{36})$/;
const formatUidError = ({ uid, items }: GameDocument): string =>
  `"${items.name}" has the invalid uid "${uid}"; a uid consists of 36 digits and capital letters`;

export function commandsOf({ items }: GameDocument): readonly Command[] {
  const { commands } = { ...items, ...(items.data as object | undefined) } as { commands?: Command[] };
  return commands ?? [];
}

/** Returns an error for each undefined value. Usually, the value is a uid that was looked up by a wrong name. */
const findMissingValueErrors = (document: GameDocument): string[] =>
  [...walkValues(document, "")]
    .filter(({ value }) => value === undefined)
    .map(({ path }) => `${path} has no value; check the spelling of the name that should provide it`);

function findCommandErrors(commands: readonly Command[]): string[] {
  const labels = commands
    .filter(({ id }) => id === "gs.Label")
    .map(({ params }) => (params as { name: string }).name);
  const errors = findDuplicates(labels).map((label) => `there are two labels "${label}"`);
  for (const [index, { id, params }] of commands.entries()) {
    const position = `command ${index + 1} (${id})`;
    for (const target of findTargetLabels(id, params))
      if (!labels.includes(target)) errors.push(`${position}: there is no label "${target}"`);
    for (const [root, folder, picture] of findPictures(id, params))
      if (!listPictureNames(folder).has(picture))
        errors.push(`${position}: there is no picture "${picture}" in ${root}/${folder}`);
    if ("script" in params && !(engineOperations as readonly unknown[]).includes(params.script))
      errors.push(`${position}: the engine has no operation "${params.script}"`);
  }
  return errors;
}

/**
 * Returns the labels to which a command can jump within its own list of commands. Omits names that come from variables,
 * because only the running game knows them.
 */
export const findTargetLabels = (id: string, params: { name?: unknown; target?: unknown }): string[] => [
  ...(id === "gs.JumpToLabel" && typeof params.name === "string" && params.target !== "activeScene"
    ? [params.name]
    : []),
  ...[...walkValues(params, "")]
    .filter(({ path, value }) => path.endsWith(".label") && value !== "")
    .map(({ value }) => String(value)),
];

/** Returns the pictures that the game loads for a command, with their paths split into root, folder and name. */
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

/** Yields all values in `data` at any depth, with their property paths. */
function* walkValues(data: object, path: string): Generator<{ path: string; value: unknown }> {
  for (const [key, value] of Object.entries(data)) {
    yield { path: `${path}.${key}`, value };
    if (value && typeof value === "object") yield* walkValues(value, `${path}.${key}`);
  }
}

const findDuplicates = (names: readonly string[]): string[] =>
  names.filter((name, index) => names.indexOf(name) !== index);
