import type { Rect } from "../geometry";
import { type Command, command, type Steps } from "./command";
import { callEvent } from "./flow";
import { localizable } from "./primitives";

export interface MenuRow {
  readonly text: string;
  /** Uid of the scene that the row plays, or "" for none. */
  readonly sceneUid: string;
}

/** Shows a menu of large rows. Plays the scene of the chosen row, then continues. */
export const playSceneFromMenu = (rows: readonly MenuRow[]): Steps => [
  rows.map(({ text, sceneUid }) => callEvent("Add Choice", text, sceneUid)),
  callEvent("Show Choices"),
];

export interface Choice {
  readonly text: string;
  readonly label: string;
  /** Position and size on the screen. Choices without an area are arranged in a column. */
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

/** Shows choices as small rows. A tap on a row jumps to the choice's `label` in the same scene. */
export const showChoiceRows = (rows: readonly Choice[]): Steps => [
  rows.map(choice),
  command("vn.ShowChoices", {}),
];
