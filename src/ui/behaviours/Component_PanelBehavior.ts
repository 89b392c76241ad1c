import type { EventData } from "../../components/Component_EventEmitter";
import { Component_Visual } from "../../components/Component_Visual";
import type { Press } from "../../components/Press";
import { Graphics, Input } from "../../services";
import type { Object_Panel } from "../framework/Object_Panel";
import { GlobalListeners } from "./GlobalListeners";

/** While a panel is modal and visible, nothing that is drawn beneath it hears of the pointer or of keys. */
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
    // A finger that has left the screen is over nothing, beneath the panel as well.
    const holdPointer = (event: EventData): void => {
      if (Input.Mouse.x >= 0) hold(event);
    };
    this.listeners.listen(this.object, {
      press: holdPress,
      mouseMoved: holdPointer,
      mouseWheel: hold,
      keyDown: hold,
      keyUp: hold,
    });
  }
}
