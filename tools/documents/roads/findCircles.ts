/*
 * Searches for circles in two steps. A plain walk along the roads first sorts out the starts that
 * cannot come back before the player is asked, and playSilently then plays the remaining ones with
 * switches and callers. Each circle found is kept under its last command that leads back, from
 * which the fault's line and conditions are told later.
 */
import { type Command, scriptLine } from "../../../game/builders/command";
import { globalNumbers } from "../../../game/names/variables";
import { tellLine } from "../tellLine";
import { playSilently, type SilentCircle, type SwitchParams } from "./playSilently";
import type { Moment, Roads } from "./Roads";
import { asksPlayer } from "./waysOn";

/** Circles in which no word comes, by the commands that lead back: the game would stand still. */
export function findCircles({ moments }: Roads): ReadonlyMap<Command, SilentCircle> {
  const circles = new Map<Command, SilentCircle>();
  const told = new Set<Moment>();
  for (const start of moments) {
    if (!isWayBack(start) || told.has(start) || !mayComeBack(start)) continue;
    const circle = playSilently({ moment: start, switches: {}, callers: [] });
    const last = circle?.moments.findLast(isWayBack);
    // Another start may run into a circle that is already told, so the circle's last way back is
    // checked as well as the start.
    if (!circle || !last || told.has(last)) continue;
    circles.set(last.command!, circle);
    for (const moment of circle.moments) told.add(moment);
  }
  return circles;
}

/**
 * Place 5 leading to place 2, or to itself, is a way back; 5 leading to 6 is not. The end of a
 * scene has no command and does not count.
 */
const isWayBack = ({ command, scene, place, next: [next] }: Moment): boolean =>
  command?.[scriptLine] !== undefined && next !== undefined && (next.scene !== scene || next.place <= place);

/** Whether some road leads there again before the next word. */
function mayComeBack(start: Moment): boolean {
  // Begins with what follows, not with the start itself, so that finding the start in the set
  // proves a return.
  const ahead = new Set(start.next);
  // The set grows meanwhile.
  for (const { command, next } of ahead)
    if (!command || !asksPlayer(command)) for (const moment of next) ahead.add(moment);
  return ahead.has(start);
}

export function tellCircle(last: Command, { moments, switches }: SilentCircle): string {
  const asked = moments.flatMap(
    ({ command }) => (command?.params as SwitchParams | undefined)?.variable ?? [],
  );
  // Names just the switches that commands of the circle refer to; one without an entry in switches
  // is told as off.
  const conditions = Object.entries(globalNumbers.switch)
    .filter(([, number]) => asked.some(({ index }) => index === number))
    .map(([name, number]) => `"${name}" is ${switches[number] ? "on" : "off"}`);
  const when = conditions.length > 0 ? `while ${conditions.join(" and ")}, ` : "";
  return tellLine(
    last[scriptLine]!,
    `${when}this leads round in a circle without a word; a message or a menu belongs on the way`,
  );
}
