/*
 * Draws one cloth from a fixed outline and lays its pattern inside: bands along the body, bands
 * across it, then shading. The bands run past the outline and rely on `shape` to clip them.
 */
import { area, ink, shape } from "../../lib/svg";

/** Draws a chequered sarong over a person who lies on her side. The bands of the cloth follow the shape of the body. */
export function drawSarong(): string {
  const outline = `388,250* 420,196 480,170 560,176 660,214 760,212 860,172 950,170 1040,214 1130,262 1230,282 1300,250
    1340,262 1362,320 1372,420 1368,520* 1260,500 1140,528 1000,502 860,530 720,504 580,532 470,512* 430,440 404,350`;
  // Each band repeats the curve of the upper edge, lowered by `drop`. The factors 0.9, 0.8 and 0.7
  // draw the bands together at the right: the last one starts at y 262 + 250 = 512 but ends at 290
  // + 175 = 465.
  const along = [0, 46, 100, 170, 250].map((drop, i) => {
    const way = `380,${262 + drop} 480,${188 + drop} 560,${192 + drop} 660,${230 + drop} 760,${228 + drop} 860,${188 + drop}
      950,${186 + drop} 1040,${230 + drop} 1130,${278 + drop * 0.9} 1230,${298 + drop * 0.8} 1380,${290 + drop * 0.7}`;
    return ink(way, i % 2 ? 7 : 17, i % 2 ? "#E8C98A" : "#A4484A", { start: 1, end: 1 }, 'opacity=".7"');
  });
  // The 14 bands start at x 430 and end at 430 + 13 * 68 = 1314. Wide and narrow ones alternate.
  const across = Array.from({ length: 14 }, (_, i) => {
    const x = 430 + i * 68;
    const way = `${x},150 ${x + 22},300 ${x + 4},420 ${x + 14},560`;
    return ink(way, i % 2 ? 6 : 16, i % 2 ? "#E8C98A" : "#233F5E", { start: 1, end: 1 }, 'opacity=".6"');
  });
  // These go on top of both sets of bands, so that the pattern is darkened and lightened together
  // with the cloth.
  const folds = [
    area("380,430 560,404 760,414 980,396 1200,410 1400,396 1400,570 380,570", "#1E2C4A", 'opacity=".3"'),
    ink("660,214 700,280 690,360", 22, "#1E2C4A", { start: 0.6 }, 'opacity=".3"'),
    ink("1040,214 1010,300 1040,380", 24, "#1E2C4A", { start: 0.6 }, 'opacity=".3"'),
    ink("1180,276 1150,330 1180,400", 18, "#1E2C4A", { start: 0.6 }, 'opacity=".3"'),
    ink("440,240 520,200 600,206", 26, "#FFFFFF", {}, 'opacity=".14"'),
    ink("800,216 880,190 970,194", 26, "#FFFFFF", {}, 'opacity=".14"'),
  ];
  return shape(outline, {
    fill: "#3F6388",
    line: "#1F3048",
    lineWidth: 2.6,
    inside: [...along, ...across, ...folds].join(""),
  });
}
