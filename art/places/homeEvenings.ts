import { backpack, bagCloths } from "./furniture/bags";
import { bookPile } from "./furniture/books";
import { icedTea } from "./furniture/canteenTable";
import { crispBowl } from "./furniture/crispBowl";
import { diningChair } from "./furniture/diningSet";
import { homeOn } from "./home";
import { breakfast, dinner } from "./homeTable";
import type { Model } from "./model/Model";
import { arvanReading } from "./people/arvan";
import { layMother, layMotherWithPhone } from "./people/asleep";
import { seatBoth } from "./people/dozing";
import { aliyahListening, juliusEating } from "./people/friends";
import { motherWaiting } from "./people/motherWaiting";
import { sitFacing } from "./people/standees";
import type { Point } from "./trace/scene";

/** Three guests across the table, more books than answers, and the crisps that will play all the parts. */
function homework(table: Model, eye: Point): void {
  const guests = [juliusEating(), aliyahListening(), arvanReading()];
  // Each before a free piece of the wall: what stands on the sideboard would grow out of their hair.
  const places = [-0.78, -0.15, 0.58];
  guests.forEach((guest, i) => {
    const chair = table.at(places[i], 0, 0.78, Math.PI);
    diningChair(chair);
    sitFacing(chair, guest, eye);
  });
  diningChair(table.at(-1.36, 0, 0.78, Math.PI));
  backpack(table.at(-1.36, 0.48, 0.72), eye, bagCloths.red);
  const top = table.at(0, 0.735, 0);
  crispBowl(top.at(-0.4, 0, 0.12));
  bookPile(top.at(-0.76, 0, -0.02, 0.3), ["#3F7FB0", "#E8B450", "#5E9A78"]);
  bookPile(top.at(0.34, 0, 0.06, -0.2), ["#C9544A", "#4A5E86"]);
  for (const [x, z] of [
    [0.02, 0.2],
    [0.14, -0.06],
    [0.84, 0.16],
    [-0.3, -0.24],
  ])
    icedTea(top.at(x, 0, z));
  for (const [x, turn] of [
    [-0.02, 0.12],
    [0.5, -0.2],
  ]) {
    top.box([x - 0.11, 0, -0.4], [0.22, 0.008, 0.28], "#FFFDF4", { turn });
    top.bar([x + 0.16, 0.012, -0.36], [x + 0.19, 0.012, -0.22], 0.006, "#2F5FA8");
  }
}

export const homeWithGuests = homeOn({ layTable: homework });

/** Mama sits across the table, on the chair at the right. */
const withMother =
  (layTable: (table: Model) => void) =>
  (table: Model, eye: Point): void => {
    layTable(table);
    sitFacing(table.at(0.42, 0, 0.76, Math.PI), motherWaiting(), eye);
  };

export const motherAtDinner = homeOn({ layTable: withMother(dinner) });
export const motherAtBreakfast = homeOn({ layTable: withMother(breakfast) });

/** Mama has waited too long: as she falls asleep, and with Papa's sarong over her. On one road she still holds the phone. */
export const motherDozing = homeOn({ layTable: dinner, onSofa: seatBoth });
export const motherCovered = homeOn({ layTable: dinner, onSofa: layMother });
export const motherWithPhone = homeOn({ layTable: dinner, onSofa: layMotherWithPhone });
