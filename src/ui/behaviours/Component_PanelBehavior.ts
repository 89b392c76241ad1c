import type { EventData } from "../../components/Component_EventEmitter";
import { Component_Visual } from "../../components/Component_Visual";
import type { Object_Panel } from "../framework/Object_Panel";
import { GlobalListeners } from "./GlobalListeners";

/** While a panel is modal and visible, nothing that is drawn beneath it hears of the pointer. */
export class Component_PanelBehavior extends Component_Visual<Object_Panel> {
  static override objectCodecBlackList = ["listeners"];

  private listeners = new GlobalListeners();

  override setupEventHandlers(): void {
    if (!this.object.modal) return;
    const hold = (event: EventData): void => {
      if (this.object.modal) event.breakChain = true;
    };
    this.listeners.listen(this.object, {
      mouseUp: hold,
      mouseDown: hold,
      mouseMoved: hold,
      mouseWheel: hold,
    });
  }

  override dispose(): void {
    super.dispose();
    this.listeners.stop();
  }
}
