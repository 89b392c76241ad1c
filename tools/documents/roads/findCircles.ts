import { type Command, scriptLine } from "../../../game/words/command";
import { findEarlier, type Moment, type Roads } from "./Roads";
import { asksPlayer } from "./waysOn";

/** The commands that close a circle from which no road leads to a word: the game would stand still. */
export function findCircles({ moments }: Roads): Command[] {
  const earlier = findEarlier(moments);
  const alive = new Set(moments.filter(isAlive));
  // The set grows meanwhile.
  for (const moment of alive) for (const last of earlier.get(moment)!) alive.add(last);

  const closing = new Set<Command>();
  const walked = new Set<Moment>(alive);
  for (const start of moments) {
    const walk: Moment[] = [];
    let moment = start;
    for (; !walked.has(moment); moment = moment.next[0]!) {
      walked.add(moment);
      walk.push(moment);
    }
    const circle = walk.includes(moment) ? walk.slice(walk.indexOf(moment)) : [];
    const last = circle.find(isWayBack)?.command;
    if (last) closing.add(last);
  }
  return [...closing];
}

const isAlive = ({ command, next }: Moment): boolean =>
  next.length === 0 || (command !== undefined && asksPlayer(command));

const isWayBack = ({ command, scene, place, next }: Moment): boolean =>
  command?.[scriptLine] !== undefined && (next[0]!.scene !== scene || next[0]!.place <= place);
