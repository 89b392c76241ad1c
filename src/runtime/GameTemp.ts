import { gs } from "../namespaces";
import type { Object_Timer } from "../objects/Object_Timer";
import { SceneManager } from "../services";
import type { ChoiceEntry } from "./SceneData";

/** Fields of a `GameTemp` object as plain data. */
type TempBundle = Record<string, unknown> & { choiceTimer?: object | null };

/** Temporary data of the running game, included in saved games. Menus and commands add their own fields. */
export class GameTemp {
  [field: string]: unknown;

  choiceTimer: Object_Timer | null = null;
  declare choiceTimerVisible?: boolean;
  /** Maximum length of the current number input (`digits`) or text input (`letters`). */
  declare digits?: number;
  declare letters?: number;
  /** Index of the selected slot in the load menu. */
  declare slot?: number;
  /** Name of the picture that is open in the gallery. */
  declare selectedImage?: string;
  declare inGame?: boolean;
  /** True from the moment the player leaves the game until the next scene has opened. */
  declare isExitingGame?: boolean;

  constructor(bundle?: TempBundle | null) {
    this.restore(bundle);
  }

  /** Choices that the current scene offers; undefined in the engine's menus. */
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

  /** Returns the fields as plain data for `restore`. Host pages may call both methods. */
  toDataBundle(): TempBundle {
    return { ...this, choiceTimer: this.choiceTimer?.toDataBundle() ?? null };
  }

  /** Restores the stored fields, including the state of the choice timer. */
  restore(bundle?: TempBundle | null): void {
    const { choiceTimer, ...fields } = bundle ?? {};
    Object.assign(this, fields);
    if (!choiceTimer) return;
    this.choiceTimer ??= new gs.Object_Timer();
    this.choiceTimer.restore(choiceTimer);
  }
}
