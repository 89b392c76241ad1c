/*
 * Shows an on-screen keyboard and collects the typed characters in a text. Two lists, split from
 * joined texts at the start, translate a key's number into a letter or a symbol, and two switches
 * decide which list applies. Each button jumps to a label, whose steps end with another wait until
 * "finish" removes the keyboard and copies the text to the global variable.
 */
import { type CommonEvent, numberParameter } from "../builders/commonEvent";
import { ifNumber, ifSwitch, label, waitForButton } from "../builders/flow";
import { eraseImageMap, jumpButton, showImageMap } from "../builders/imageMaps";
import { black, quarticInOut, white } from "../builders/primitives";
import { refreshText, setTextStyle, showText, slideTextOut } from "../builders/texts";
import {
  add,
  appendText,
  localTextCode,
  setNumber,
  setSwitch,
  setText,
  splitText,
  storeListItem,
  subtract,
} from "../builders/values";
import { letterPad } from "../geometry";
import { globalText, localList, localNumber, localSwitch, localText } from "../names/variables";

const alphabet = [..."ABCDEFGHIJKLMNOPQRSTUVWXYZ"];
/**
 * Holds 26 capitals followed by 26 small letters, so a small letter is always 26 places after its
 * capital: "C" has index 2 and "c" index 28.
 */
const letterSet = [...alphabet, ...alphabet.map((letter) => letter.toLowerCase())].join(",");
/**
 * Joined with "|" instead of a comma, because the comma is itself one of the symbols. A symbol "|"
 * would break the split in the same way.
 */
const symbolSet = letterPad.symbols.join("|");

/**
 * The button "abc" toggles this switch before its jump. `selectLetterKeys` then sets both switches
 * outright, so a second press on the selected button cannot turn it off.
 */
const lettersOn = localSwitch(0, "ABC Selected");
const symbolsOn = localSwitch(1, "Sym Selected");
/**
 * The button stores the key's number, counted from 1. `typeKey` turns it into a list index and may
 * add 26, so it is valid for one press. Key 3 becomes 2, which gives "C" at the start and "c"
 * (index 28) later. With symbols selected, it gives "3".
 */
const key = localNumber(0, "Letter");
const mostLetters = localNumber(1, "Number of Letters");
/**
 * Counts all characters, including symbols. A letter typed after a symbol is therefore small. At
 * `mostLetters`, further keys have no effect until the text is cleared.
 */
const letterCount = localNumber(3, "Letter Counter");
const letterSetText = localText(0, "Letter-Set");
/**
 * `typeKey` first stores the symbol here and overwrites it if a letter applies. Key 27 has index
 * 26, which is outside the alphabet, so it enters "}" even while letters are selected.
 */
const character = localText(1);
const typedText = localText(2);
const symbolSetText = localText(3, "Symbol-Set");
const letters = localList(0, "Letters");
const symbols = localList(1, "Symbols");

const pad = 102;
const display = 300;
const { commands, characters } = letterPad;

/**
 * Keeps exactly one of the two switches on, which `typeKey` relies on when it tests `lettersOn`
 * alone.
 */
const selectLetterKeys = (on: boolean) => [setSwitch(symbolsOn, !on), setSwitch(lettersOn, on)];
/**
 * Resets text and counter together. If the counter stayed, the next letter would be small and the
 * limit would be reached too early. Also runs before the first wait, so that every entry begins
 * empty.
 */
const clearTypedText = [setText(typedText, ""), setNumber(letterCount, 0), refreshText(display)];

/**
 * Appends the character of the pressed key. A letter at the start is a capital, later letters are small. Keys after the
 * 26th always enter symbols.
 */
const typeKey = [
  subtract(key, 1),
  storeListItem(symbols, key, "text", character),
  ifSwitch(lettersOn, true, [
    ifNumber(key, "<", alphabet.length, [
      ifNumber(letterCount, ">", 0, [add(key, alphabet.length)]),
      storeListItem(letters, key, "text", character),
    ]),
  ]),
  appendText(typedText, character),
  add(letterCount, 1),
  refreshText(display),
];

/** Lets the player enter a short text and stores it in the global variable "Input Text Result". */
export const inputText: CommonEvent = {
  name: "Input Text",
  order: 1,
  parameters: [numberParameter("Letters", mostLetters)],
  steps: [
    selectLetterKeys(true),
    setNumber(letterCount, 0),
    setTextStyle(display, {
      font: "Rubik-Regular",
      size: 60,
      color: white,
      outline: 0,
      outlineColor: black,
      shadow: 0,
      shadowColor: black,
    }),
    showText(display, localTextCode(typedText), { at: letterPad.display, anchor: "right" }),
    setText(letterSetText, letterSet),
    setText(symbolSetText, symbolSet),
    splitText(letterSetText, ",", letters),
    splitText(symbolSetText, "|", symbols),
    showImageMap(pad, {
      pictures: { ground: "letterpad_idle", hover: "letterpad_hover", selected: "letterpad_selected" },
      at: letterPad.picture,
      buttons: [
        jumpButton(commands.abc, "abc", { toggles: lettersOn }),
        jumpButton(commands.symbols, "symbols", { toggles: symbolsOn }),
        jumpButton(commands.clear_all, "clear_all"),
        jumpButton(commands.finish, "finish"),
        ...characters.map((area, index) =>
          jumpButton(area, "process_letter", { stores: { value: index + 1, in: key } }),
        ),
      ],
    }),
    clearTypedText,
    waitForButton(),
    label("process_letter"),
    ifNumber(letterCount, "<", mostLetters, typeKey),
    waitForButton(),
    label("abc"),
    selectLetterKeys(true),
    waitForButton(),
    label("symbols"),
    selectLetterKeys(false),
    waitForButton(),
    label("clear_all"),
    clearTypedText,
    waitForButton(),
    label("finish"),
    eraseImageMap(pad, quarticInOut),
    slideTextOut(display, { wait: true }),
    setText(globalText("Input Text Result"), typedText),
  ],
};
