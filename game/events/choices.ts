import type { Steps } from "../builders/command";
import { type CommonEvent, textParameter } from "../builders/commonEvent";
import { delayBeforeButtons, ifNumber, label, leaveLoop, loop, waitForButton } from "../builders/flow";
import { addPictureButton, eraseHotspot } from "../builders/hotspots";
import { erasePicture, showPicture } from "../builders/pictures";
import { colour, linear, localizable } from "../builders/primitives";
import { callSceneFromVariable } from "../builders/scenes";
import { fadeTextOut, setTextStyle, showText } from "../builders/texts";
import {
  add,
  addTextToList,
  clearList,
  multiply,
  setNumber,
  storeListItem,
  storeListLength,
} from "../builders/values";
import { choiceMenu } from "../geometry";
import { globalList, localNumber, localText } from "../names/variables";

const texts = globalList("Choices");
const targets = globalList("Choice Actions");

const newText = localText(0, "Text");
const newTarget = localText(1, "Scene ID");

/** Adds a row to the menu that "Show Choices" shows next. A row whose uid belongs to no scene plays nothing. */
export const addChoice: CommonEvent = {
  name: "Add Choice",
  order: 2,
  parameters: [textParameter("Text", newText), textParameter("Call Scene", newTarget, "sceneId")],
  steps: [addTextToList(texts, newText), addTextToList(targets, newTarget)],
};

const row = localNumber(0, "Choice Index");
const rowCount = localNumber(1, "Number of Choices");
/** Number of the row's picture. The row's hotspot and text have the same number. */
const object = localNumber(2, "Picture Number");
const pictureY = localNumber(3, "Picture Y");
const textY = localNumber(4, "Text Y");
const rowText = localText(0, "Choice Text");
const rowTarget = localText(1, "Choice Action");

const firstObject = 200;
const { firstRow, rowDistance, textCentreX, textOffsetY } = choiceMenu;

const repeatForEachRow = (steps: Steps): Steps => [
  setNumber(row, 0),
  loop([
    setNumber(object, firstObject),
    add(object, row),
    ...steps,
    add(row, 1),
    ifNumber(row, "≥", rowCount, [leaveLoop()]),
  ]),
];

const showRow: Steps = [
  storeListItem(texts, row, "text", rowText),
  setNumber(pictureY, rowDistance),
  multiply(pictureY, row),
  add(pictureY, firstRow.y),
  setNumber(textY, pictureY),
  add(textY, textOffsetY),
  showPicture(object, "Choice_Idle", {
    at: { x: firstRow.x, y: pictureY },
    positionType: 2,
    zOrder: 0,
    easing: linear,
  }),
  setTextStyle(object, { font: "Times New Roman", shadow: 1, shadowColor: colour(86, 86, 86) }),
  showText(object, localizable("{C:2}{Y:I}{LT:1}", "518DF5DF718C874FDF5968A8845477489130"), {
    at: { x: textCentreX, y: textY },
    anchor: "top",
  }),
];

const makeRowButton = addPictureButton(object, object, {
  hover: "Choice_Active",
  label: "choice_select",
  stores: { value: row, in: row },
});

/**
 * Shows the added rows as pictures, waits for a tap on a row and calls the row's scene. The small rows of `[choices]` are
 * controls of the engine instead, which `askPlayer` opens (`src/interpreter/commands/questions.ts`).
 */
export const showChoices: CommonEvent = {
  name: "Show Choices",
  order: 0,
  freshVariables: true,
  steps: [
    storeListLength(texts, rowCount),
    repeatForEachRow(showRow),
    delayBeforeButtons,
    repeatForEachRow([makeRowButton]),
    waitForButton(),
    label("choice_select"),
    storeListItem(targets, row, "text", rowTarget),
    repeatForEachRow([eraseHotspot(object), erasePicture(object), fadeTextOut(object)]),
    // Clear the lists before the chosen scene runs, because that scene may show its own menu.
    clearList(texts),
    clearList(targets),
    callSceneFromVariable(rowTarget),
  ],
};
