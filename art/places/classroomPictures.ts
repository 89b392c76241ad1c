import { text } from "../lib/lettering";
import { drawing } from "./model/drawing";

/** Draws the text that the teacher has written on the board on the first day. */
export const drawWelcomeBoard = () =>
  drawing(
    640,
    250,
    `<rect width="640" height="250" fill="#FBFCFA"/>
    ${text("Selamat datang!", 320, 80, 58, "#2F5FA8", { face: "textMedium", anchor: 0.5 })}
    ${text("Kelas X-A  ·  Wali kelas: Pak Gilbert", 320, 136, 30, "#384258", { anchor: 0.5 })}
    <path d="M120 168h400" stroke="#D8574A" stroke-width="4"/>
    ${text("1. Perkenalan   2. Jadwal   3. Tata tertib", 320, 212, 24, "#4A5A6E", { anchor: 0.5 })}`,
    2,
  );

/** Draws a portrait for the wall above the board. */
export const drawPortrait = () =>
  drawing(
    60,
    80,
    `<rect width="60" height="80" fill="#C9483E"/><path d="M8 80q2 -30 22 -30t22 30z" fill="#33374A"/>
    <path d="M24 52l6 14l6 -14z" fill="#fff"/><circle cx="30" cy="34" r="12" fill="#B98562"/>
    <path d="M18 30q2 -14 12 -14t12 14q-4 -6 -12 -6t-12 6z" fill="#2B2530"/>`,
    2,
  );

/** Draws the national emblem of Indonesia, a bird, which hangs above every board. */
export const drawNationalEmblem = () =>
  drawing(
    80,
    80,
    `<path d="M40 10q6 0 7 8q17 -12 30 -8q-3 22 -23 27l-5 7l7 16h-32l7 -16l-5 -7q-20 -5 -23 -27q13 -4 30 8q1 -8 7 -8z" fill="#D9A441"/>
    <path d="M12 18q10 10 18 12M68 18q-10 10 -18 12M16 26q8 6 14 8M64 26q-8 6 -14 8" stroke="#A8782C" stroke-width="2" fill="none"/>
    <path d="M32 30h16v11q-8 12 -16 0z" fill="#C9483E" stroke="#8A2E2A"/><path d="M22 66q18 6 36 0l-2 7q-16 4 -32 0z" fill="#F7F3EA"/>`,
    2,
  );

/** Draws the clock above the door. `sight` is the SVG of its hands, or of a reflection that hides them. */
export const drawClockFace = (sight: string) =>
  drawing(
    100,
    100,
    `<circle cx="50" cy="50" r="49" fill="#3B3448"/><circle cx="50" cy="50" r="42" fill="#fff"/>
    ${sight}<path d="M50 12v6M50 82v6M12 50h6M82 50h6" stroke="#3B3448" stroke-width="3"/>`,
    2,
  );

export const drawClockHands = (hour: number, minute: number) =>
  `<g stroke="#3B3448" stroke-linecap="round"><path d="M50 54V28" stroke-width="6" transform="rotate(${hour * 30 + minute / 2} 50 50)"/>
  <path d="M50 56V17" stroke-width="4" transform="rotate(${minute * 6} 50 50)"/></g>`;

/** Reflection of the morning sun on the clock, which hides its hands. */
export const lightInGlass = `<circle cx="50" cy="50" r="42" fill="#B9D0D9"/>
  <path d="M13 70L70 13L90 37L37 90zM66 86L86 66L89 61L61 89z" fill="#FFFDF2"/>`;

