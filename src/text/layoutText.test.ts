/*
 * Checks how a text renderer turns a string with text codes into lines, from the replacement of
 * codes to formats, sizes and word wrap. Each layout runs `calculateLines` on a fresh renderer
 * with fake fonts and services, and the tests compare the resulting tokens and pixel sizes. The
 * expected widths rest on a font size of 20, at which a character is 10 pixels wide. The variable
 * store and the language are shared by the tests and set up again before each one, so a test may
 * change them.
 */
import { beforeEach, describe, expect, it, vi } from "vitest";
import { Font } from "../engine/graphics/Font";
import { Color } from "../engine/platform/Color";
import { VariableStore } from "../runtime/VariableStore";
import { provide, RecordManager, type Services } from "../services";
import { Component_TextRenderer } from "./Component_TextRenderer";

// Fake font metrics: each character is half as wide as the font is high.
vi.mock("../engine/graphics/fontMeasuring", () => ({
  // `length` counts UTF-16 units, so 😀 is 20 pixels wide at size 20, twice as wide as a kana.
  measureWidth: (font: string, text: string) => (text.length * Number(/(\d+)px/.exec(font)?.[1])) / 2,
  measureMetrics: (font: string) => ({
    ascent: Number(/(\d+)px/.exec(font)?.[1]) * 0.8,
    height: Number(/(\d+)px/.exec(font)?.[1]),
  }),
  measureLetterAscent: (_family: string, size: number) => size * 0.8,
  withFallback: (name: string) => name,
}));

const RED = new Color(255, 0, 0, 255);
let store: VariableStore;
const language = { wordWrap: "spaceBased" };

beforeEach(() => {
  language.wordWrap = "spaceBased";
  store = new VariableStore();
  store.setupDomains(["com.example"]);
  provide({
    LanguageManager: { language },
    GameManager: { variableStore: store },
    RecordManager: {
      system: { colors: [RED] },
      characters: { hero: { name: "Steven" } },
      animationsArray: [],
      animations: {},
    },
    UIManager: { styles: {} },
  } as unknown as Services);
});

/**
 * Without a `width`, word wrap is off. `firstLineWidth` is the room that earlier text already
 * takes on the first line.
 */
const layout = (text: string, width: number | null = null, firstLineWidth = 0) => {
  const renderer = new Component_TextRenderer();
  renderer.object = { font: new Font("Test", 20), dstRect: { width } } as typeof renderer.object;
  return renderer.calculateLines(text, width !== null, firstLineWidth);
};

/**
 * A "|" in the result shows where two tokens of a line were not merged, because of a code or a
 * change of format.
 */
const texts = (text: string, width: number | null = null, firstLineWidth = 0) =>
  layout(text, width, firstLineWidth).map(({ content }) => content.map(({ value }) => value).join("|"));

