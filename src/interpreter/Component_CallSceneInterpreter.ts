import type { GameDocument } from "../runtime/documents";
import { DataManager } from "../services";
import type { CommandList } from "./Command";
import { Component_CommandInterpreter } from "./Component_CommandInterpreter";

/** Runs another scene's commands in the current scene, with the other scene's local variables. */
export class Component_CallSceneInterpreter extends Component_CommandInterpreter {
  static override objectCodecBlackList = [...Component_CommandInterpreter.objectCodecBlackList, "document"];

  private document: GameDocument | null = null;

  setDocument(document: GameDocument): void {
    this.document = document;
    this.context.set(document.uid, { sceneDocument: document });
  }

  /** Waits for the scene's document, which is not prefetched if a variable contains the scene's id. */
  override update(): void {
    if (this.document?.loaded !== false) super.update();
  }

  /** Returns the scene's commands, or `null` if its document failed to load; the interpreter then ends immediately. */
  protected override sourceCommands(): CommandList | null {
    return this.document?.items.commands ?? null;
  }

  override onDataBundleRestore(): void {
    const document = DataManager.getDocument(String(this.context.id));
    if (document) this.setDocument(document);
  }
}
