/*
 * Draws the screens, signs and printed things of the internet café as SVG markup, which drawing()
 * receives with the size of the canvas. Backgrounds come first, because SVG paints later shapes
 * over earlier ones. Canvas proportions stay close to those of the boxes that show the pictures,
 * so a change of one without the other would stretch the image. The texts are fixed and do not
 * depend on the scene.
 */
import { text } from "../lib/lettering";
import { drawing } from "./model/drawing";

/** Draws the content of the four screens: a racing game, a web search, a dungeon and a farm game. */
export const drawScreens = () =>
  [
    `<rect width="160" height="100" fill="#3A78E0"/><rect y="58" width="160" height="42" fill="#4FB870"/><path d="M56 100L76 58h8L104 100z" fill="#5A5A6E"/>
    <path d="M80 62v6M80 74v8M80 90v8" stroke="#fff" stroke-width="3"/><circle cx="126" cy="24" r="11" fill="#FFE58A"/><rect x="66" y="76" width="22" height="14" rx="4" fill="#E8463C"/>
    <rect x="6" y="6" width="50" height="8" rx="3" fill="#1E2A4A"/><rect x="8" y="8" width="34" height="4" fill="#FF7A59"/>`,
    `<rect width="160" height="100" fill="#F4F8FF"/><rect width="160" height="14" fill="#3B6FE0"/><rect x="34" y="4" width="92" height="6" rx="3" fill="#fff"/>
    <rect x="10" y="24" width="90" height="7" fill="#8FB1F2"/><rect x="10" y="37" width="120" height="4" fill="#C5CBD8"/><rect x="10" y="46" width="110" height="4" fill="#C5CBD8"/>
    <rect x="10" y="60" width="62" height="30" rx="3" fill="#FFC46B"/><rect x="82" y="60" width="62" height="30" rx="3" fill="#8FD6B0"/>`,
    `<rect width="160" height="100" fill="#2B1450"/><path d="M0 100L50 40L80 72L120 30L160 80V100z" fill="#7C3FC0"/><circle cx="40" cy="26" r="13" fill="#FF9CCB"/>
    <path d="M72 90v-20l8 -8l8 8v20z" fill="#7FF0E0"/><rect x="96" y="8" width="56" height="6" rx="3" fill="#7FF0E0"/>`,
    `<rect width="160" height="100" fill="#8FD3F0"/><path d="M0 60Q60 36 160 56V100H0z" fill="#7CC46A"/><path d="M10 78h60M10 88h60M14 70h52" stroke="#A87444" stroke-width="5"/>
    <path d="M96 72v-22l20 -14l20 14v22z" fill="#FFF2D0"/><path d="M90 52l26 -20l26 20z" fill="#D8584A"/><rect x="110" y="58" width="11" height="14" fill="#8A5A3A"/>`,
  ].map((content) => drawing(160, 100, content, 4));

/** Draws the cashier's program, which shows the state of each computer. */
export const drawBillingScreen = () => {
  // The second entry is the text at the right end of the row, usually a time, and the third is the
  // colour of the bar. Labels start 6 units inside the bar, and anchor 1 makes the right text end
  // 6 units before its other edge.
  const rows = [
    ["1", "01:20", "#4FB870"],
    ["2", "00:45", "#4FB870"],
    ["3", "NGAMBEK", "#E8463C"],
    ["4", "02:10", "#F2B13C"],
  ].map(
    ([place, time, color], i) =>
      `<rect x="8" y="${24 + i * 18}" width="144" height="14" rx="3" fill="${color}"/>${text(`PC ${place}`, 14, 35 + i * 18, 11, "#fff", { face: "textBold" })}
      ${text(time, 146, 35 + i * 18, 11, "#fff", { face: "textBold", anchor: 1 })}`,
  );
  // Bars start at y 24 and follow at steps of 18, so the fourth ends at 78 + 14 = 92. A fifth
  // would end at 110, below the canvas of 100.
  return drawing(
    160,
    100,
    `<rect width="160" height="100" fill="#22304E"/>${text("BILLING", 80, 16, 12, "#BFE7FF", { face: "textBold", anchor: 0.5 })}${rows.join("")}`,
    4,
  );
};

/** Draws the neon sign "WARNET", which means internet café. */
export const drawNeonSign = () =>
  drawing(
    520,
    110,
    `<rect width="520" height="110" rx="12" fill="#2A1C30"/><rect x="7" y="7" width="506" height="96" rx="8" fill="none" stroke="#E0609A" stroke-width="5"/>
    ${text("WARNET", 260, 86, 88, "#FFA65C", { face: "textBold", anchor: 0.5, spacing: 8 })}`,
    3,
  );

/**
 * Draws a trophy on a disc between two lines of text. Cup, stem and foot are one filled path,
 * while the handles are strokes with fill "none", since a filled curve would close into a solid
 * shape.
 */
export const drawTournamentPoster = () =>
  drawing(
    100,
    140,
    `<rect width="100" height="140" fill="#E8604C"/><circle cx="50" cy="66" r="34" fill="#FFD27A"/>
    <path d="M32 50h36v14q0 18 -18 20q-18 -2 -18 -20zM44 84h12v10h-12zM36 94h28v8h-28z" fill="#7A3A2A"/><path d="M32 54h-9q0 16 11 16M68 54h9q0 16 -11 16" stroke="#7A3A2A" stroke-width="4" fill="none"/>
    ${text("TURNAMEN", 50, 24, 15.5, "#fff", { face: "textBold", anchor: 0.5 })}${text("SABTU", 50, 126, 16, "#fff", { face: "textBold", anchor: 0.5 })}`,
    3,
  );

/** Draws the sign with the prices for an hour, three hours and a night. */
export const drawPriceSign = () => {
  // Baselines lie at 57, 81 and 105, centred on x 85, half the width of the canvas. A fourth line
  // would fall at 129, below the sheet of 120.
  const lines = ["1 jam   Rp 4.000", "3 jam   Rp 10.000", "Malam   Rp 15.000"].map((line, i) =>
    text(line, 85, 57 + i * 24, 17, "#3A2A38", { face: "textMedium", anchor: 0.5 }),
  );
  // The coloured header is 28 high, which leaves room above the first price for its capitals.
  return drawing(
    170,
    120,
    `<rect width="170" height="120" fill="#FFF6E2"/><rect width="170" height="28" fill="#2E8F8A"/>
    ${text("TARIF", 85, 21, 20, "#fff", { face: "textBold", anchor: 0.5 })}${lines.join("")}`,
    3,
  );
};

/** Draws the number above a computer. */
export const drawComputerNumber = (number: number) =>
  drawing(
    60,
    60,
    `<rect width="60" height="60" fill="#F2A541"/>${text(String(number), 30, 45, 42, "#3A2A38", { face: "textBold", anchor: 0.5 })}`,
    2,
  );

/**
 * Draws the cover of the manual on the counter. The second word is longer and so has a smaller
 * size, 11 instead of 15, to fit the width of 60. The line below runs from x 12 to 48 and is
 * centred like the text.
 */
export const drawManualCover = () =>
  drawing(
    60,
    80,
    `<rect width="60" height="80" fill="#C4503A"/>${text("BUKU", 30, 30, 15, "#FFF6E2", { face: "textBold", anchor: 0.5 })}
    ${text("PANDUAN", 30, 47, 11, "#FFF6E2", { face: "textBold", anchor: 0.5 })}<path d="M12 58h36" stroke="#FFF6E2" stroke-width="3"/>`,
    4,
  );
