import type { GameDocument } from "../runtime/documents";
import { DataManager } from "../services";
import type { CommandList } from "./Command";
import { Component_CommandInterpreter } from "./Component_CommandInterpreter";

/** Runs the commands of another scene's document on the current stage, with that scene's local variables. */
export class Component_CallSceneInterpreter extends Component_CommandInterpreter {
  static override objectCodecBlackList = [...Component_CommandInterpreter.objectCodecBlackList, "document"];

  private document: GameDocument | null = null;

  setDocument(document: GameDocument): void {
    this.document = document;
    this.context.set(document.uid, { sceneDocument: document });
  }

  /** What a variable names may still be on its way when it is called. */
  override update(): void {
    if (this.document?.loaded !== false) super.update();
  }

  /** None when the document cannot be read: the call then ends at once. */
  protected override sourceCommands(): CommandList | null {
    return this.document?.items.commands ?? null;
  }

  override onDataBundleRestore(): void {
    const document = DataManager.getDocument(String(this.context.id));
    if (document) this.setDocument(document);
  }
}
