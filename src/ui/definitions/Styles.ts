/*
 * Defines the look of the built-in controls as one table of named styles. Small font functions
 * supply the families of fonts used in it, so a change in one of them reaches all styles that call
 * it. A plain name holds the basic look, and a name with a suffix such as ":hover" or ":selected"
 * holds what differs in that state. Templates refer to the styles by these names, so a renamed
 * entry has to be renamed there too.
 */
import type { FontDescriptor } from "../framework/descriptors";
import type { StyleDescriptor } from "../framework/Style";
import { LABEL_SIZE, UIConstants } from "./Constants";

/**
 * Taken out of the constants once, when the module loads. Later changes to `UIConstants` do not
 * reach these sizes, while the image names are read at each call of `builtInStyles`.
 */
const { TEXT_SIZE_MESSAGE, TEXT_SIZE_MESSAGE_NAME, TEXT_SIZE_SMALL } = UIConstants;

/**
 * Colours are red, green, blue and opacity, each from 0 to 255. The array is shared by all fonts
 * that use it, so it must not be changed in place.
 */
const WHITE = [255, 255, 255, 255];
const PALE_BLUE = [205, 205, 255, 255];
/**
 * One object shared by all outlined fonts. Changing it through one font would change the others.
 */
const BLACK_OUTLINE = { size: 4, color: [0, 0, 0, 255] };

/** Returns the font of menus and labels. */
function labelFont(size: number, color = WHITE): FontDescriptor {
  // The default colour applies only when `color` is undefined, which lets `titleFont` pass on its
  // own missing colour and still get white.
  return { name: "Times New Roman", size, smallCaps: true, italic: true, color };
}

/** Returns the font of story texts. The border keeps the texts readable on every picture. */
function storyFont(size?: number): FontDescriptor {
  // Without an argument the font has no size of its own, as in `rubyText`. No colour is set here
  // either.
  return { name: "Times New Roman", size, smallCaps: false, italic: true, border: true, borderSize: 4 };
}

function outlinedFont(size: number, color?: number[]): FontDescriptor {
  // Unlike `labelFont`, this has no default colour. `advMessageText` therefore leaves the colour
  // open, while `hyperlink` has to pass `WHITE` explicitly.
  return { name: "Times New Roman", size, smallCaps: false, italic: true, color, outline: BLACK_OUTLINE };
}

function titleFont(color?: number[]): FontDescriptor {
  // A label font in size 45 with an outline added. `titleFont()` is white through the default of
  // `labelFont`, and `titleFont(PALE_BLUE)` serves the hover and focus states, so the size stays
  // equal and the text does not jump.
  return { ...labelFont(45, color), outline: BLACK_OUTLINE };
}

function inputKeyFont(size: number, color?: number[]): FontDescriptor {
  // Sets neither small capitals nor italics, so typed characters and keys keep their plain shape.
  return { name: "Times New Roman", size, color };
}

/**
 * Uses the same percentage for both axes, which keeps the proportions. The title entries grow to
 * 110 when the mouse enters and must return to exactly 100 when it leaves.
 */
const zoomTo = (percent: number) => ({
  type: "zoomTo",
  zoom: [percent, percent],
  duration: 10,
  easing: "linear_inout",
});

