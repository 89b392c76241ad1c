import type { EventData } from "../components/Component_EventEmitter";
import type { DisplayObject } from "../components/DisplayObject";
import { vn } from "../namespaces";
import type { Object_Hotspot } from "../objects/Object_Hotspot";
import { Object_ImageMap } from "../objects/Object_ImageMap";
import type { CommandAction, HotspotActions } from "../runtime/commandAction";
import type { StoredCommand } from "../runtime/documents";
import type { ChoiceEntry } from "../runtime/SceneData";
import { DataManager, GameManager, RecordManager } from "../services";
import type { Component_MessageBehavior } from "../text/Component_MessageBehavior";
import { hideMessage } from "../text/messageEnds";
import { GlobalListeners } from "../ui/behaviours/GlobalListeners";
import type { Object_Message } from "../ui/framework/Object_Message";
import type { Command } from "./Command";
import { Component_CommandMessages } from "./Component_CommandMessages";
import type { CallParameters } from "./Component_CommonEventBehavior";
import { carryOutAction, jump } from "./carryOutAction";
import { acceptChoice, acceptDefaultChoice } from "./commands/choices";
import { commandMethods, commandTable } from "./commands/commandTable";
import { type DraggingParams, storeSliderValue } from "./commands/hotspotDragging";
import type { AwaitedInput } from "./commands/inputStates";
import {
  acceptNumber,
  acceptText,
  type InputEvent,
  type InputNumberParams,
  type InputTextParams,
} from "./commands/inputs";
import {
  finishMessage,
  logAndHideMessage,
  logMessage,
  type ShownMessage,
  showMessage,
} from "./commands/messages";
import { dropQuestions } from "./commands/questions";
import { approachPreviewed, leavePreview, restartPreview } from "./livePreview";

/** What the player has to do, for a loaded game to ask for it again. */
export interface PendingInput {
  /** For pages: the parameters of the message that has to be read. */
  messageADV?: object | null;
  input?: AwaitedInput | null;
  choice?: ChoiceEntry[] | null;
  inputNumber?: InputNumberParams | null;
  inputText?: InputTextParams | null;
}

/** What a hotspot hands to its handlers: its command, and the number it read when it made the hotspot. */
interface HotspotData {
  params: { actions: HotspotActions };
  bindValue?: number;
}

/** Each is reported once, though it may run in every frame. */
const failedCommands = new WeakSet<StoredCommand>();

/**
 * Runs the commands of a scene or a common event and answers to what the player does with what they have shown.
 * Common events and other scenes run as called interpreters in place of their caller, as deep as they like; each end
 * wakes only its own caller. A saved game goes on at the very command.
 */
export class Component_CommandInterpreter extends Component_CommandMessages {
  static override objectCodecBlackList = ["command", "isAnswered", "isBeginning", "listeners", "records"];

  declare subInterpreter: Component_CommandInterpreter | null;
  /** Earlier builds saved these handlers by other names. */
  static formerHandlers: Record<string, string> = {
    onMessageWaiting: "onMessageADVWaiting",
    onMessageFinish: "onMessageADVFinish",
    onMessageDisappear: "onMessageADVDisappear",
    onMessageClear: "onMessageADVClear",
    onCallSceneFinish: "onCallEnd",
    onCommonEventFinish: "onCallEnd",
  };

  waitingFor: PendingInput = {};
  private records = new Map<StoredCommand, Command<never>>();
  /** For the key or the button that it waits for. */
  override listeners = new GlobalListeners();

  override executeCommand(index: number): void {
    if (GameManager.inLivePreview) approachPreviewed(this, index);
    super.executeCommand(index);
  }

  /** A command that nobody knows does nothing. One that fails is reported and passed over: the story goes on. */
  protected override execute(stored: StoredCommand): void {
    const command = this.recordOf(stored);
    try {
      if (!command.execute) this.assignCommand(command);
      command.execute?.();
    } catch (error) {
      this.endWaits();
      if (failedCommands.has(stored)) return;
      failedCommands.add(stored);
      console.error(`[${command.id}] command ${this.pointer} fails and is passed over:`, error);
    }
  }

  /** A command may keep something on its record. Other interpreters run the same list, so each has its own records. */
  private recordOf(stored: StoredCommand): Command<never> {
    const known = this.records.get(stored);
    if (known) return known;
    const { id, params, indent, uid } = stored;
    const command = { id, params: params as never, indent, uid, interpreter: this, execute: undefined };
    this.records.set(stored, command);
    return command;
  }

  /**
   * Gives a command the method that carries it out. Extensions override this for commands of their own, and the
   * `command…` methods for those that are there.
   */
  assignCommand(command: Command<never>): void {
    const method = commandTable.get(command.id);
    command.execute = method ? (this as unknown as typeof commandMethods)[method] : undefined;
  }

  /** Whatever has ended the wait, it takes the question along that it was for. */
  override endWaits(): void {
    super.endWaits();
    dropQuestions(this);
  }

  // Calls

  /**
   * Runs a common event in place of these commands, or beside them when it is a parallel one. They go on when it has
   * ended; with `keepWaiting` they wait then, until a jump or whatever else ends that. Tells whether it runs in their
   * place.
   */
  callCommonEvent(id: string | number, parameters?: CallParameters | null, keepWaiting = false): boolean {
    const event = GameManager.findCommonEvent(id);
    if (!event) return false;
    const run = event.behavior.call(parameters, this.settings, this.context);
    if (run) {
      if (keepWaiting && !this.isWaiting) this.idle();
      this.call(run);
      return true;
    }
    const { commonEventContainer } = this.scene;
    const isBeside = event.record?.parallel && !commonEventContainer.subObjects.includes(event);
    if (isBeside) commonEventContainer.addObject(event);
    return false;
  }

