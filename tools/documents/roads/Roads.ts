import type { Command } from "../../../game/builders/command";
import type { GameDocument } from "../../../game/builders/document";
import { commandsOf } from "../findFaults";
import { waysOn } from "./waysOn";

/** A command that is played on some road, or the end of a scene. */
export interface Moment {
  readonly scene: PlayedScene;
  readonly place: number;
  /** None at the end. */
  readonly command: Command | undefined;
  readonly next: Moment[];
}

export interface PlayedScene {
  readonly uid: string;
  readonly name: string;
  readonly commands: readonly Command[];
  /** By their place. The last one is the end, if a road comes to it. */
  readonly moments: Moment[];
  /** What plays it as a part of another scene, which then goes on. */
  readonly callers: Moment[];
  /** What leaves for it for good: nothing goes on at its end. */
  readonly farewells: Moment[];
}

/**
 * Plays the game without a screen, through every button, row and choice. Each scene is played once, whoever calls it: at
 * its end all callers go on. So roads may come back to where they have been, and the work grows with the story, not with
 * the number of its roads.
 */
export class Roads {
  readonly scenes = new Map<string, PlayedScene>();
  readonly moments: Moment[] = [];
  private readonly documents: ReadonlyMap<string, GameDocument>;

  /** Begins with each of the given scenes. */
  constructor(documents: readonly GameDocument[], starts: readonly string[]) {
    this.documents = new Map(documents.map((document) => [document.uid, document]));
    for (const uid of starts) this.momentAt(this.sceneOf(uid), 0);
    // The list grows meanwhile.
    for (const moment of this.moments) this.follow(moment);
  }

  private follow(moment: Moment): void {
    const { scene, place, command } = moment;
    if (!command) {
      for (const caller of scene.callers) this.lead(moment, caller.scene, caller.place + 1);
      return;
    }
    const { next, plays, leavesFor } = waysOn(scene.commands, place);
    const called = plays?.filter((uid) => this.documents.has(uid)) ?? [];
    for (const uid of called) this.call(moment, this.sceneOf(uid));
    if (leavesFor) {
      const following = this.sceneOf(leavesFor);
      following.farewells.push(moment);
      this.lead(moment, following, 0);
    }
    if (called.length === plays?.length) return;
    for (const nextPlace of next) this.lead(moment, scene, nextPlace);
  }

  private call(caller: Moment, called: PlayedScene): void {
    called.callers.push(caller);
    this.lead(caller, called, 0);
    const end = endOf(called);
    if (end) this.lead(end, caller.scene, caller.place + 1);
  }

  private lead(from: Moment, scene: PlayedScene, place: number): void {
    from.next.push(this.momentAt(scene, place));
  }

  private momentAt(scene: PlayedScene, place: number): Moment {
    const known = scene.moments[place];
    if (known) return known;
    const moment = { scene, place, command: scene.commands[place], next: [] };
    scene.moments[place] = moment;
    this.moments.push(moment);
    return moment;
  }

  private sceneOf(uid: string): PlayedScene {
    const known = this.scenes.get(uid);
    if (known) return known;
    const document = this.documents.get(uid)!;
    const { name } = document.items;
    const scene = { uid, name, commands: commandsOf(document), moments: [], callers: [], farewells: [] };
    this.scenes.set(uid, scene);
    return scene;
  }
}

/** None when no road comes to it. */
export const endOf = ({ moments, commands }: PlayedScene): Moment | undefined => moments[commands.length];

/** The moments right before each. */
export function findEarlier(moments: readonly Moment[]): ReadonlyMap<Moment, readonly Moment[]> {
  const earlier = new Map<Moment, Moment[]>(moments.map((moment) => [moment, []]));
  for (const moment of moments) for (const next of moment.next) earlier.get(next)!.push(moment);
  return earlier;
}
