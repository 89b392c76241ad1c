import type { EventData } from "../../components/Component_EventEmitter";
import { Component_Visual } from "../../components/Component_Visual";
import type { Press } from "../../components/Press";
import { Graphics, Input } from "../../services";
import type { Object_Panel } from "../framework/Object_Panel";
import { GlobalListeners } from "./GlobalListeners";

/** Blocks input for the controls beneath a panel, while the panel is modal and visible. */
export class Component_PanelBehavior extends Component_Visual<Object_Panel> {
  static override objectCodecBlackList = ["listeners"];

  /** Number of the frame in which the panel appeared. */
  since = 0;
  protected override listeners = new GlobalListeners();

  override setup(): void {
    this.since = Graphics.frameCount;
    super.setup();
  }

  override setupEventHandlers(): void {
    if (!this.object.modal) return;
    const blockEvent = (event: EventData): void => {
      if (this.object.modal) event.breakChain = true;
    };
    const blockPress = (event: EventData & { press: Press }): void => {
      if (this.object.modal) event.press.want(this.object, { since: this.since });
      blockEvent(event);
    };
    // Do not block the event when a finger leaves the screen, so that controls beneath the panel end their hover state.
    const blockPointerMove = (event: EventData): void => {
      if (Input.Mouse.x >= 0) blockEvent(event);
    };
    this.listeners.replaceHandlers(this.object, {
      press: blockPress,
      mouseMoved: blockPointerMove,
      mouseDown: blockEvent,
      mouseUp: blockEvent,
      mouseWheel: blockEvent,
      keyDown: blockEvent,
      keyUp: blockEvent,
    });
  }
}
