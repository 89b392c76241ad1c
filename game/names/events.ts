/*
 * Lists the common events by name and describes the arguments that each one takes. `EventName` is
 * derived from the table of uids, and `EventArguments` looks up a name's argument list, so both
 * types follow from the data in this module.
 */
import type { PictureName } from "./pictures";
import type { NumberValue, TextValue } from "./variables";

/**
 * The keys are the same strings that the events use as `name` and that calls and buttons pass, so
 * a renamed event must change in all of these places.
 */
export const eventUids = {
  "Show Save Game Image": "5FDD1950K9FA1A4BCCSB00CEE54C8BC8AE54",
  "Save Game": "5378E5544E833044CB196226A42ABCBC655B",
  "Update Pages": "611C50B503B7324D026B38669E1A2D89103D",
  "Load Game": "D8E05EB72661774C22191695989A9A5A66FA",
  "Show Message Box": "3FC2C70568A4984D389A6A69669295952B9D",
  "Hide Message Box": "EA06470D8140964F0749A8D76577A39B05E1",
  "Toggle Log": "100DB9771B021145632A8756785EE9396B24",
  "Toggle Skip": "6E22FF5D1C6A79487128F7B5BAFF232629A8",
  "Toggle Auto Message": "281DB3B355CF0747EC8BC489D060D1E2D442",
  "Open Save Menu": "232F08772D91E44D10380D14842B92CA796A",
  "Open Load Menu": "651E26D86B1CF647633BEC272FD6CEB53A8E",
  "Open Settings Menu": "79F7E7BC82CD104D3D597749604D4529D8F3",
  "Open Settings Menu (Right Click)": "696004795B7F5046323BC2147AE934FBBF90",
  "Update UI": "48F8B42657161549B84B96159EEED379C0E0",
  "Update Log": "11B9EE133DF7D143EF5856757265957E0568",
  "Add Choice": "B5EB90613FD27245BC7A8EF5B9C7EB66C47C",
  "Show Choices": "87C691AD6DF5C84BCF1A8CC5E61FDD36119E",
  Confirm: "2379347586025344D738BEE5A39A37A44990",
  "Back to Title": "FDE10D61363F62471D2990437FBB8C1DBA5B",
  "Input Number": "22A5A7AE2C72B9435918DC88483794127490",
  "Input Text": "3C67A3C670B23241C1384BC188355DF2A4C6",
  "Show Gallery Image": "ADD4E8608B2DE54D0969F9946E3FCF5F13D9",
  "Show Gallery Thumb": "FABC971758BBE84B008B76966E726CE87EAE",
  "Reset Global Data": "7EE85C655388A944A87909421BAD5A565F5D",
  "Update Slider": "C26C594D99C547420888BD65FE59F03AD507",
} as const;

/**
 * Union of the table's keys. A new entry in `eventUids` extends it without further changes.
 */
export type EventName = keyof typeof eventUids;

/** Arguments of the common events that have parameters. */
interface ArgumentsByEvent {
  "Show Save Game Image": [picture: NumberValue, slotOnPage: NumberValue, page: NumberValue];
  "Save Game": [page: NumberValue, slotOnPage: NumberValue];
  "Load Game": [page: NumberValue, slotOnPage: NumberValue];
  "Add Choice": [text: TextValue, sceneUid: TextValue];
  /**
   * `action`: uid of the common event to run after "Yes", or "" for none. `answerIn`: index, counted from 1, of the
   * global number variable that receives the answer.
   */
  Confirm: [question: PictureName, action: TextValue, answerIn: NumberValue];
  "Input Number": [digits: NumberValue];
  "Input Text": [letters: NumberValue];
  "Show Gallery Image": [slotOnPage: NumberValue, page: NumberValue];
  "Show Gallery Thumb": [picture: NumberValue, slotOnPage: NumberValue, page: NumberValue];
  /** `valueIn`: index, counted from 1, of the global number variable that receives the slider's value. */
  "Update Slider": [percent: NumberValue, fill: NumberValue, highest: NumberValue, valueIn: NumberValue];
}

/**
 * Gives the argument tuple for a name, or an empty tuple for an event without an entry: "Save
 * Game" gives page and slot, "Toggle Log" gives []. An event with parameters therefore needs an
 * entry in `ArgumentsByEvent`, in the order of its `parameters`. That order differs between
 * events: "Save Game" takes the page first, "Show Gallery Image" the slot. Both are numbers, so
 * the compiler does not notice swapped arguments.
 */
export type EventArguments<Name extends EventName> = Name extends keyof ArgumentsByEvent
  ? ArgumentsByEvent[Name]
  : [];