describe("text codes", () => {
  it.each([
    ["{GN:1,03} {GN:com.example.1} {GN:9}", "007 7 0"],
    ["{GS:4}{GL:2,1}{GL:2}", "falseba"],
    ["{GL:2,G:2}", "b"],
    ["Hi {N:hero}, {N:nobody}you", "Hi Steven, you"],
    ["{GT:Hello, you}", "Halo"],
    ["{P} {sz:3}{C:} {constructor:1}", "{P} |{C:} "],
  ])("%s shows %s", (text, shown) => {
    store.setNumberValueTo({ index: 0, scope: 1 }, 7);
    // {GL:2,G:2} reads its list position from this variable. Positions start at 0, so 1 picks "b".
    store.setNumberValueTo({ index: 1, scope: 1 }, 1);
    store.setListObjectTo({ index: 1, scope: 1 }, ["a", "b"]);
    // The name with a comma has index 1, which holds "Halo". A name cut off at the comma would
    // find index 0 instead.
    vi.spyOn(store, "indexOfVariable").mockImplementation((name) => ["Hello", "Hello, you"].indexOf(name));
    store.setStringValueTo({ index: 1, scope: 1 }, "Halo");
    expect(texts(text)[0].replace(/\|(3|1)(?=\||$)/g, "")).toBe(shown);
  });

  it("set the format of the following text, also within the text of a variable", () => {
    store.setStringValueTo({ index: 0, scope: 1 }, "A{C:1}{Y:B}B\nC");
    const [first, second] = layout("{GT:1}{SZ:40}D{SZ:0}{C:0}{Y:N}E");
    const formats = [...first.content, ...second.content].map(({ value, format }) => [
      value,
      format?.size,
      format?.bold,
      format?.color.green,
    ]);
    // Green tells the colours apart: 0 in `RED`, 255 in the default colour, which {C:0} selects
    // because colour numbers start at 1.
    expect(formats).toEqual([
      ["A", 20, false, 255],
      ["B", 20, true, 0],
      ["C", 20, true, 0],
      ["D", 40, true, 0],
      ["E", 20, false, 255],
    ]);
    // C, D and E are 10, 20 and 10 pixels wide. D decides the height: 40 less its descent of 8
    // gives the baseline 32.
    expect([first.height, second.height, second.baseline, second.width]).toEqual([20, 40, 32, 40]);
  });

  it.each(["heart", 1])("show the whole picture of icon %s, which has no number of frames", (value) => {
    const icon = { name: "heart", graphic: { name: "heart" } };
    provide({
      RecordManager: { ...RecordManager, animationsArray: [icon], animations: [icon] },
      ResourceManager: { getBitmap: () => ({ width: 30, height: 20 }) },
    } as unknown as Services);
    // "I " takes 20 pixels, the icon 30 and " you" 40. A missing number of frames counts as 1.
    expect(layout(`I {A:${value}} you`, 200)[0].width).toBe(90);
  });

  it("make a line higher for the small letters above a word", () => {
    const rubyText = { font: new Font("Test", 0) };
    provide({ UIManager: { styles: { rubyText } } } as unknown as Services);
    const [{ width, height }] = layout("{RT:word/how it sounds}");
    // The 13 small letters take 5 pixels each, which is more than the 40 of "word". Their height
    // of 10 adds to its 20.
    expect([width, height]).toEqual([65, 30]);
  });

  it("stop expanding a text that contains itself", () => {
    store.setStringValueTo({ index: 0, scope: 1 }, "x{GT:1}");
    expect(texts("{GT:1}")[0]).toMatch(/^x+/);
  });
});

describe("word wrap", () => {
  it("breaks lines at spaces, also after codes, but never inside a word with several formats", () => {
    expect(texts("one two three", 80)).toEqual(["one two ", "three"]);
    // The "o" overflows the 60 pixels but does not start a word, so the break falls before "tw".
    expect(texts("one tw{C:1}o", 60)).toEqual(["one ", "tw|o"]);
    expect(texts("one tw{W:5}o", 60)).toEqual(["one ", "tw|5|o"]);
    expect(texts("incomprehensible or not", 100)).toEqual(["incomprehensible ", "or not"]);
    expect(texts("one\n\ntwo", 80)).toEqual(["one", "", "two"]);
    expect(layout("one\n\ntwo", 80)[1].height).toBe(20);
    expect(texts("on two", 100, 70)).toEqual(["on ", "two"]);
    // The earlier text of 80 pixels lets even the first word move down, which leaves an empty
    // line.
    expect(texts("onward", 100, 80)).toEqual(["", "onward"]);
  });

  it("gives the words of a line their full width, so that they are not squeezed together", () => {
    const widths = layout("one two three", 80).map(({ content, width }) => [content[0].width, width]);
    // "one " and "two " become one token, whose width must be the sum of both.
    expect(widths).toEqual([
      [80, 80],
      [50, 50],
    ]);
  });

  it("keeps punctuation and Latin words together in Japanese", () => {
    language.wordWrap = "japanese";
    expect(texts("あいう。えお", 30)).toEqual(["あい", "う。え", "お"]);
    expect(texts("あ「いう", 20)).toEqual(["あ", "「い", "う"]);
    expect(texts("あいabcう", 40)).toEqual(["あい", "abcう"]);
    expect(texts("abcdef", 30)).toEqual(["abc", "def"]);
    // A word too wide for a line is split only after moving below the visible text before it.
    expect(texts("あいabcdef", 40)).toEqual(["あい", "abcd", "ef"]);
    // A lone space is not visible text, so "gh" stays on its line.
    expect(texts("abcdef ghijkl", 30)).toEqual(["abc", "def", " gh", "ijk", "l"]);
    expect(texts("あ😀い", 20)).toEqual(["あ", "😀", "い"]);
  });
});
