import { gs } from "../namespaces";
import type { Object_Timer } from "../objects/Object_Timer";
import { SceneManager } from "../services";
import type { ChoiceEntry } from "./SceneData";

/** The notes by themselves, with the choice timer as a bundle. */
type TempBundle = Record<string, unknown> & { choiceTimer?: object | null };

/** Passing notes of the running game, saved with it. Menus and commands add fields of their own. */
export class GameTemp {
  [field: string]: unknown;

  choiceTimer: Object_Timer | null = null;
  declare choiceTimerVisible?: boolean;
  /** Digits of the open number input, letters of the open text input. */
  declare digits?: number;
  declare letters?: number;
  /** The slot picked in the save or load menu, from 0. */
  declare slot?: number;
  /** The picture picked in the gallery. */
  declare selectedImage?: string;
  declare inGame?: boolean;
  /** The player has left the game; the next scene takes note and clears it. */
  declare isExitingGame?: boolean;

  constructor(bundle?: TempBundle | null) {
    this.restore(bundle);
  }

  /** The choices that the current scene offers; a menu has none. */
  get choices(): ChoiceEntry[] | undefined {
    const { scene } = SceneManager;
    return scene && "choices" in scene ? scene.choices : undefined;
  }

  set choices(choices: ChoiceEntry[]) {
    const { scene } = SceneManager;
    if (scene && "choices" in scene) scene.choices = choices;
  }

  clear(): void {
    for (const field of Object.keys(this)) delete this[field];
  }

  // For pages that keep the notes by themselves.

  toDataBundle(): TempBundle {
    return { ...this, choiceTimer: this.choiceTimer?.toDataBundle() ?? null };
  }

  /** Takes over what the bundle holds. A choice timer that is there goes on as the one of the bundle. */
  restore(bundle?: TempBundle | null): void {
    const { choiceTimer, ...fields } = bundle ?? {};
    Object.assign(this, fields);
    if (!choiceTimer) return;
    this.choiceTimer ??= new gs.Object_Timer();
    this.choiceTimer.restore(choiceTimer);
  }
}
