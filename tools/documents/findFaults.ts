import type { Command } from "../../game/words/command";
import type { GameDocument } from "../../game/words/document";
import { engineJobs } from "../../game/words/system";
import { findUnlisted } from "./findUnlisted";
import { pictureFaults, pictureFiles } from "./pictureFiles";
import { findUnsetSwitches, variableFaults } from "./variableFaults";

/** Looks for what would only show while playing. Each fault names its place. */
export function findFaults(documents: readonly GameDocument[]): string[] {
  return [
    ...repeated(documents.map(({ uid }) => uid)).map((uid) => `two documents have the uid ${uid}`),
    ...documents.flatMap((document) =>
      [...holes(document), ...commandFaults(commandsOf(document))].map(
        (fault) => `${document.items.name} (${document.uid}): ${fault}`,
      ),
    ),
    ...documents.filter(({ uid }) => !uidForm.test(uid)).map(misnamed),
    ...findUnlisted(documents.map(({ items }) => items.name)),
    ...pictureFaults(),
    ...variableFaults(),
    ...findUnsetSwitches(documents.flatMap(commandsOf)),
  ];
}

const uidForm = /^([0-9A-Z]{16}|[0-9A-Z]{36})$/;
const misnamed = ({ uid, items }: GameDocument): string =>
  `"${items.name}" has the uid "${uid}"; a uid is 36 digits and capital letters`;

export function commandsOf({ items }: GameDocument): readonly Command[] {
  const { commands } = { ...items, ...(items.data as object | undefined) } as { commands?: Command[] };
  return commands ?? [];
}

/** A name that does not exist leaves a hole where its uid should stand. */
const holes = (document: GameDocument): string[] =>
  [...valuesIn(document, "")]
    .filter(({ value }) => value === undefined)
    .map(({ place }) => `${place} is missing`);

function commandFaults(commands: readonly Command[]): string[] {
  const labels = commands
    .filter(({ id }) => id === "gs.Label")
    .map(({ params }) => (params as { name: string }).name);
  const faults = repeated(labels).map((label) => `the label "${label}" stands twice`);
  for (const [index, { id, params }] of commands.entries()) {
    const place = `command ${index + 1} (${id})`;
    for (const target of targetsOf(id, params))
      if (!labels.includes(target)) faults.push(`${place}: there is no label "${target}"`);
    const folder = id === "vn.ChangeBackground" ? "Backgrounds" : "Pictures";
    for (const picture of picturesOf(params))
      if (!pictureFiles(folder).has(picture)) faults.push(`${place}: there is no picture "${picture}"`);
    if ("script" in params && !(engineJobs as readonly unknown[]).includes(params.script))
      faults.push(`${place}: the engine knows no job "${params.script}"`);
  }
  return faults;
}

/** Names of the labels that a command may lead to. */
export const targetsOf = (id: string, params: object): string[] => [
  ...(id === "gs.JumpToLabel" ? [(params as { name: string }).name] : []),
  ...[...valuesIn(params, "")]
    .filter(({ place, value }) => place.endsWith(".label") && value !== "")
    .map(({ value }) => String(value)),
];

/** Pictures are named by records that hold nothing but the name. */
const picturesOf = (params: object): string[] =>
  [...valuesIn(Object.values(params), "")]
    .map(({ value }) => value)
    .filter((value): value is { name: string } => Object.keys(value ?? {}).join() === "name")
    .map(({ name }) => name);

function* valuesIn(data: object, place: string): Generator<{ place: string; value: unknown }> {
  for (const [key, value] of Object.entries(data)) {
    yield { place: `${place}.${key}`, value };
    if (value && typeof value === "object") yield* valuesIn(value, `${place}.${key}`);
  }
}

const repeated = (names: readonly string[]): string[] =>
  names.filter((name, index) => names.indexOf(name) !== index);
