/*
 * Operates sliders, options and whole settings pages with simulated drags and taps, and checks
 * both what the controls show and what is stored. The first group tests a single slider with its
 * own read and write formulas. The second opens the built-in pages, which work on the game's real
 * settings. Positions for the gestures are computed from `origin` and `dstRect`, so a control must
 * be opened through `open`, which settles the layout first.
 */
import { beforeEach, describe, expect, it, vi } from "vitest";
import {
  centerOfText,
  createControl,
  drag,
  openTestInterface,
  settleLayout,
  tap,
  waitForResources,
} from "../../../tests/testInterface";
import { dataFields } from "../../runtime/dataFields";
import { formula } from "../../runtime/Formula";
import { lcs } from "../../runtime/texts";
import { GameManager, RecordManager, SceneManager, UIManager } from "../../services";
import type { Object_Text } from "../framework/Object_Text";
import type { Object_UIElement } from "../framework/Object_UIElement";

beforeEach(() => {
  openTestInterface();
});

/** Half the width and height of a slider's knob or an option's diamond, in pixels. */
const HALF_SIZE = 39;

/**
 * The wait comes before the layout is settled, so that sizes which depend on loaded pictures or
 * fonts are final when a test reads them.
 */
async function open(descriptor: Parameters<typeof createControl>[0]): Promise<Object_UIElement> {
  const control = createControl(descriptor);
  await waitForResources();
  settleLayout();
  return control;
}

/**
 * Presses the centre of the knob and moves it horizontally. `dstRect` is relative to `origin`, so
 * the two are added to get a position on the screen.
 */
function dragKnob(slider: Object_UIElement, pixels: number): void {
  const knob = slider.controls!.find((control) => control?.draggable)!;
  const [x, y] = [knob.origin.x + knob.dstRect.x + HALF_SIZE, knob.origin.y + knob.dstRect.y + HALF_SIZE];
  drag([x, y], [x + pixels, y]);
}

describe("a slider", () => {
  // The formulas share the variable `value`, so a written value is what the slider reads next.
  // `written` records the values separately for the expectations.
  const openSlider = async (value: number, max = 100) => {
    const written = vi.fn();
    const params = {
      max,
      read: formula(() => value),
      write: formula<unknown, number>((_o, _d, next) => {
        value = next;
        written(next);
      }),
    };
    const slider = await open({ type: "ui.Slider", frame: [100, 100, 520, 78], params });
    return { slider, written };
  };

  it("shows its value, and writes a new one only when its knob is dragged", async () => {
    const { slider, written } = await openSlider(75);
    const [, knob, readout] = slider.controls!;
    // The knob at 75 of 100 is at 294 pixels, so its whole range is 294 / 0.75 = 392 pixels. The
    // drags below follow from this: 98 pixels to the left are 25 units, which gives 50.
    expect([knob!.dstRect.x, (readout as unknown as Object_Text).text]).toEqual([294, 75]);
    expect(written).not.toHaveBeenCalled();
    dragKnob(slider, -98);
    expect(written).toHaveBeenLastCalledWith(50);
    // From 50 the knob is only 196 pixels from the left end, so this drag goes past it and the
    // value stops at 0.
    dragKnob(slider, -400);
    expect(written).toHaveBeenLastCalledWith(0);
  });

  it("writes each value only once during a drag, even if the value is not stored", async () => {
    const write = vi.fn();
    // `read` stays at 75 whatever is written. A slider that compared the new value only with the
    // one it reads would write the same value again in later steps of the drag.
    const params = { max: 100, read: formula(() => 75), write: formula(write) };
    const slider = await open({ type: "ui.Slider", frame: [100, 100, 520, 78], params });
    dragKnob(slider, -98);
    // A set drops duplicates, so its size equals the number of calls only if no value was written
    // twice.
    expect(new Set(write.mock.calls.map(([, , value]) => value)).size).toBe(write.mock.calls.length);
  });

  it("with a maximum of 0 writes nothing", async () => {
    const { slider, written } = await openSlider(0, 0);
    dragKnob(slider, 100);
    expect(written).not.toHaveBeenCalled();
  });
});

