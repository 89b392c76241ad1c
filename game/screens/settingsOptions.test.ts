/*
 * Guards the settings menu's tap areas and option switches against clashes when the table or the
 * geometry is edited.
 */
import { expect, test } from "vitest";
import { type Rect, settingsMenu } from "../geometry";
import { optionAreas, optionList } from "./settingsOptions";

test("a tap in the settings menu can only hit one button, option or slider", () => {
  const { buttons, sliders } = settingsMenu;
  const tracks = Object.entries(sliders).map(([name, { track }]): [string, Rect] => [name, track]);
  const areas = [...Object.entries({ ...buttons, ...optionAreas }), ...tracks];
  // Compares each pair once, since an area is checked only against those after it.
  const overlaps = areas.flatMap(([name, area], index) =>
    areas.slice(index + 1).flatMap(([other, { x, y, width, height }]) => {
      // Areas that merely touch count as apart. Display_window ends at x = 810 + 141 = 951 and
      // display_fullscreen starts at 953, so they pass.
      const isApart =
        x >= area.x + area.width || area.x >= x + width || y >= area.y + area.height || area.y >= y + height;
      return isApart ? [] : [`${name} and ${other}`];
    }),
  );
  expect(overlaps).toEqual([]);
});

test("each option of the settings menu has its own variable", () => {
  const numbers = optionList.map(({ isOn }) => isOn.index);
  expect(numbers).toEqual([...new Set(numbers)]);
});
