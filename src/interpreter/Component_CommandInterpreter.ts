import type { EventData } from "../components/Component_EventEmitter";
import type { DisplayObject } from "../components/DisplayObject";
import { vn } from "../namespaces";
import type { Object_Hotspot } from "../objects/Object_Hotspot";
import { Object_ImageMap } from "../objects/Object_ImageMap";
import type { CommandAction, HotspotActions } from "../runtime/commandAction";
import type { GameDocument, StoredCommand } from "../runtime/documents";
import { activePreview, type PreviewRequest } from "../runtime/parameters";
import type { ChoiceEntry } from "../runtime/SceneData";
import { DataManager, GameManager, RecordManager } from "../services";
import type { Component_MessageBehavior } from "../text/Component_MessageBehavior";
import { clearAndHideMessage } from "../text/messageFading";
import { GlobalListeners } from "../ui/behaviours/GlobalListeners";
import type { Object_Message } from "../ui/framework/Object_Message";
import type { Command } from "./Command";
import { Component_CommandMessages } from "./Component_CommandMessages";
import type { CallParameters } from "./Component_CommonEventBehavior";
import { acceptChoice, selectDefaultChoice } from "./commands/choices";
import { commandMethodNames, commandMethods } from "./commands/commandTable";
import { type DraggingParams, storeSliderValue } from "./commands/hotspotDragging";
import type { AwaitedInput } from "./commands/inputStates";
import {
  type InputEvent,
  type InputNumberParams,
  type InputTextParams,
  storeEnteredNumber,
  storeEnteredText,
} from "./commands/inputs";
import {
  finishMessage,
  finishTyping,
  logAndHideMessage,
  type ShownMessage,
  showMessage,
} from "./commands/messages";
import { cancelQuestions } from "./commands/questions";
import { leavePreview, skipUntilPreviewedCommand, startRequestedPreview } from "./livePreview";
import { jumpToActionLabel, runAction } from "./runAction";

/** Input from the player that an interpreter waits for. Saved, so that a loaded game asks the player again. */
export interface PendingInput {
  /** Parameters of the message that the player has not confirmed yet. Only host pages read them. */
  messageADV?: object | null;
  input?: AwaitedInput | null;
  choice?: ChoiceEntry[] | null;
  inputNumber?: InputNumberParams | null;
  inputText?: InputTextParams | null;
}

/** Data for a hotspot's event handlers. `bindValue` is the number that an action may store in a variable. */
interface HotspotData {
  params: { actions: HotspotActions };
  bindValue?: number;
}

/** Commands that have failed. Each command logs its error only once, even if it runs in every frame. */
const failedCommands = new WeakSet<StoredCommand>();

/**
 * Runs the commands of a scene or a common event, and handles the player's input on objects that the commands create.
 * Calls of other scenes and events usually run in nested interpreters. A saved game resumes at the exact command.
 */
export class Component_CommandInterpreter extends Component_CommandMessages {
  static override objectCodecBlackList = [
    "command",
    "isExecutingAnswer",
    "isStarting",
    "listeners",
    "previewInfo",
    "runtimeCommands",
  ];

  declare subInterpreter: Component_CommandInterpreter | null;
  /** Current names of event handlers, by their names in the saved games of earlier builds. */
  static formerHandlers: Record<string, string> = {
    onMessageWaiting: "onMessageADVWaiting",
    onMessageFinish: "onMessageADVFinish",
    onMessageDisappear: "onMessageADVDisappear",
    onMessageClear: "onMessageADVClear",
    onCallSceneFinish: "onCallEnd",
    onCommonEventFinish: "onCallEnd",
  };

  waitingFor: PendingInput = {};
  private runtimeCommands = new Map<StoredCommand, Command<never>>();
  /** Listeners for the key or button that a command waits for. */
  override listeners = new GlobalListeners();

  override executeCommand(index: number): void {
    skipUntilPreviewedCommand(this, index);
    super.executeCommand(index);
  }

  /**
   * Runs a command. A failing command is logged and skipped, so that the story continues. An unknown command does
   * nothing.
   */
  protected override execute(stored: StoredCommand): void {
    const command = this.runtimeCommandFor(stored);
    try {
      if (!command.execute) this.assignCommand(command);
      command.execute?.();
    } catch (error) {
      this.endWaits();
      if (failedCommands.has(stored)) return;
      failedCommands.add(stored);
      console.error(
        `[${command.id}] command ${this.pointer} of "${this.sourceName()}" failed and is skipped:`,
        error,
      );
    }
  }

