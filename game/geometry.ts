// Positions of all buttons, slots, tabs, slider tracks and rows of the game's menus, in pixels. The game's documents
// and the painters of its pictures read the same constants, so a button always matches its picture. Each button is
// named after its action or the label to which it jumps. The documents contain the buttons in this order.

export interface Point {
  readonly x: number;
  readonly y: number;
}

export interface Size {
  readonly width: number;
  readonly height: number;
}

export interface Rect extends Point, Size {}

const point = (x: number, y: number): Point => ({ x, y });
export const rect = (x: number, y: number, width: number, height: number): Rect => ({ x, y, width, height });

export const screenSize: Size = { width: 1280, height: 720 };

export const titleScreen = {
  buttons: {
    start: rect(828, 195, 267, 51),
    load: rect(830, 259, 269, 61),
    options: rect(830, 333, 218, 59),
    cg: rect(829, 402, 164, 55),
    quit: rect(832, 477, 150, 58),
  },
} as const;

export const languageMenu = {
  buttons: {
    english: rect(833, 256, 213, 74),
    japanese: rect(833, 328, 229, 69),
  },
} as const;

const pageTabs = {
  page1: rect(1192, 120, 50, 60),
  page2: rect(1196, 184, 45, 52),
  page3: rect(1195, 239, 48, 55),
  page4: rect(1195, 299, 48, 54),
  page5: rect(1197, 358, 47, 56),
} as const;

const slotFrames = {
  slot1: rect(699, 176, 183, 103),
  slot2: rect(699, 304, 183, 103),
  slot3: rect(699, 437, 183, 105),
  slot4: rect(697, 569, 186, 103),
  slot5: rect(995, 180, 189, 108),
  slot6: rect(995, 311, 190, 105),
  slot8: rect(998, 577, 183, 101),
  slot7: rect(996, 445, 186, 104),
} as const;

/** Layout that the save menu, the load menu and the gallery share: pages with two columns of four slots. */
export const slotPages = {
  pageCount: 5,
  slotsPerPage: 8,
  thumbnailSize: { width: 166, height: 94 } as Size,
  /** Top left corners of the thumbnails in slots 1 to 8. */
  thumbnails: [
    point(703, 180),
    point(703, 309),
    point(703, 442),
    point(703, 573),
    point(1001, 187),
    point(1001, 316),
    point(1001, 449),
    point(1001, 580),
  ],
} as const;

export const saveMenu = {
  buttons: { back: rect(604, 58, 100, 73), ...pageTabs, ...slotFrames },
} as const;

export const loadMenu = {
  buttons: { back: rect(600, 57, 108, 72), ...pageTabs, ...slotFrames },
} as const;

export const galleryMenu = {
  buttons: { back: rect(603, 57, 103, 74), ...pageTabs, ...slotFrames },
} as const;

export const settingsMenu = {
  /** All buttons except those of the options, whose areas are in `screens/settingsOptions.ts`. */
  buttons: {
    back: rect(603, 59, 103, 72),
    title: rect(591, 619, 198, 83),
    reset_global: rect(918, 607, 264, 96),
  },
  /** The player drags the knob along the track. The fill covers the track to the left of the knob. */
  sliders: {
    textSpeed: { knob: rect(1076, 364, 20, 16), track: rect(817, 364, 280, 16), fill: point(817, 363) },
    autoMessageTime: { knob: rect(1076, 396, 20, 16), track: rect(817, 397, 280, 16), fill: point(817, 397) },
    musicVolume: { knob: rect(1128, 563, 20, 23), track: rect(817, 492, 280, 16), fill: point(817, 493) },
    soundVolume: { knob: rect(1128, 607, 20, 23), track: rect(817, 528, 280, 16), fill: point(817, 527) },
    voiceVolume: { knob: rect(1128, 652, 20, 23), track: rect(817, 560, 280, 16), fill: point(817, 561) },
  },
  /** Size of the fill's picture. Only its top left 280 × 16 pixels are painted. */
  fillPicture: { width: 316, height: 23 } as Size,
} as const;

