/*
 * Pairs each picture of the choice menu and the confirmation dialog with a size from the game's
 * geometry and a function that returns its SVG. The two states of a row or a button are separate
 * pictures from the same function, which differ just in the flag or state passed in. The rows stay
 * without words, while questions and answers have theirs painted in, so a new wording needs a new
 * picture.
 */
import { choiceMenu, confirmDialog, type Size } from "../../game/geometry";
import { text } from "../lib/lettering";
import { linearGradient } from "../lib/svg";
import type { PictureJob } from "../PictureJob";
import { type ButtonState, buttonColours, drawPillButton, drawSheet, paper } from "./paper";
import { smallPictureJob } from "./smallPictureJob";

const pictureJob = (name: string, size: Size, draw: () => string) =>
  smallPictureJob("art/menus/dialogs.ts", `Pictures/${name}`, size, draw);

/** Draws one row of a menu of choices, without its text, which the game adds. */
function drawChoiceRow(touched: boolean): string {
  const { width, height } = choiceMenu.firstRow;
  const white = (at: number, opacity: number) => ({ at, colour: "#FFFFFF", opacity });
  // As a mask, this gradient keeps the pattern at both ends of the row, where the white is opaque,
  // and hides it from 16 % to 84 % of the width, so that the text gets a plain ground.
  const ends = linearGradient([white(0, 1), white(0.16, 0), white(0.84, 0), white(1, 1)], 0, 0, width, 0);
  // The radius of 43 is half the height of 86, which turns both ends into half circles. A new
  // height needs a new radius too.
  return drawSheet(
    { x: 8, y: 15, width: 915, height: 86 },
    {
      radius: 43,
      colours: touched ? ["#FFE9B8", "#FBCB77"] : [paper.light, paper.low],
      edge: touched ? buttonColours.touched.edge : paper.edge,
      edgeWidth: touched ? 3 : 2.4,
      opacity: 0.96,
      shadow: 3.5,
      pattern: touched ? { size: 40, opacity: 0.5, colour: "#FFF3DC" } : { size: 40, opacity: 0.2 },
      patternMask: `${ends.definition}<rect width="${width}" height="${height}" fill="${ends.paint}"/>`,
    },
  );
}

function drawQuestion(heading: string, below: string): string {
  // Both lines of text are centred on this x through their anchor of 0.5. The sheet and the mask
  // have fixed numbers instead and don't follow the picture's size: 10 + 602 + 10 gives the mask's
  // width of 622. The mask ends at y 48, so the pattern shows in a strip at the top of the sheet,
  // from 8 to 48.
  const middle = confirmDialog.picture.width / 2;
  return [
    drawSheet(
      { x: 10, y: 8, width: 602, height: 258 },
      {
        radius: 30,
        pattern: { size: 48, opacity: 0.15 },
        patternMask: '<rect width="622" height="48" fill="#FFFFFF"/>',
      },
    ),
    text(heading, middle, 102, 38, paper.heading, { face: "title", anchor: 0.5 }),
    text(below, middle, 142, 22, paper.text, { anchor: 0.5 }),
  ].join("");
}

function drawAnswerButton(words: string, state: ButtonState): string {
  // The size of the "yes" button serves for both answers, so "no" has to be equally large. The
  // pill keeps 2 pixels free at each side and 3 above and below, so that its edge isn't cut off.
  const { width, height } = confirmDialog.yes;
  return (
    drawPillButton({ x: 2, y: 3, width: width - 4, height: height - 6 }, state, 2) +
    text(words, width / 2, 38.5, 24, buttonColours[state].text, { face: "textMedium", anchor: 0.5 })
  );
}

const { picture, yes, no } = confirmDialog;

export const dialogJobs: readonly PictureJob[] = [
  pictureJob("Choice_Idle", choiceMenu.firstRow, () => drawChoiceRow(false)),
  pictureJob("Choice_Active", choiceMenu.firstRow, () => drawChoiceRow(true)),
  pictureJob("Prompt_Confirm_SaveLoad", picture, () =>
    drawQuestion("Muat permainan ini?", "Bagian yang belum disimpan akan hilang."),
  ),
  pictureJob("Prompt_Quit", picture, () =>
    drawQuestion("Kembali ke menu utama?", "Bagian yang belum disimpan akan hilang."),
  ),
  pictureJob("Prompt_Ending", picture, () =>
    drawQuestion("Ceritanya berakhir di sini.", "Kembali ke menu utama?"),
  ),
  pictureJob("Prompt_Reset", picture, () =>
    drawQuestion("Hapus riwayat?", "Riwayat baca dan galeri hilang, simpanan tetap ada."),
  ),
  pictureJob("Prompt_Yes_Idle", yes, () => drawAnswerButton("Ya", "idle")),
  pictureJob("Prompt_Yes_Hover", yes, () => drawAnswerButton("Ya", "touched")),
  pictureJob("Prompt_No_Idle", no, () => drawAnswerButton("Tidak", "idle")),
  pictureJob("Prompt_No_Hover", no, () => drawAnswerButton("Tidak", "touched")),
];
