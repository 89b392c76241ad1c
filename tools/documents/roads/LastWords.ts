import type { Command } from "../../../game/words/command";
import type { GameDocument } from "../../../game/words/document";
import { endOf, findEarlier, type Moment, type PlayedScene, Roads } from "./Roads";

/** Finds the messages that may be the last ones where a road stops. */
export class LastWords {
  private readonly earlier: ReadonlyMap<Moment, readonly Moment[]>;
  /** The same scenes, each played up to its first messages. */
  private readonly silent: ReadonlyMap<string, PlayedScene>;

  constructor(documents: readonly GameDocument[], { scenes, moments }: Roads) {
    this.earlier = findEarlier(moments);
    this.silent = new Roads(documents, [...scenes.keys()], isMessage).scenes;
  }

  /** Of a scene for whose end nobody waits. */
  of(end: Moment): Command[] {
    const words = new Set<Command>();
    // All three grow meanwhile. The last scene was left for, not called; what was called is not left at its beginning.
    const last = new Set([end]);
    const called = new Set<Moment>();
    const before = new Set<Moment>();
    const search = (later: Moment, seen: Set<Moment>): void => {
      for (const earlier of this.earlier.get(later)!) {
        const { command, scene } = earlier;
        if (!command) {
          called.add(earlier);
          if (this.isSilent(scene)) seen.add(later.scene.moments[later.place - 1]!);
        } else if (isMessage(command)) words.add(command);
        else if (seen === before || !isEntrance(earlier, later)) seen.add(earlier);
        else if (seen === last && later.scene.farewells.includes(earlier)) before.add(earlier);
      }
    };
    for (const moments of [last, before, called]) for (const moment of moments) search(moment, moments);
    return [...words];
  }

  /** Whether a road leads through it without a word. */
  private isSilent({ uid }: PlayedScene): boolean {
    return endOf(this.silent.get(uid)!) !== undefined;
  }
}

const isMessage = ({ id }: Command): boolean => id === "gs.ShowMessage";

const isEntrance = (earlier: Moment, { scene, place }: Moment): boolean =>
  place === 0 && (scene.callers.includes(earlier) || scene.farewells.includes(earlier));
