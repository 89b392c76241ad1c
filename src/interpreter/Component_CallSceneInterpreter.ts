import type { GameDocument } from "../runtime/documents";
import { DataManager } from "../services";
import { Component_CommandInterpreter } from "./Component_CommandInterpreter";
import type { CommandOwner } from "./Component_CommandValues";

/** Runs another scene's commands in the current scene, with the other scene's local variables. */
export class Component_CallSceneInterpreter extends Component_CommandInterpreter {
  static override objectCodecBlackList = [
    ...Component_CommandInterpreter.objectCodecBlackList,
    "document",
    "object",
  ];

  private document: GameDocument | null = null;

  /** Sets the scene to run. Without a document, the interpreter has no commands and ends immediately. */
  setDocument(document: GameDocument | null): void {
    this.document = document;
    // A getter, because the document may still be loading.
    this.object = {
      get commands() {
        return document?.items.commands ?? null;
      },
    } as CommandOwner;
    if (document) this.context.set(document.uid, { sceneDocument: document });
  }

  /** Waits for the scene's document, which is not prefetched if a variable contains the scene's id. */
  override update(): void {
    if (this.document?.loaded !== false) super.update();
  }

  override onDataBundleRestore(): void {
    this.setDocument(DataManager.getDocument(String(this.context.id)));
  }
}
