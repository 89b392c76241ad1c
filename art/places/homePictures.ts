/*
 * Draws the pictures for the walls of the room as SVG markup and passes them to drawing() with the
 * size of the canvas. SVG paints later shapes over earlier ones, so backgrounds come first.
 */
import { text } from "../lib/lettering";
import { drawing } from "./model/drawing";

/** Draws an old family photo: father, mother, two boys and a baby. */
export const drawFamilyPhoto = () => {
  // Everything scales with `size`: the clothes are 3 sizes wide and peak 1.6 sizes below y. For
  // size 12 at (52, 36) they run from x 34 to 88 - 18 = 70, with the top at y 55.2. The face is
  // smaller and lower than the hair circle, which leaves a rim of hair above it.
  const person = (x: number, y: number, size: number, hair: string, clothes: string) =>
    `<path d="M${x - size * 1.5} ${y + size * 4}q0 -${size * 2.4} ${size * 1.5} -${size * 2.4}t${size * 1.5} ${size * 2.4}z" fill="${clothes}"/>
    <circle cx="${x}" cy="${y}" r="${size * 1.12}" fill="${hair}"/><circle cx="${x}" cy="${y + size * 0.25}" r="${size * 0.88}" fill="#EDBE98"/>`;
  return drawing(
    150,
    110,
    `<rect width="150" height="110" fill="#9CC7D8"/><rect y="74" width="150" height="36" fill="#8DB883"/>
    ${person(52, 36, 12, "#3A3440", "#5E86B0")}${person(98, 42, 11, "#5E4238", "#E9A3B0")}
    ${person(30, 66, 9, "#48404F", "#F2C23C")}${person(74, 72, 8, "#48404F", "#E8643E")}${person(112, 62, 6, "#48404F", "#FFFFFF")}`,
    3,
  );
};

/** Draws a calendar on which one day is circled in red. */
export const drawCalendar = () => {
  const days = Array.from({ length: 31 }, (_, i) => {
    const x = 9 + (i % 7) * 12.5;
    const y = 62 + Math.floor(i / 7) * 13;
    return text(String(i + 1), x + 4, y, 8, i % 7 === 0 ? "#D8332E" : "#3A3547", {
      face: "textMedium",
      anchor: 0.5,
    });
  });
  // The red circle has a fixed place around day 18: i = 17 is column 3, row 2, so its text is
  // centred at x 50.5 on baseline 88. Move the circle if the grid changes.
  return drawing(
    100,
    130,
    `<rect width="100" height="130" fill="#FFFDF6"/><rect width="100" height="30" fill="#2E8F8A"/>
    ${text("JULI", 50, 22, 18, "#fff", { face: "textBold", anchor: 0.5 })}<path d="M6 38h88M6 48h88" stroke="#DDD2C0" stroke-width="2"/>${days.join("")}
    <circle cx="51" cy="85" r="7.5" fill="none" stroke="#D8332E" stroke-width="1.8"/>`,
    3,
  );
};

/** Draws a simple landscape picture: two mountains, a road and rice fields. */
export const drawLandscape = () =>
  drawing(
    160,
    100,
    `<rect width="160" height="100" fill="#BFE6F2"/><circle cx="80" cy="40" r="13" fill="#FFC94A"/>
    <path d="M0 58L42 22L80 56L118 20L160 60V100H0z" fill="#5E8FA8"/><path d="M0 58H160V100H0z" fill="#8CC46E"/><path d="M72 58h12l26 42h-64z" fill="#D9C9A0"/>
    <path d="M0 70h62M0 82h54M100 70h60M106 82h54" stroke="#5E9A4E" stroke-width="3"/>`,
    3,
  );
