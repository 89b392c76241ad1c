import { addBackpack, bagCloths } from "./furniture/bags";
import { addBookPile } from "./furniture/books";
import { addIcedTea } from "./furniture/canteenTable";
import { addCrispBowl } from "./furniture/crispBowl";
import { addDiningChair } from "./furniture/diningSet";
import { homePainter } from "./home";
import { addBreakfast, addDinner } from "./homeTable";
import type { Model } from "./model/Model";
import { drawArvanReading } from "./people/arvan";
import { addSleepingMother, addSleepingMotherWithPhone } from "./people/asleep";
import { addMotherAndSteven } from "./people/dozing";
import { drawAliyahListening, drawJuliusEating } from "./people/friends";
import { drawMotherWaiting } from "./people/motherWaiting";
import { addFacingSitter } from "./people/standees";
import type { Point } from "./trace/scene";

/** Adds three guests behind the table, with books, drinks and crisps. */
function addGuests(table: Model, eye: Point): void {
  const guests = [drawJuliusEating(), drawAliyahListening(), drawArvanReading()];
  // Seat the guests in front of empty parts of the wall. Things on the wall would seem to grow out of their hair.
  const places = [-0.78, -0.15, 0.58];
  guests.forEach((guest, i) => {
    const chair = table.at(places[i], 0, 0.78, Math.PI);
    addDiningChair(chair);
    addFacingSitter(chair, guest, eye);
  });
  addDiningChair(table.at(-1.36, 0, 0.78, Math.PI));
  addBackpack(table.at(-1.36, 0.48, 0.72), eye, bagCloths.red);
  const top = table.at(0, 0.735, 0);
  addCrispBowl(top.at(-0.4, 0, 0.12));
  addBookPile(top.at(-0.76, 0, -0.02, 0.3), ["#3F7FB0", "#E8B450", "#5E9A78"]);
  addBookPile(top.at(0.34, 0, 0.06, -0.2), ["#C9544A", "#4A5E86"]);
  for (const [x, z] of [
    [0.02, 0.2],
    [0.14, -0.06],
    [0.84, 0.16],
    [-0.3, -0.24],
  ])
    addIcedTea(top.at(x, 0, z));
  for (const [x, turn] of [
    [-0.02, 0.12],
    [0.5, -0.2],
  ]) {
    top.box([x - 0.11, 0, -0.4], [0.22, 0.008, 0.28], "#FFFDF4", { turn });
    top.bar([x + 0.16, 0.012, -0.36], [x + 0.19, 0.012, -0.22], 0.006, "#2F5FA8");
  }
}

export const homeWithGuests = homePainter({ addToTable: addGuests });

/** Returns a function that lays the table with `addToTable` and adds the mother behind it. */
const withWaitingMother =
  (addToTable: (table: Model) => void) =>
  (table: Model, eye: Point): void => {
    addToTable(table);
    addFacingSitter(table.at(0.42, 0, 0.76, Math.PI), drawMotherWaiting(), eye);
  };

export const motherAtDinner = homePainter({ addToTable: withWaitingMother(addDinner) });
export const motherAtBreakfast = homePainter({ addToTable: withWaitingMother(addBreakfast) });

/** The mother has fallen asleep on Steven's shoulder. */
export const motherDozing = homePainter({ addToTable: addDinner, addToSofa: addMotherAndSteven });
/** The mother sleeps on the sofa under a sarong. */
export const motherCovered = homePainter({ addToTable: addDinner, addToSofa: addSleepingMother });
export const motherWithPhone = homePainter({ addToTable: addDinner, addToSofa: addSleepingMotherWithPhone });