/** Returns the built-in styles by name. The index of a style in this object becomes the style's id. */
export function builtInStyles(): Record<string, StyleDescriptor> {
  // Since ids follow the order, an entry inserted in the middle shifts the id of every later
  // style; one added at the end leaves the others as they are. Names must not look like whole
  // numbers, because JavaScript lists such keys first. Several styles show a disabled control
  // through opacity: `regularUIText` has 100 and its ":enabled" entry raises that to 255.
  return {
    windowCategoryUIText: { font: labelFont(TEXT_SIZE_SMALL, [215, 215, 215, 255]) },
    titleText: {
      font: titleFont(),
      anchor: [0.5, 0.5],
      animations: [
        { event: "onMouseEnter", flow: [{ ...zoomTo(110), wait: true }] },
        { event: "onMouseLeave", clear: false, flow: [zoomTo(100)] },
      ],
    },
    "titleText:hover": { font: titleFont(PALE_BLUE) },
    "titleText:focused": { font: titleFont(PALE_BLUE) },
    choiceBoxEntry: { opacity: 180 },
    "choiceBoxEntry:enabled": { opacity: 255 },
    messageOptionButton: { image: UIConstants.OPTION_BUTTON_MSG_IMAGE_OFF, opacity: 100 },
    "messageOptionButton:selected": { image: UIConstants.OPTION_BUTTON_MSG_IMAGE_ON, opacity: 255 },
    "messageOptionButton:enabled": { opacity: 255 },
    optionButton: { image: UIConstants.OPTION_BUTTON_L_IMAGE_OFF },
    "optionButton:selected": { image: UIConstants.OPTION_BUTTON_L_IMAGE_ON },
    sliderTrack: { color: [131, 131, 131, 131] },
    sliderKnob: { image: UIConstants.OPTION_BUTTON_L_IMAGE_OFF },
    "sliderKnob:hover": { image: UIConstants.OPTION_BUTTON_L_IMAGE_ON },
    galleryImageFrame: { image: "dropshadow" },
    "galleryImageFrame:hover": { image: "selection" },
    "galleryImageFrame:selected": { image: "selection" },
    windowFrame: { image: "skin-frame" },
    windowTilePattern: { image: "skin-tile", looping: { vertical: true, horizontal: true } },
    windowStretchPattern: { image: "skin-stretch" },
    windowShadow: {
      image: "dropshadow",
      frameCornerSize: 30,
      frameThickness: 30,
      padding: [-16, -16, -16, -16],
    },
    selectableWindowShadow: { image: "dropshadow" },
    "selectableWindowShadow:hover": { image: "selection" },
    buttonText: { font: labelFont(LABEL_SIZE), alignmentX: "center", alignmentY: "center" },
    cgGalleryImage: {},
    cgGalleryImageFrame: { image: "dropshadow" },
    selectableText: { font: labelFont(LABEL_SIZE) },
    "selectableText:selected": { font: labelFont(LABEL_SIZE, PALE_BLUE) },
    button: {},
    "button:focused selectableWindowShadow": { image: "selection" },
    "cgGalleryImage:hover cgGalleryImageFrame": { image: "selection" },
    choiceTimerText: { font: { ...labelFont(LABEL_SIZE), border: true } },
    regularUIText: { font: labelFont(LABEL_SIZE), opacity: 100 },
    "regularUIText:enabled": { font: labelFont(LABEL_SIZE), opacity: 255 },
    smallUIText: { font: labelFont(22) },
    saveGameUIText: { font: labelFont(20) },
    messageText: { font: storyFont(TEXT_SIZE_MESSAGE) },
    rubyText: { font: storyFont() },
    advMessageText: { font: outlinedFont(TEXT_SIZE_MESSAGE) },
    nvlMessageText: { font: storyFont(TEXT_SIZE_MESSAGE) },
    customMessageText: { font: storyFont(TEXT_SIZE_MESSAGE_NAME) },
    messageBoxNameText: { font: storyFont(TEXT_SIZE_MESSAGE_NAME) },
    numberInputEntryText: { font: inputKeyFont(90, [0, 0, 0, 255]) },
    numberInputDigitText: { font: inputKeyFont(35) },
    textInputEntryText: { font: inputKeyFont(90, [0, 0, 0, 255]) },
    textInputLetterText: { font: inputKeyFont(25) },
    backlogNamePanel: { color: [255, 226, 190, 22] },
    backlogMessagePanel: { color: [58, 32, 46, 240] },
    backlogNameText: { font: storyFont(TEXT_SIZE_MESSAGE_NAME) },
    hyperlink: { font: outlinedFont(TEXT_SIZE_MESSAGE, WHITE) },
    "hyperlink:hover": { font: outlinedFont(TEXT_SIZE_MESSAGE, [200, 200, 255, 255]) },
    windowSubPanel: { color: [255, 255, 255, 20] },
    windowContentSeparator: { color: [111, 111, 111] },
  };
}