/** Draws a map of Indonesia. */
export const drawIslandsMap = () =>
  drawing(
    300,
    150,
    `<rect width="300" height="150" fill="#BFE3EC"/>
    <path d="M14 30l10 2l16 16l12 8l10 14l10 8l2 16l-8 2l-14 -14l-16 -22l-14 -18l-10 -8zM72 106l10 -2l14 4l18 0l16 4l14 2l-2 6l-22 -3l-20 -2l-22 -4z
    M100 52l8 -6l6 4l12 -10l10 -14l10 4l4 10l-6 6l0 12l-8 10l-4 12l-12 4l-6 -4l-10 -2l-4 -12zM158 56l6 -8l14 0l10 -6l2 4l-10 8l-14 2l0 8l12 -4l6 2l-12 8
    l8 8l4 12l-6 0l-8 -14l-4 4l0 14l-6 0l0 -18l-4 -4zM212 54l4 -8l6 4l-4 8l4 10l-6 -2zM206 80l16 0l2 4l-16 2zM230 66l8 -4l8 4l2 8l8 -6l14 2l22 8l0 40l-12 -2
    l-6 -8l-12 -4l-10 -12l-12 -6l2 -6l-10 -2zM146 116h8l2 4h-8zM160 117h12l0 4h-12zM176 118l12 0l2 4h-14zM190 124l16 -6l4 4l-16 8z"
    fill="#6FB07F" stroke="#4A8460" stroke-width="1.5"/>${text("INDONESIA", 60, 136, 13, "#3E7A8C", { spacing: 4 })}`,
    3,
  );

/** Draws a poster with a title, a sketch and lines that look like small text. */
export const drawPoster = (title: string, ground: string, ink: string, sketch: string) =>
  drawing(
    140,
    190,
    `<rect width="140" height="190" fill="${ground}"/><rect x="6" y="6" width="128" height="178" fill="none" stroke="${ink}" stroke-width="2"/>
    ${text(title, 70, 31, 14.5, ink, { face: "textBold", anchor: 0.5 })}${sketch}
    ${[132, 144, 156, 168].map((y, i) => `<path d="M20 ${y}h${100 - i * 14}" stroke="${ink}" stroke-width="3" opacity=".5"/>`).join("")}`,
    2,
  );

/** Sketch of an open book for a poster. */
export const bookSketch = `<path d="M70 56q-22 -12 -46 -4v56q24 -8 46 4q22 -12 46 -4v-56q-24 -8 -46 4z" fill="#FFFDF6" stroke="#4A3A48" stroke-width="3"/>
  <path d="M70 56v56M34 66q16 -3 28 3M34 78q16 -3 28 3M78 69q14 -6 28 -3M78 81q14 -6 28 -3" stroke="#4A3A48" stroke-width="2" fill="none"/>`;

/** Sketch of a sun over hills for a poster. */
export const sunSketch = `<circle cx="70" cy="78" r="20" fill="#F5B83D"/><path d="M70 46v-8M70 118v-8M38 78h-8M110 78h-8M47 55l-6 -6M99 107l-6 -6M93 55l6 -6M41 107l6 -6"
  stroke="#F5B83D" stroke-width="5"/><path d="M20 122q26 -24 50 0t50 0z" fill="#5E9A78"/>`;

/** Sketch of numbered rules and a crossed-out phone for a poster. */
export const rulesSketch =
  () => `${[54, 74, 94, 114].map((y, i) => text(String(i + 1), 20, y, 17, "#D8332E", { face: "textBold" })).join("")}
  <path d="M37 48h34M37 68h26M37 88h26M37 108h34" stroke="#2F4A78" stroke-width="5"/>
  <rect x="88" y="63" width="20" height="34" rx="4" fill="#33374A"/><rect x="91" y="68" width="14" height="22" fill="#BFE3EC"/>
  <path d="M80 62L116 98" stroke="#D8332E" stroke-width="6"/><circle cx="98" cy="80" r="25" fill="none" stroke="#D8332E" stroke-width="6"/>`;

/** Sketch of a football for a poster. */
export const ballSketch = `<circle cx="70" cy="82" r="34" fill="#FFFDF6" stroke="#33374A" stroke-width="4"/>
  <path d="M70 68l13 10l-5 15h-16l-5 -15zM70 48l11 6l-11 8l-11 -8zM102 76l-4 -12l-9 10l4 12zM38 76l4 -12l9 10l-4 12zM53 111l-3 -12l13 1l3 13zM87 111l3 -12l-13 1l-3 13z" fill="#33374A"/>`;

/** Draws the sign above the shelf of novels. */
export const drawReadingCornerSign = () =>
  drawing(
    360,
    60,
    `<rect width="360" height="60" rx="10" fill="#2E8F8A"/>
    ${text("POJOK BACA", 180, 42, 34, "#FFF6E2", { face: "textBold", anchor: 0.5, spacing: 5 })}`,
    2,
  );