  /** Returns the name of the scene or common event whose commands run, for logs. */
  private sourceName(): string {
    const owner = this.context.owner as { sceneDocument?: GameDocument | null; name?: string } | null;
    return owner?.sceneDocument?.items.name || owner?.name || String(this.context.id);
  }

  /**
   * Returns this interpreter's `Command` for a stored command: always the same object, since handlers may store state
   * in it.
   */
  private runtimeCommandFor(stored: StoredCommand): Command<never> {
    const known = this.runtimeCommands.get(stored);
    if (known) return known;
    const { id, params, indent, uid } = stored;
    const command = { id, params: params as never, indent, uid, interpreter: this, execute: undefined };
    this.runtimeCommands.set(stored, command);
    return command;
  }

  /**
   * Sets the method that runs a command. Extensions override `assignCommand` to add commands, and override `command…`
   * methods to replace existing ones.
   */
  assignCommand(command: Command<never>): void {
    const method = commandMethodNames.get(command.id);
    command.execute = method ? (this as unknown as typeof commandMethods)[method] : undefined;
  }

  /** Ends the current wait. If the commands were waiting for an answer, also closes the question. */
  override endWaits(): void {
    super.endWaits();
    cancelQuestions(this);
  }

  /**
   * Runs a common event while the commands of this interpreter pause, or in parallel if the event is marked as
   * parallel. With `keepWaiting`, the commands stay paused after the event. Returns `false` for a parallel or unknown
   * event.
   */
  callCommonEvent(id: string | number, parameters?: CallParameters | null, keepWaiting = false): boolean {
    const event = GameManager.findCommonEvent(id);
    if (!event) return false;
    const run = event.behavior.call(parameters, this.settings, this.context);
    if (run) {
      if (keepWaiting && !this.isPaused) this.idle();
      this.startSubInterpreter(run);
      return true;
    }
    const { commonEventContainer } = this.scene;
    const isUnattached = event.record?.parallel && !commonEventContainer.subObjects.includes(event);
    if (isUnattached) commonEventContainer.addObject(event);
    return false;
  }

  /** Runs another scene's commands in the current scene. */
  callScene(uid: string): void {
    const document = DataManager.getDocument(uid);
    if (!document) return;
    const run = new vn.Component_CallSceneInterpreter();
    run.setDocument(document);
    run.settings = this.settings;
    this.startSubInterpreter(run);
  }

  /** Runs an action, which may store `isOn` in a switch or `boundNumber` in a number variable. */
  executeAction(action: CommandAction, isOn: boolean, boundNumber?: number): void {
    runAction(this, action, isOn, boundNumber);
  }

  /**
   * Returns the position and the state of the commands. If a question was the last command, returns the position of the
   * question, so that it is asked again.
   */
  override toDataBundle(): object {
    const { conditions, indent, isRunning, loops, settings, waitCounter, waitingFor } = this;
    const last = Math.max(this.pointer - 1, 0);
    const isAsking = this.isInputDataCommand(last, this.optimizedCommands());
    return {
      pointer: isAsking ? last : this.pointer,
      conditions,
      loops,
      isWaiting: !isAsking && this.isWaiting,
      isRunning,
      waitCounter,
      waitingFor,
      indent,
      settings,
    };
  }

  /** Does nothing. Extensions can override this method to continue from the result of `toDataBundle`. */
  override restore(_state?: object): void {}

