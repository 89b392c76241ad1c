import { messageBoxes } from "../../runtime/messageBoxes";
import { $PARAMS } from "../../services";

const GALLERY_COLUMN_WIDTH = 175;
const GALLERY_MARGIN = 20;
/** Width in pixels that the gallery needs for the chapter list and the margins. */
const GALLERY_RESERVED_WIDTH = 460;

/** Value for the `frame` of a control that fills its parent. */
export const FULL_SIZE = [0, 0, "100%", "100%"];

/** Margin that centres a label in small capitals, which have no descenders. */
export const SMALL_CAPS_MARGIN = [0, 0, 0, -5];

/** Font size of buttons and choices. */
export const LABEL_SIZE = 30;

/** Sizes in pixels, picture names and control ids that the built-in screens share. */
export class UIConstants {
  static readonly OPTION_BUTTON_W = 78;
  static readonly OPTION_BUTTON_H = 78;
  static readonly OPTION_BUTTON_L_IMAGE_ON = "m-diamond-large-on";
  static readonly OPTION_BUTTON_L_IMAGE_OFF = "m-diamond-large-off";
  static readonly OPTION_BUTTON_S_IMAGE_ON = "m-diamond-small-on";
  static readonly OPTION_BUTTON_S_IMAGE_OFF = "m-diamond-small-off";
  static readonly OPTION_BUTTON_MSG_IMAGE_ON = "msg-diamond-small-on";
  static readonly OPTION_BUTTON_MSG_IMAGE_OFF = "msg-diamond-small-off";
  static readonly SLIDER_TRACK_H = 3;
  static readonly TEXT_SIZE_SMALL = 20;
  static readonly TEXT_SIZE_MESSAGE = 30;
  static readonly TEXT_SIZE_MESSAGE_NAME = 25;
  static readonly LAYOUT_SETTINGS_WINDOW_X = 20;
  static readonly LAYOUT_SETTINGS_WINDOW_W = 630;
  static readonly LAYOUT_SETTINGS_VOICES_WINDOW_X = 720;
  static readonly LAYOUT_SETTINGS_VOICES_WINDOW_W = 540;
  static readonly LAYOUT_SETTINGS_WINDOW_LABEL_W = 80;
  /** Ids of the message boxes whose animations are shortened while the player skips. */
  static readonly MESSAGE_BOX_IDS = messageBoxes.map(({ id }) => id);

  /** Width of the gallery's picture list, which has as many columns as fit on the screen. */
  static get CG_GALLERY_CONTENT_WIDTH(): number {
    const available = $PARAMS.resolution.width - GALLERY_RESERVED_WIDTH;
    return Math.floor(available / GALLERY_COLUMN_WIDTH) * GALLERY_COLUMN_WIDTH + GALLERY_MARGIN;
  }
}