/** The message box at the bottom of the screen. The positions of its buttons are relative to `picture`. */
export const messageBox = {
  picture: rect(22, 470, 1236, 250),
  buttons: {
    log: rect(31, 52, 103, 35),
    save: rect(30, 101, 103, 35),
    load: rect(30, 151, 103, 35),
    settings: rect(31, 202, 103, 35),
    skip: rect(1102, 152, 103, 35),
    auto: rect(1102, 202, 103, 35),
  },
  /** Position of the speaker's name. Like the area `message`, relative to the screen. */
  name: point(200, 505),
  message: rect(190, 557, 855, 152),
  /**
   * Font size in pixels. Five lines fit into the box; with a larger size, the longest messages would need a second
   * page.
   */
  letterSize: 25,
} as const;

/** Rows of a menu of choices. Each row is one picture with one centred line of text. */
export const choiceMenu = {
  firstRow: rect(170, 100, 931, 118),
  rowDistance: 118,
  textCentreX: 640,
  textOffsetY: 43,
} as const;

/** Dialog that asks for confirmation, for example before a saved game is loaded. */
export const confirmDialog = {
  picture: rect(329, 219, 622, 282),
  yes: rect(428, 394, 150, 60),
  no: rect(702, 396, 150, 60),
} as const;

const key = (x: number, y: number): Rect => rect(x, y, 90, 90);

/** On-screen keyboard for numbers. The positions of its keys are relative to `picture`. */
export const numberPad = {
  picture: rect(438, 0, 404, 500),
  digits: [
    key(156, 380),
    key(56, 110),
    key(156, 110),
    key(258, 111),
    key(56, 200),
    key(156, 200),
    key(258, 201),
    key(56, 288),
    key(156, 290),
    key(259, 291),
  ],
  clear: key(56, 378),
  confirm: key(258, 381),
  /** Top right corner of the entered number, relative to the screen. The digits are 60 pixels high. */
  display: point(738, 28),
} as const;

/**
 * Returns the areas of five keys in a row. The painted keys are slightly uneven, so each has its own top and height.
 */
const unevenKeyRow = (tops: readonly number[], heights: readonly number[]): Rect[] =>
  tops.map((top, column) => rect(369 + 53 * column, top, 53, heights[column]!));

const evenKeyRow = (top: number, count: number): Rect[] =>
  Array.from({ length: count }, (_, column) => rect(690 + 53 * column, top, 53, 51));

/** On-screen keyboard for a name or a word, at the top of the screen. */
export const letterPad = {
  picture: rect(0, 0, 1280, 470),
  commands: {
    abc: rect(965, 141, 130, 36),
    symbols: rect(966, 192, 124, 37),
    clear_all: rect(967, 250, 126, 32),
    finish: rect(967, 407, 126, 32),
  },
  /** Areas of keys 1 to 43: six rows on the left, three on the right. */
  characters: [
    ...unevenKeyRow([132, 132, 132, 132, 132], [55, 55, 54, 56, 54]),
    ...unevenKeyRow([187, 187, 186, 188, 186], [51, 51, 51, 50, 55]),
    ...unevenKeyRow([238, 238, 241, 238, 241], [51, 51, 51, 51, 51]),
    ...unevenKeyRow([289, 289, 292, 289, 292], [51, 51, 51, 51, 51]),
    ...unevenKeyRow([340, 340, 343, 340, 343], [51, 51, 51, 51, 51]),
    ...unevenKeyRow([391, 391, 394, 391, 394], [51, 51, 51, 51, 51]),
    ...evenKeyRow(135, 5),
    ...evenKeyRow(186, 5),
    ...evenKeyRow(237, 3),
  ],
  /** Characters of the keys while "symbols" is selected. */
  symbols: [..."1234567890ÄÖÜ$&äöü§%({[<;)}]>:.,+-/!?=*#’“~"],
  /** Right end and vertical centre of the entered text, which is 60 pixels high. */
  display: point(800, 75),
} as const;
