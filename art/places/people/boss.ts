/*
 * Gives an existing member of the cast a bowl to hold. The bowl is drawn around its own origin,
 * the middle of its rim, and then shifted to the hands, so a new position of the near arm needs a
 * new shift too.
 */
import { ink, shape } from "../../lib/svg";
import { cast } from "../../people/cast";
import type { Person } from "../../people/Person";

/**
 * Shared by the bowl and the rim of the soup, so that both have the same contour.
 */
const china = { fill: "#F8F2E2", line: "#6E3428", lineWidth: 2 };

const egg = (x: number, y: number): string =>
  `<ellipse cx="${x}" cy="${y}" rx="17" ry="11" fill="#FFFDF4" stroke="#C9A878" stroke-width="1.4"/>
   <ellipse cx="${x}" cy="${y - 1}" rx="8" ry="5.6" fill="#F5A623"/>`;

/** A bowl of noodles with two eggs: whoever owes hours should not faint over them. */
const noodles = [
  shape("-62,0* -54,30 -30,52 30,52 54,30 62,0*", {
    ...china,
    inside: ink("-58,14 0,24 58,14", 5, "#D8332E"),
  }),
  `<ellipse rx="62" ry="21" fill="#F2C878" stroke="${china.line}" stroke-width="2"/>`,
  ...["-50,2 -20,-8 6,4 34,-6 52,2", "-40,8 -8,0 20,9 44,5", "-44,-4 -14,-12 14,-7 44,-7"].map((way) =>
    ink(way, 3, "#C98F3E", { start: 1, end: 1 }),
  ),
  egg(-18, -2),
  egg(21, 4),
].join("");

/** Ko Bas with a bowl for Steven. */
export const bossWithNoodles: Person = {
  ...cast.sebastian,
  outfit: { ...cast.sebastian.outfit, held: `<g transform="translate(-22 396)">${noodles}</g>` },
  nearArm: { elbow: [-160, 488], wrist: [-92, 442], hand: { pose: "hold", angle: -100 } },
};