  /** Runs the commands of another scene on this stage. */
  callScene(uid: string): void {
    const document = DataManager.getDocument(uid);
    if (!document) return;
    const run = new vn.Component_CallSceneInterpreter();
    run.load(document);
    run.object = this.object;
    run.settings = this.settings;
    this.call(run);
  }

  // What happens on the stage. Saved games keep these handlers by name; a page may call them without an event.

  executeAction(action: CommandAction, isOn: boolean, boundNumber?: number): void {
    carryOutAction(this, action, isOn, boundNumber);
  }

  onHotspotClick(_event: unknown, { params, bindValue }: HotspotData): void {
    this.executeAction(params.actions.onClick, false, bindValue);
  }

  onHotspotEnter(_event: unknown, { params, bindValue }: HotspotData): void {
    this.executeAction(params.actions.onEnter, true, bindValue);
  }

  onHotspotLeave(_event: unknown, { params, bindValue }: HotspotData): void {
    this.executeAction(params.actions.onLeave, false, bindValue);
  }

  onHotspotDragStart(event: EventData | undefined, data: HotspotData): void {
    this.drag(event, data, true);
  }

  onHotspotDrag(event: EventData | undefined, data: HotspotData): void {
    this.drag(event, data, true);
  }

  onHotspotDragEnd(event: EventData | undefined, data: HotspotData): void {
    this.drag(event, data, false);
  }

  private drag(event: EventData | undefined, { params, bindValue }: HotspotData, isOn: boolean): void {
    this.callAgain(event?.sender as object, () => this.executeAction(params.actions.onDrag, isOn, bindValue));
  }

  onHotspotStateChanged({ sender }: EventData, { actions }: HotspotData["params"]): void {
    const { selected } = (sender as Object_Hotspot).behavior;
    this.executeAction(selected ? actions.onSelect : actions.onDeselect, selected);
  }

  onHotspotSlide({ sender, x, y }: EventData, dragging: DraggingParams): void {
    storeSliderValue(this, sender as Object_Hotspot, dragging, { x, y });
  }

  /** Behind an event that a timer calls the commands go on, whatever they waited for; a button leaves them waiting. */
  onTimerElapsed(event: EventData | undefined, action: CommandAction): void {
    if (action.type !== 1) {
      this.executeAction(action, true);
      return;
    }
    this.callAgain(event?.sender as object, () => {
      if (this.callCommonEvent(action.commonEventId ?? "")) this.endWaits();
    });
  }

  /** A button leads to a label; whatever the interpreter waited for, it goes on. */
  onJumpTo({ label, labelIndex }: EventData): void {
    jump(this, { label, labelIndex });
    this.endWaits();
  }

  /** A button or a text asks for a common event, by id or by name. A button whose event is gone ends its map. */
  onCallCommonEvent({ commonEventId: id, params, sender }: EventData): void {
    const named = RecordManager.commonEventsArray.find(({ name }) => name === id);
    const uid = RecordManager.commonEvents[id] || !named ? id : named.index;
    this.callCommonEvent(uid, params);
    if (!(sender instanceof Object_ImageMap) || GameManager.findCommonEvent(uid)) return;
    sender.events.emit("finish", sender);
  }

  /** A map that nobody waits for has ended: "gs.Idle" is the one wait that ends with whatever the player does. */
  onImageMapFinish({ sender }: EventData): void {
    const isReplaced = (sender as Object_ImageMap).disposed;
    if (!isReplaced && this.isIdleAfter("gs.Idle")) this.endWaits();
  }

  /** What was called has ended. Today's calls know their caller; saved games may hold others, which tell it this way. */
  onCallEnd({ data }: EventData): void {
    this.subInterpreter = null;
    if (!(data as { waiting?: boolean } | undefined)?.waiting) this.endWaits();
  }

  /** Called by the authoring editor once it has put a new request into the parameters. */
  preview(): void {
    restartPreview();
  }

  onPreviewLeft(): void {
    leavePreview(this);
  }

  onExpressionChanged(shown: ShownMessage): void {
    showMessage(this, shown);
  }

  onMessageADVWaiting({ sender }: EventData, shown: ShownMessage): void {
    logMessage((sender as Component_MessageBehavior).object, shown);
  }

  onMessageADVFinish({ sender }: EventData, shown: ShownMessage): void {
    finishMessage(this, (sender as Component_MessageBehavior).object, shown);
  }

  onMessageADVDisappear(control: Object_Message, shown: ShownMessage): void {
    hideMessage(control);
    shown.resume?.();
  }

  onMessageADVClear(control: Object_Message): void {
    logAndHideMessage(control);
  }

  onObjectHidden(object: DisplayObject): void {
    object.visible = false;
  }

  onChoiceAccept(choice: EventData & ChoiceEntry): void {
    acceptChoice(this, choice);
  }

  onQuestionFaded(control: Object_Message | null, action: CommandAction): void {
    this.endWaits();
    if (this.hasLostStage()) return;
    if (control) hideMessage(control);
    this.isAnswered = true;
    this.executeAction(action, true);
    this.isAnswered = false;
  }

  onChoiceTimeUp(): void {
    acceptDefaultChoice(this.scene);
  }

  onInputNumberFinish(event: InputEvent): void {
    acceptNumber(this, event);
  }

  onInputTextFinish(event: InputEvent): void {
    acceptText(this, event);
  }
}

// As a link of the chain they are all there at once. Assigned one by one they would hold up the start of the game.
Object.setPrototypeOf(commandMethods, Component_CommandMessages.prototype);
Object.setPrototypeOf(Component_CommandInterpreter.prototype, commandMethods);
