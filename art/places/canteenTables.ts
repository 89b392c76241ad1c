import { addBackpack, bagCloths } from "./furniture/bags";
import {
  addCondiments,
  addIcedTea,
  addLongTable,
  addPlasticStool,
  addRiceWithEgg,
} from "./furniture/canteenTable";
import { addTableSetting } from "./furniture/diningSet";
import type { Material, Model } from "./model/Model";
import { paints } from "./model/materials";
import { planks } from "./model/patterns";
import { createPupil } from "./people/crowd";
import { addFacingSitter, addSittingPupil, type Sitter } from "./people/standees";
import type { Point } from "./trace/scene";

const seats = ["#D9534F", "#3F8FB0", "#E8B03E", "#4F9A78"];

/** Drawings of the characters from the story who sit in the canteen. */
export interface Company {
  /** Arvan, who sits alone at his table with a book. */
  readonly reader: Sitter;
  /** The friend who has invited Steven to a cola. */
  readonly host?: Sitter;
  /** A friend at one of the crowded tables. A bag keeps the seat opposite the friend free. */
  readonly friend?: {
    readonly drawing: Sitter;
    readonly bag: keyof typeof bagCloths;
    readonly table: number;
    readonly seat: 1 | 3 | 5;
  };
}

/** Adds the canteen's tables with stools, food and guests. Without `company`, the canteen is empty. */
export function addCanteenTables(model: Model, eye: Point, company: Company | null): void {
  const top = planks("#DDB07C", "#B07E4E");
  const crowded = [
    [-2.7, 3.1],
    [-0.7, 4.6],
    [-4.7, 6.3],
    [4.4, 6.3],
  ];
  crowded.forEach(([x, z], number) => {
    const table = model.at(x, 0, z, ((number % 3) - 1) * 0.03);
    addLongTable(table, top);
    addCondiments(table.at(0.05, 0.74, 0));
    const friend = company?.friend?.table === number ? company.friend : null;
    addStoolsAround(table, number).forEach((stool, seat) => {
      if (friend?.seat === seat) addFacingSitter(stool, friend.drawing, eye);
      else if (friend?.seat === seat + 1) addBackpack(stool.at(0, 0.43, 0), eye, bagCloths[friend.bag]);
      else if (company) addGuest(stool, number, seat, eye);
    });
  });
  addReadersTable(model.at(2.5, 0, 3.1, -0.06), top, eye, company?.reader);
  addColaTable(model.at(1.4, 0, 0.7), top, eye, company?.host);
  addLoneTable(model.at(-4.45, 0, 2.2, 0.1), top);
}

function addStoolsAround(table: Model, first: number, count = 6): Model[] {
  return Array.from({ length: count }, (_, seat) => {
    const side = seat % 2 ? 1 : -1;
    const x = (Math.floor(seat / 2) - (count / 2 - 1) / 2) * 0.66;
    const stool = table.at(x, 0, side * 0.62, side > 0 ? Math.PI : 0);
    addPlasticStool(stool, seats[(first + seat) % 4]);
    return stool;
  });
}

/**
 * Direction in which each guest at a table looks: -1 to the left neighbour, 1 to the right neighbour, 0 straight ahead.
 */
const talks: readonly (-1 | 0 | 1)[][] = [
  [1, 0, -1, 1, 0, 1],
  [0, -1, 1, 1, -1, 0],
];
const meals = ["eating", "glass", "cheek", "folded", "eating", "talking"] as const;

function addGuest(stool: Model, table: number, seat: number, eye: Point): void {
  const number = table * 6 + seat;
  const looks = talks[table % 2][seat];
  const hands = meals[(number * 5 + table) % meals.length];
  addSittingPupil(
    stool,
    { ...createPupil(number), looks, hands, looksDown: hands === "eating" && looks === 0 },
    eye,
  );
  if (hands === "eating" || seat % 2 === 0) addRiceWithEgg(stool.at(0.02, 0.74, 0.5));
}

function addReadersTable(table: Model, top: Material, eye: Point, reader?: Sitter): void {
  addLongTable(table, top, 1.5);
  addCondiments(table.at(0.42, 0.74, 0));
  const stools = addStoolsAround(table, 1, 4);
  if (!reader) return;
  addFacingSitter(stools[1], reader, eye);
  addRiceWithEgg(table.at(-0.56, 0.74, -0.06));
}

/** Adds a table with two bottles of cola. */
function addColaTable(table: Model, top: Material, eye: Point, host?: Sitter): void {
  addLongTable(table, top, 1.5);
  const stools = addStoolsAround(table, 2, 4);
  if (host) addFacingSitter(stools[1], host, eye);
  for (const x of [-0.2, 0.34]) {
    const bottle = table.at(x, 0.74, x * 0.3);
    bottle.tube([0, 0, 0], 0.036, 0.14, "#4A2018");
    bottle.tube([0, 0.05, 0], 0.037, 0.055, paints.red);
    bottle.tube([0, 0.14, 0], 0.036, 0.06, "#4A2018", 0.4);
    bottle.tube([0, 0.2, 0], 0.0145, 0.045, "#6A3426");
    bottle.bar([0, 0.2, 0], [0.03, 0.33, 0.01], 0.005, "#FFF6E2");
  }
  addRiceWithEgg(table.at(0.06, 0.74, -0.12));
  addCondiments(table.at(0.6, 0.74, 0.24, Math.PI));
}

/** Adds a small table with one stool near the yard, for the scene in which Steven eats alone. */
function addLoneTable(table: Model, top: Material): void {
  addLongTable(table, top, 1.1);
  addPlasticStool(table.at(0.1, 0, -0.62), seats[1]);
  addTableSetting(table.at(0.08, 0.74, -0.1));
  addIcedTea(table.at(0.34, 0.74, -0.04));
  addCondiments(table.at(0.04, 0.74, 0.24));
}
