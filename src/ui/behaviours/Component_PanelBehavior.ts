import type { EventData } from "../../components/Component_EventEmitter";
import { Component_Visual } from "../../components/Component_Visual";
import type { Press } from "../../components/Press";
import { Graphics } from "../../services";
import type { Object_Panel } from "../framework/Object_Panel";
import { GlobalListeners } from "./GlobalListeners";

/** While a panel is modal and visible, nothing that is drawn beneath it hears of the pointer. */
export class Component_PanelBehavior extends Component_Visual<Object_Panel> {
  static override objectCodecBlackList = ["listeners"];

  /** The frame in which it came. */
  since = 0;
  protected override listeners = new GlobalListeners();

  override setup(): void {
    this.since = Graphics.frameCount;
    super.setup();
  }

  override setupEventHandlers(): void {
    if (!this.object.modal) return;
    const hold = (event: EventData): void => {
      if (this.object.modal) event.breakChain = true;
    };
    const holdPress = (event: EventData & { press: Press }): void => {
      if (this.object.modal) event.press.want(this.object, { since: this.since });
      hold(event);
    };
    this.listeners.listen(this.object, { press: holdPress, mouseMoved: hold, mouseWheel: hold });
  }
}
