import { RecordManager } from "../services";
import type { CharacterParameter } from "./records";

/** By character id and parameter name. */
export type CharacterParams = Record<string, Record<string, CharacterParameter["value"]> | undefined>;

/** Every character's parameters, those that are missing in `current` with the values of the game's database. */
export function completeCharacterParams(current: CharacterParams = {}): CharacterParams {
  const params: CharacterParams = { ...current };
  for (const character of RecordManager.charactersArray) {
    const initial = (character.params ?? []).map(({ name, value }) => [name, value]);
    params[character.index] = { ...Object.fromEntries(initial), ...current[character.index] };
  }
  return params;
}
