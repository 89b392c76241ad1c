import { RecordManager } from "../services";
import type { CharacterParameter } from "./records";

/** Parameter values of the characters, by character id and parameter name. */
export type CharacterParams = Record<string, Record<string, CharacterParameter["value"]> | undefined>;

/** Returns parameter values for all characters: the `current` ones, or else those from the database. */
export function completeCharacterParams(current: CharacterParams = {}): CharacterParams {
  const params: CharacterParams = { ...current };
  for (const character of RecordManager.charactersArray) {
    const initial = (character.params ?? []).map(({ name, value }) => [name, value]);
    params[character.index] = { ...Object.fromEntries(initial), ...current[character.index] };
  }
  return params;
}
