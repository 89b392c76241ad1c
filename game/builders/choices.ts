import type { Rect } from "../geometry";
import { type Command, command, type Steps } from "./command";
import { callEvent } from "./flow";
import { localizable } from "./primitives";

export interface MenuRow {
  readonly text: string;
  /** Uid of the scene that the row plays; "" plays nothing. */
  readonly sceneUid: string;
}

/** Large rows, one under the other; the chosen row's scene is played, then this one goes on. */
export const showMenu = (rows: readonly MenuRow[]): Steps => [
  rows.map(({ text, sceneUid }) => callEvent("Add Choice", text, sceneUid)),
  callEvent("Show Choices"),
];

export interface Choice {
  readonly text: string;
  readonly label: string;
  /** A place of its own on the screen; without one, the choices stand in a column. */
  readonly area?: Rect;
}

const noArea: Rect = { x: 0, y: 0, width: 300, height: 50 };

const choice = ({ text, label, area }: Choice): Command => {
  const { x, y, width, height } = area ?? noArea;
  return command("vn.Choice", {
    text: localizable(text),
    action: { type: 0, label },
    enabled: 1,
    defaultChoice: 0,
    positionType: area ? 1 : 0,
    box: { x, y, size: { width, height } },
  });
};

/** Small rows; each leads to a label of the same scene. */
export const showChoiceRows = (rows: readonly Choice[]): Steps => [
  rows.map(choice),
  command("vn.ShowChoices", {}),
];