describe("the settings", () => {
  const find = (id: string): Object_UIElement => SceneManager.objectById(id) as Object_UIElement;
  // Searches the tree from the top and returns the controls that have a draggable child with
  // `steps`. The search does not go into a slider it has found, and the results keep the order of
  // the page.
  const stepSliders = (root: Object_UIElement): Object_UIElement[] =>
    (root.subObjects as Object_UIElement[]).flatMap((control) =>
      control.controls?.some((child) => child?.draggable?.steps) ? [control] : stepSliders(control),
    );
  const draggableIn = (root: Object_UIElement): Object_UIElement[] =>
    (root.subObjects as Object_UIElement[]).flatMap((control) =>
      control.draggable ? [control] : draggableIn(control),
    );
  // In a step slider the text is the fourth control. In the plain slider above it is the third.
  const label = (slider: Object_UIElement): string =>
    (slider.controls![3] as unknown as Object_Text).text as string;

  // The times 0 and 10 show the names of other values, 1 and 5 seconds, but must stay stored as
  // they are. In the same way, the speed 3.6 shows as `Fastest` and remains 3.6, so opening the
  // page must not write a rounded value.
  it.each([
    [0, "1 Second"],
    [10, "5 Seconds"],
  ])("keep values that are not steps, such as %i seconds, until a knob is moved", async (time, name) => {
    const { settings } = GameManager;
    settings.messageSpeed = 3.6;
    settings.autoMessage.time = time;
    const [speed, duration] = stepSliders(await open(UIManager.layouts.settingsMessage));
    expect([label(speed), settings.messageSpeed]).toEqual(["Fastest", 3.6]);
    expect([label(duration), settings.autoMessage.time]).toEqual([name, time]);
  });

  it("show and store the step to which a knob is dragged", async () => {
    GameManager.settings.messageSpeed = 4;
    GameManager.settings.autoMessage.time = 1;
    const [speed, duration] = stepSliders(await open(UIManager.layouts.settingsMessage));
    // The knob snaps to a step, so the distances need not be exact. The first drag takes the speed
    // from 4 down to 2, and the second takes the time from 1 up to 3.
    dragKnob(speed, -130);
    dragKnob(duration, 160);
    expect([label(speed), GameManager.settings.messageSpeed]).toEqual(["Normal", 2]);
    expect([label(duration), GameManager.settings.autoMessage.time]).toEqual(["3 Seconds", 3]);
  });

  it("switch between two options by a tap on a diamond or a label", async () => {
    const { settings } = GameManager;
    const page = await open(UIManager.layouts.settingsGeneral);
    const buttons = SceneManager.objectsByGroup("confirmation") as Object_UIElement[];
    // The diamond is in the top left corner of its button, so half its size from that corner is
    // its centre.
    const [offDiamond, onDiamond] = buttons.map(({ dstRect, origin }): [number, number] => [
      origin.x + dstRect.x + HALF_SIZE,
      origin.y + dstRect.y + HALF_SIZE,
    ]);
    // `map` taps in order and notes the state after each tap: first the two diamonds, then the two
    // labels. Alternating between off and on makes each label tap change the state.
    const states = [offDiamond, onDiamond, centerOfText("Off", page), centerOfText("On", page)].map(
      (position) => {
        tap(...position);
        return [settings.confirmation, ...buttons.map(({ ui }) => ui.selected)];
      },
    );
    // Each state holds the stored setting, then whether the off button and the on button are
    // selected.
    const [off, on] = [
      [false, true, false],
      [true, false, true],
    ];
    expect(states).toEqual([off, on, off, on]);
  });

  it("show the settings that a host page has stored in the data fields instead of the game's", async () => {
    // The spread creates a separate object, so `confirmation` is false only in the copy. The last
    // expectation confirms that the game's own setting is still true.
    dataFields!.settings = { ...GameManager.settings, confirmation: false };
    await open(UIManager.layouts.settingsGeneral);
    const buttons = SceneManager.objectsByGroup("confirmation") as Object_UIElement[];
    expect(buttons.map(({ ui }) => ui.selected)).toEqual([true, false]);
    expect(GameManager.settings.confirmation).toBe(true);
  });

  it("store the new state of a message box option after a tap on its diamond or its label", async () => {
    const written = vi.fn();
    const write = formula((pressed: Object_UIElement) => written(pressed.ui.selected));
    const option = await open({ type: "ui.MessageOptionButton", params: { label: "Loud", write } });
    // The tap uses the option's own coordinates as screen coordinates, which relies on the option
    // being at the top left of the screen.
    tap(5, option.dstRect.height / 2);
    tap(...centerOfText("Loud", option));
    tap(...centerOfText("Loud", option));
    expect(written.mock.calls).toEqual([[true], [false], [true]]);
  });

  it("scroll on a vertical drag, and move a slider on a horizontal drag or a tap on its track", async () => {
    // Nine characters add enough volume rows to make the page higher than its view. Without them
    // there would be nothing to scroll.
    RecordManager.charactersArray = Array.from({ length: 9 }, (_, index) => ({
      index: `${index}`,
      name: "Anna",
    }));
    const { settings } = GameManager;
    await open(UIManager.layouts.settingsAudio);
    const view = find("settingsScrollView").controls![1] as Object_UIElement;
    const [knob] = draggableIn(view).filter(({ draggable }) => draggable?.axisY === false);
    // This point is 100 pixels from the left of the track, not on the knob, whose own x position
    // is left out.
    const knobPoint = (): [number, number] => [
      knob.origin.x + 100,
      knob.origin.y + knob.dstRect.y + HALF_SIZE,
    ];
    const volume = (): number => settings.bgmVolume + settings.seVolume + settings.voiceVolume;
    const stateAfter = (gesture: () => void): number[] => {
      gesture();
      settleLayout();
      return [volume(), view.scrollOffsetY ?? 0];
    };
    const [x, y] = knobPoint();
    // The movement is 20 pixels sideways and 60 up, so it counts as a scroll. The three volumes
    // stay at 100 each, 300 in total.
    expect(stateAfter(() => drag([x, y], [x + 20, y - 60]))).toEqual([300, 60]);
    // The page has moved up by 60, so `y - 60` is the same point of the slider. Now the sideways
    // part is larger, and the volume changes while the scroll offset stays at 60.
    expect(stateAfter(() => drag([x, y - 60], [x + 100, y - 90]))[1]).toBe(60);
    const draggedVolume = volume();
    expect(draggedVolume).toBeLessThan(300);
    // The tap is 100 pixels to the left of where the last drag ended, so the volume must fall
    // further.
    expect(stateAfter(() => tap(x, y - 60))[0]).toBeLessThan(draggedVolume);
  });

  it("scroll until the last one is completely visible", async () => {
    RecordManager.charactersArray = Array.from({ length: 9 }, (_, index) => ({
      index: `${index}`,
      name: "Anna",
    }));
    await open(UIManager.layouts.settingsAudio);
    const view = find("settingsScrollView").controls![1] as Object_UIElement;
    view.scrollOffsetY = view.scrollableHeight;
    settleLayout();
    const { dstRect, origin } = draggableIn(view).at(-1)!;
    const bottom = origin.y + dstRect.y + dstRect.height;
    // The upper limit is the bottom of the screen. The lower limit of 600 makes sure that the list
    // does not scroll too far and leave a large gap below the last slider.
    expect([bottom > 600, bottom <= 720]).toEqual([true, true]);
  });

  it("store a voice volume for each character, also for one with a blank name", async () => {
    RecordManager.charactersArray = ["anna", "bert", " "].map((index) => ({ index, name: index }));
    GameManager.settings.voicesByCharacter = { anna: 50 };
    await open(UIManager.layouts.settingsAudio);
    // This path follows the order of the controls: the scrolling list, its stack of rows, the
    // fourth row, and in it one row per character. A new settings row above the voices would shift
    // the index 3.
    const rows = (find("settingsScrollView").controls![1]!.controls![0]!.controls![3] as Object_UIElement)
      .controls!;
    const names = rows.map((row) => lcs((row!.controls![0] as unknown as Object_Text).text));
    expect(names).toEqual(["anna", "bert", "Narrator"]);
    // Bert has no stored volume and starts at 100, so 196 of the 392 pixels take him to 50. The
    // blank name gets no entry, because its slider is not moved.
    dragKnob(rows[1]!.controls![1] as Object_UIElement, -196);
    expect(GameManager.settings.voicesByCharacter).toEqual({ anna: 50, bert: 50 });
  });
});