  // Most of the following methods are event handlers. Saved games store their names, and host pages may call some
  // without an event.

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
    this.executeDragAction(event, data, true);
  }

  onHotspotDrag(event: EventData | undefined, data: HotspotData): void {
    this.executeDragAction(event, data, true);
  }

  onHotspotDragEnd(event: EventData | undefined, data: HotspotData): void {
    this.executeDragAction(event, data, false);
  }

  private executeDragAction(
    event: EventData | undefined,
    { params, bindValue }: HotspotData,
    isOn: boolean,
  ): void {
    this.replaceCall(event?.sender as object, () =>
      this.executeAction(params.actions.onDrag, isOn, bindValue),
    );
  }

  onHotspotStateChanged({ sender }: EventData, { actions }: HotspotData["params"]): void {
    const { selected } = (sender as Object_Hotspot).behavior;
    this.executeAction(selected ? actions.onSelect : actions.onDeselect, selected);
  }

  onHotspotSlide({ sender, x, y }: EventData, dragging: DraggingParams): void {
    storeSliderValue(this, sender as Object_Hotspot, dragging, { x, y });
  }

  /**
   * Runs a timer's action. If the action calls a common event, the current wait ends, and the next command runs after
   * the event.
   */
  onTimerElapsed(event: EventData | undefined, action: CommandAction): void {
    if (action.type !== 1) {
      this.executeAction(action, true);
      return;
    }
    this.replaceCall(event?.sender as object, () => {
      if (this.callCommonEvent(action.commonEventId ?? "")) this.endWaits();
    });
  }

  /** Jumps to the label of a pressed button and ends the current wait. */
  onJumpTo({ label, labelIndex }: EventData): void {
    jumpToActionLabel(this, { label, labelIndex });
    this.endWaits();
  }

  /**
   * Calls a common event by id or name, for a pressed button, a link or a text code. If an image map calls an unknown
   * event, the image map finishes.
   */
  onCallCommonEvent({ commonEventId, params, sender }: EventData): void {
    // Ids and names are texts, but text codes pass those that consist of digits as numbers.
    const id = String(commonEventId);
    const named = RecordManager.commonEventsArray.find(({ name }) => name === id);
    const uid = RecordManager.commonEvents[id] || !named ? id : named.index;
    this.callCommonEvent(uid, params);
    if (!(sender instanceof Object_ImageMap) || GameManager.findCommonEvent(uid)) return;
    sender.events.emit("finish", sender);
  }

  /** Resumes the commands when an image map finishes, if "gs.Idle" has paused them. */
  onImageMapFinish({ sender }: EventData): void {
    const isReplaced = (sender as Object_ImageMap).disposed;
    if (!isReplaced && this.isIdleAfter("gs.Idle")) this.endWaits();
  }

  /** Resumes the commands after a call has ended. Only saved games of earlier builds use this handler. */
  onCallEnd({ data }: EventData): void {
    this.subInterpreter = null;
    if (!(data as { waiting?: boolean } | undefined)?.waiting) this.endWaits();
  }

  /** Starts the preview that the authoring editor has requested in `$PARAMS.preview`. */
  preview(): void {
    startRequestedPreview(this);
  }

  /** The authoring editor's request for a preview, until a click ends the preview. */
  get previewData(): PreviewRequest | null {
    return activePreview();
  }

  onPreviewLeft(): void {
    leavePreview(this);
  }

  onExpressionChanged(shown: ShownMessage): void {
    showMessage(this, shown);
  }

  // An extension that overrides one of the next two methods may pass on only the event. In saved games of earlier builds,
  // the event has no `data`.

  onMessageADVWaiting({ sender, data }: EventData, shown = data as ShownMessage): void {
    finishTyping((sender as Component_MessageBehavior).object, shown);
  }

  onMessageADVFinish({ sender, data }: EventData, shown = data as ShownMessage): void {
    finishMessage(this, (sender as Component_MessageBehavior).object, shown);
  }

  /** An extension that overrides this method may pass on a boolean, or nothing, instead of `shown`. */
  onMessageADVDisappear(control: Object_Message, shown?: ShownMessage | boolean): void {
    clearAndHideMessage(control);
    if (shown instanceof Object) shown.resume?.();
    else control.events.emit("gone", this);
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

  /** Ends the wait for an answer and runs the action of the selected choice. */
  onQuestionFaded(control: Object_Message | null, action: CommandAction): void {
    this.endWaits();
    if (this.hasSceneEnded()) return;
    if (control) clearAndHideMessage(control);
    this.isExecutingAnswer = true;
    this.executeAction(action, true);
    this.isExecutingAnswer = false;
  }

  onChoiceTimeUp(): void {
    selectDefaultChoice(this.scene);
  }

  onInputNumberFinish(event: InputEvent): void {
    storeEnteredNumber(this, event);
  }

  onInputTextFinish(event: InputEvent): void {
    storeEnteredText(this, event);
  }
}

// Adds all command methods as one prototype. Copying them one by one would delay the start of the game.
Object.setPrototypeOf(commandMethods, Component_CommandMessages.prototype);
Object.setPrototypeOf(Component_CommandInterpreter.prototype, commandMethods);
