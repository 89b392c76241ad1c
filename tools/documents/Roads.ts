import { eventUids } from "../../game/names/events";
import type { Command } from "../../game/words/command";
import type { GameDocument } from "../../game/words/document";
import { commandsOf, targetsOf } from "./findFaults";

/** A scene whose commands are being played, and the place of the next one. */
interface Playing {
  readonly uid: string;
  readonly next: number;
}

interface Moment {
  /** The innermost scene is the last; each of the others waits for the one that it called. */
  readonly playing: readonly Playing[];
  /** Scenes that were left to be come back to. */
  readonly kept: readonly (readonly Playing[])[];
  /** What the rows of the coming menu lead to: scenes or labels. */
  readonly rows: readonly string[];
  /** The place of the last message. */
  readonly said: Playing;
  /** Whether it was followed by a change to a scene in which nothing is written. */
  readonly isEmpty?: boolean;
}

/** The parameters that matter here, whatever the command. */
interface Params {
  readonly name?: string;
  readonly scene?: { readonly uid: string } | null;
  readonly savePrevious?: number;
  readonly waitForCompletion?: number;
  readonly action?: { readonly label: string };
  readonly commonEventId?: string;
  readonly parameters?: { readonly values: readonly string[] };
}

/**
 * Plays the game without a screen, once through every button, row and choice. Common events count as done, except
 * for menus; conditions go both ways.
 */
export class Roads {
  /** Uids of the scenes that are played on the way. */
  readonly scenes = new Set<string>();
  readonly heard = new Set<Command>();
  /** Messages after which nothing is left to play: the player sits before a picture that answers no tap. */
  readonly openEnds = new Map<Command, "here" | "in an empty scene">();
  private readonly documents: ReadonlyMap<string, GameDocument>;

  constructor(documents: readonly GameDocument[], startUid: string) {
    this.documents = new Map(documents.map((document) => [document.uid, document]));
    const seen = new Set<string>();
    const start = this.enter(startUid);
    const ahead: Moment[] = [{ playing: start, kept: [], rows: [], said: start[0]! }];
    for (let moment = ahead.pop(); moment; moment = ahead.pop()) {
      const key = JSON.stringify(moment);
      if (!seen.has(key)) ahead.push(...this.follow(moment));
      seen.add(key);
    }
  }

  private enter(uid: string): Playing[] {
    if (!this.documents.has(uid)) return [];
    this.scenes.add(uid);
    return [{ uid, next: 0 }];
  }

  private commandsIn = ({ uid }: Playing): readonly Command[] => commandsOf(this.documents.get(uid)!);

  private follow(moment: Moment): Moment[] {
    const current = moment.playing.at(-1);
    if (!current) {
      const lastWords = this.commandsIn(moment.said)[moment.said.next]!;
      this.openEnds.set(lastWords, moment.isEmpty ? "in an empty scene" : "here");
      return [];
    }
    const commands = this.commandsIn(current);
    const command = commands[current.next];
    const callers = moment.playing.slice(0, -1);
    if (!command) return [{ ...moment, playing: callers }];

    const goTo = (next: number): Moment => ({ ...moment, playing: [...callers, { uid: current.uid, next }] });
    const goToLabel = (label: string) => goTo(commands.findIndex((other) => isLabel(other, label)));
    const goOn = goTo(current.next + 1);
    const params: Params = command.params;
    switch (command.id) {
      case "gs.ShowMessage":
        this.heard.add(command);
        return [{ ...goOn, said: current, isEmpty: false }];
      case "gs.CallCommonEvent":
        return this.callEvent(goOn, params);
      case "vn.Choice":
        return [{ ...goOn, rows: [...goOn.rows, params.action!.label] }];
      case "vn.ShowChoices":
        return moment.rows.map((label) => ({ ...goToLabel(label), rows: [] }));
      case "gs.JumpToLabel":
        return [goToLabel(params.name!)];
      case "gs.ShowImageMap":
        return params.waitForCompletion ? buttonLabels(commands).map(goToLabel) : [goOn];
      case "gs.Idle":
        return buttonLabels(commands).map(goToLabel);
      case "gs.Condition":
      case "gs.ConditionElse":
        return [goOn, goTo(endOfBlock(commands, current.next))];
      case "vn.CallScene":
        return [{ ...goOn, playing: [...goOn.playing, ...this.enter(params.scene!.uid)] }];
      case "vn.ChangeScene":
        return this.changeScene(goOn, params);
      case "vn.ReturnToPreviousScene":
        return [{ ...goOn, playing: goOn.kept.at(-1) ?? goOn.playing, kept: goOn.kept.slice(0, -1) }];
      default:
        return [goOn];
    }
  }

  private callEvent(goOn: Moment, { commonEventId, parameters }: Params): Moment[] {
    if (commonEventId === eventUids["Add Choice"])
      return [{ ...goOn, rows: [...goOn.rows, parameters!.values[1]!] }];
    if (commonEventId !== eventUids["Show Choices"]) return [goOn];
    return goOn.rows.map((uid) => ({ ...goOn, playing: [...goOn.playing, ...this.enter(uid)], rows: [] }));
  }

  private changeScene(goOn: Moment, { scene, savePrevious }: Params): Moment[] {
    if (!scene) return [];
    const playing = this.enter(scene.uid);
    const isEmpty = playing.every((next) => this.commandsIn(next).length === 0);
    return [{ ...goOn, playing, kept: savePrevious ? [...goOn.kept, goOn.playing] : [], isEmpty }];
  }
}

const isLabel = ({ id, params }: Command, label: string): boolean =>
  id === "gs.Label" && (params as Params).name === label;

const buttonLabels = (commands: readonly Command[]): string[] =>
  commands
    .filter(({ id }) => id === "gs.ShowImageMap" || id === "gs.AddHotspot")
    .flatMap(({ id, params }) => targetsOf(id, params));

function endOfBlock(commands: readonly Command[], start: number): number {
  const end = commands.findIndex(({ indent }, index) => index > start && indent <= commands[start]!.indent);
  return end < 0 ? commands.length : end;
}
