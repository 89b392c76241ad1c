import { area, ink, shape } from "../lib/svg";

/** Draws glasses. `y` is the height of their centre: 126 on the nose, 22 pushed up into the hair. */
export function drawGlasses(y: number): string {
  const frames = `M-44 ${y - 12}q22 -5 44 0q2 25 -20 26q-24 0 -24 -26zM32 ${y - 13}q16 -4 34 0q2 24 -16 25q-19 0 -18 -25z`;
  const bridge = `M0 ${y - 8}q16 -7 32 -1M-44 ${y - 8}L-62 ${y - 12}`;
  return `<g fill="#FFFFFF" fill-opacity=".16" stroke="#2B2530" stroke-width="2.6">
    <path d="${frames}"/><path d="${bridge}" fill="none"/></g>`;
}

/** Draws a closed book that is held against the chest. */
export function drawBook(): string {
  const cover = shape("-66,370* 38,358* 54,492* -50,506*", {
    fill: "#A8443A",
    line: "#5E2420",
    inside: [
      area("-66,370* -52,368* -34,506* -50,506*", "#84332D"),
      ink("-34,388 22,381", 2.4, "#EBC98B", { start: 1, end: 1 }),
      ink("-32,400 8,395", 1.8, "#EBC98B", { start: 1, end: 1 }),
    ].join(""),
  });
  const pages = shape("38,358* 46,361* 61,491* 54,492*", {
    fill: "#F6EBD6",
    line: "#5E2420",
    lineWidth: 1.4,
  });
  return pages + cover;
}

/** Draws a school folder that is held against the chest. */
export function drawFolder(): string {
  return shape("-62,390* 62,378* 76,526* -48,538*", {
    fill: "#F0C66A",
    line: "#8A5E24",
    inside: [
      area("-62,390* -50,389* -36,538* -48,538*", "#D9A548"),
      shape("-18,406* 40,400* 43,426* -15,432*", { fill: "#FFF9EC", line: "#8A5E24", lineWidth: 1.2 }),
    ].join(""),
  });
}

/** Draws a measuring tape around the neck. */
export function drawMeasuringTape(): string {
  const band = (points: string, marks: string) =>
    ink(points, 12, "#8A6A1E", { start: 1, end: 1 }) +
    ink(points, 9.6, "#F4CF58", { start: 1, end: 1 }) +
    marks;
  const marks = (x: number, lean: number, count: number) =>
    Array.from({ length: count }, (_, i) => {
      const y = 272 + i * 11;
      const left = x + lean * i - 4.5;
      return `<path d="M${left} ${y}h${i % 5 === 0 ? 7 : 4}" stroke="#7A5418" stroke-width="1.1"/>`;
    }).join("");
  return (
    band("-42,240 -46,300 -44,440", marks(-46, 0.1, 15)) +
    band("46,240 52,300 50,400", marks(52, -0.1, 11)) +
    ink("50,394 50,403", 12.6, "#77707E", { start: 1, end: 1 })
  );
}

/** Draws a steaming mug. The mug's handle is on the side that the hand does not cover. */
export function drawMug(): string {
  const loop = "M18 396C50 388 50 440 16 436";
  const handle = `<path d="${loop}" fill="none" stroke="#164E4C" stroke-width="12"/>
    <path d="${loop}" fill="none" stroke="#1F726E" stroke-width="8.4"/>`;
  const cup = shape("-34,384* 22,380* 19,442 12,456 -24,458 -31,444", {
    fill: "#2E8F8A",
    line: "#164E4C",
    inside: [
      area("4,378 26,378 24,462 -2,462", "#1F726E"),
      ink("-36,402 -6,406 24,398", 3, "#F7E8CF", { start: 1, end: 1 }),
    ].join(""),
  });
  const coffee =
    '<ellipse cx="-6" cy="382" rx="28" ry="6.5" fill="#5A3A28" stroke="#164E4C" stroke-width="1.8"/>';
  const steam = [
    ink("-14,372 -22,358 -12,344 -18,328", 5, "#FFFFFF", {}, 'opacity=".4"'),
    ink("4,372 12,356 2,340 8,322", 5, "#FFFFFF", {}, 'opacity=".35"'),
  ];
  return handle + cup + coffee + steam.join("");
}

/** Draws a phone in a blue-green case, seen from behind. */
export function drawPhone(): string {
  const back = { x: -23, y: -45, width: 46, height: 90 };
  return `<g transform="translate(-18 392) rotate(9)">
    <rect x="${back.x}" y="${back.y}" width="${back.width}" height="${back.height}" rx="8" fill="#3F7F8C" stroke="#1F444E" stroke-width="1.8"/>
    <path d="M14 -44h2q6 0 6 6v76q0 6 -6 6h-2z" fill="#2F6470"/>
    <rect x="-18" y="-40" width="17" height="17" rx="5" fill="#1F444E"/>
    <circle cx="-13" cy="-35" r="3" fill="#7FB3BC"/><circle cx="-6" cy="-28" r="3" fill="#7FB3BC"/></g>`;
}

/** Draws headphones around the neck. Their band is behind the neck and therefore not drawn. */
export function drawHeadphones(): string {
  const cup = (x: number, turn: number) => `<g transform="translate(${x} 288) rotate(${turn})">
    <ellipse cx="0" cy="0" rx="20" ry="26" fill="#3B3440" stroke="#221D28" stroke-width="1.8"/>
    <ellipse cx="1" cy="0" rx="13.5" ry="19" fill="#E2603F" stroke="#8E3420" stroke-width="1.4"/>
    <ellipse cx="-2" cy="-6" rx="6" ry="9" fill="#F7B45E" opacity=".8"/></g>`;
  const arm = (way: string) => ink(way, 8, "#3B3440", { start: 0.8, end: 1 });
  return arm("-40,222 -56,240 -54,272") + arm("48,222 64,240 62,272") + cup(-52, 14) + cup(60, -14);
}

/** Draws a plaster on the cheek. */
export function drawPlaster(): string {
  return `<g transform="translate(-30 158) rotate(-18)">
    <rect x="-13" y="-6" width="26" height="12" rx="5" fill="#E8C39A" stroke="#A87550" stroke-width="1.3"/>
    <rect x="-5" y="-5" width="10" height="10" fill="#F6DDBC"/></g>`;
}

/** Draws a moustache and stubble. */
export function drawStubble(): string {
  const beard =
    "-58,134 -52,160 -36,186 -8,208 12,214 28,208 48,186 60,158 46,168 36,168 20,164 2,168 -22,166 -42,148";
  return [
    area(beard, "#4A3A3E", 'opacity=".13"'),
    ink("19,169 11,169 1,175", 5, "#4A3A40", { start: 0.7, peak: 0.3 }, 'opacity=".75"'),
    ink("21,169 28,168 36,173", 4.6, "#4A3A40", { start: 0.7, peak: 0.3 }, 'opacity=".75"'),
    ink("2,156 -6,164 -8,174", 1.5, "#B06B4C"),
  ].join("");
}
