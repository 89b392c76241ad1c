/*
 * Runs the steps of the menus on a simulated game, taps the places that the geometry gives for the
 * buttons, and checks what is then shown, stored and started. `run` plays steps, `tap` presses one
 * place after another, and `stage.actions` collects scene changes, saves and loads as texts. These
 * actions are only noted, so a test can go on tapping in the same menu or run another menu on the
 * same stage. The list keeps growing during a test, and its order matters in the comparisons.
 */
import { expect, it, vi } from "vitest";
import type { Object_ImageMap } from "../../src/objects/Object_ImageMap";
import { Graphics } from "../../src/services";
import { createGameStage } from "../../tests/testGame";
import { waitForButton } from "../builders/flow";
import { setNumber, setSwitch, setText } from "../builders/values";
import * as geometry from "../geometry";
import { sceneUid } from "../names/scenes";
import { globalNumber, globalSwitch, globalText } from "../names/variables";
import { gallery, galleryImage } from "./gallery";
import { languageMenu } from "./languageMenu";
import { loadMenu } from "./loadMenu";
import { saveMenu } from "./saveMenu";
import { onSliderDrags, showSliderSettings, showSliders } from "./settingsSliders";
import { titleScreen } from "./titleScreen";

/** Creates a stage on which all 40 save slots are used and all 40 gallery pictures are unlocked. */
function createFullStage() {
  const stage = createGameStage();
  for (let slot = 1; slot <= 40; slot++) {
    // Saved games count from 0, so slot 1 lands at index 0, whereas `cgGallery` below is indexed
    // by the slot number itself.
    stage.GameManager.saveGameSlots.push({ date: "today", image: `save ${slot}` });
    const [graphic, thumb] = [{ name: `picture ${slot}` }, { name: `thumbnail ${slot}` }];
    stage.cgGalleryArray.push({ index: `${slot}`, name: "", graphic, thumb, slot });
    stage.GameManager.globalData.cgGallery[slot] = { unlocked: true };
  }
  return stage;
}

type Stage = ReturnType<typeof createGameStage>;

/**
 * Pictures 0 to 7 are the thumbnails of slots 1 to 8 on the open page.
 */
const shownImages = ({ scene }: Stage) =>
  scene.pictures.slice(0, 8).map((picture) => (picture as { image?: string }).image);

/**
 * The image map has the number 100, well apart from the thumbnails.
 */
const imageMapOf = ({ scene }: Stage) => (scene.pictures[100] as unknown as Object_ImageMap).visual;

/**
 * The button of the open page stays selected. Comparing the whole list with one label also proves
 * that the previous page is no longer highlighted.
 */
const selectedButtons = (stage: Stage) =>
  imageMapOf(stage)
    .hotspots.filter(({ selected }) => selected)
    .map(({ data }) => data.label);

// A page has eight slots, so the number is (page - 1) * 8 + slot: page 5 and slot 7 give 32 + 7 =
// 39.
it.each([
  ["page1", "slot1", 1],
  ["page1", "slot8", 8],
  ["page2", "slot1", 9],
  ["page3", "slot5", 21],
  ["page5", "slot7", 39],
] as const)("%s and %s belong to slot %i in all menus", (page, slot, number) => {
  const stage = createFullStage();
  const position = Number(slot.slice(4)) - 1;
  const { GameManager } = stage;
  const { load, variableStore } = GameManager;
  const isInGame = () => variableStore.booleanValueOf(globalSwitch("In Game"));
  const inGame: boolean[] = [];
  // Notes the switch at the moment of loading, then calls the stage's own function, which adds the
  // action that is expected below.
  GameManager.load = (number) => {
    inGame.push(isInGame());
    load(number);
  };

  stage.run(saveMenu.steps);
  stage.tap(geometry.saveMenu.buttons[page]);
  expect([selectedButtons(stage), shownImages(stage)[position]]).toEqual([[page], `save ${number}`]);
  stage.tap(geometry.saveMenu.buttons[slot]);

  stage.run(loadMenu.steps);
  stage.tap(geometry.loadMenu.buttons[page]);
  expect([selectedButtons(stage), shownImages(stage)[position]]).toEqual([[page], `save ${number}`]);
  // "No" must lead back to the menu without loading. The second tap on the slot works only if the
  // menu is waiting again, and a single load is expected.
  stage.tap(
    geometry.loadMenu.buttons[slot],
    geometry.confirmDialog.no,
    geometry.loadMenu.buttons[slot],
    geometry.confirmDialog.yes,
  );
  expect(stage.actions).toEqual([`save ${number}`, `load ${number}`]);
  // The switch is on while the game loads. The test's game does not load, so the switch is off again afterwards.
  expect([...inGame, isInGame()]).toEqual([true, false]);
  // Saved games contain all variables. A thumbnail there would need much space.
  expect(JSON.stringify(variableStore)).not.toContain(`save ${number}`);

  stage.run(gallery.steps);
  stage.tap(geometry.galleryMenu.buttons[page]);
  expect([selectedButtons(stage), shownImages(stage)[position]]).toEqual([[page], `thumbnail ${number}`]);
  stage.tap(geometry.galleryMenu.buttons[slot]);
  // The actions of the save and load menus are still in the list, so only the last one counts
  // here.
  expect(stage.actions.at(-1)).toBe("open CG Gallery Image");
  expect(variableStore.stringValueOf(globalText("CG Gallery Image"))).toBe(`picture ${number}`);
});

it.each([loadMenu, saveMenu, gallery])("the menu $name fades in when it is complete", ({ steps }) => {
  const stage = createFullStage();
  const transition = vi.spyOn(Graphics, "transition");
  stage.startCommands(steps);
  // Advances frame by frame and stops at the first transition, because `run` would go past the
  // moment to be checked. The limit of 60 frames ends the loop if no transition comes.
  for (let frame = 0; frame < 60 && transition.mock.calls.length === 0; frame++) stage.update();
  expect(transition).toHaveBeenCalledOnce();
  const thumbnails = stage.scene.pictures.slice(0, 8);
  // The expected list is as long as the list of thumbnails, so this checks only the opacity. The
  // next check requires the eighth thumbnail.
  expect(thumbnails.map((picture) => picture?.opacity)).toEqual(thumbnails.map(() => 255));
  expect(shownImages(stage)[7]).toMatch(/ 8$/);
  const [page1] = imageMapOf(stage).hotspots.filter(({ data }) => data.label === "page1");
  // The load menu has its own "Selected" picture, while the other two menus use their "Hover"
  // picture for the open page.
  expect(page1?.image).toMatch(/_(Selected|Hover)$/);
});

it("an empty slot cannot be loaded, and a locked picture cannot be opened", () => {
  const stage = createFullStage();
  // Index 1 is slot 2 here, and key 2 is picture 2 in the next line.
  stage.GameManager.saveGameSlots[1] = { date: "", image: "" };
  stage.GameManager.globalData.cgGallery[2] = { unlocked: false };
  stage.run(loadMenu.steps);
  // The second tap hits the place where "Yes" would be, so a dialog opened by mistake would load
  // the game and add an action.
  stage.tap(geometry.loadMenu.buttons.slot2, geometry.confirmDialog.yes);
  stage.run(gallery.steps);
  expect(stage.scene.pictures.slice(0, 3).map((picture) => picture?.opacity)).toEqual([255, 0, 255]);
  stage.tap(geometry.galleryMenu.buttons.slot2);
  expect(stage.actions).toEqual([]);
});

it("a gallery picture stays on the screen until a tap", () => {
  const stage = createGameStage();
  stage.run(setText(globalText("CG Gallery Image"), "Home"), galleryImage.steps);
  expect([shownImages(stage), stage.actions]).toEqual([["Home"], []]);
  stage.tap({ x: 300, y: 300 });
  expect(stage.actions).toEqual(["return"]);
});

it("a game can be saved several times, and each thumbnail appears at once", () => {
  const stage = createGameStage();
  const { saveGameSlots } = stage.GameManager;
  // Receives the slot counted from 0: the button `slot3` passes 2, which stores "save 3" at index
  // 2.
  stage.GameManager.save = (slot) => {
    saveGameSlots[slot] = { date: "today", image: `save ${slot + 1}` };
  };
  stage.run(saveMenu.steps);
  // Both taps happen without reopening the menu, so it must redraw the thumbnails and wait again
  // after each save.
  stage.tap(geometry.saveMenu.buttons.slot1, geometry.saveMenu.buttons.slot3);
  expect(shownImages(stage)).toEqual(["save 1", "", "save 3", "", "", "", "", ""]);
});

// Both values are needed: `true` shows that the switch comes back on, and `false` that leaving the
// menu does not simply turn it on.
it.each([true, false])("a menu of saved games turns off the settings while it is open: %s", (isInGame) => {
  const stage = createGameStage();
  const { variableStore } = stage.GameManager;
  const inGame = globalSwitch("In Game");
  stage.run(setSwitch(inGame, isInGame), saveMenu.steps);
  expect(variableStore.booleanValueOf(inGame)).toBe(false);
  stage.tap(geometry.saveMenu.buttons.back);
  expect([stage.actions, variableStore.booleanValueOf(inGame)]).toEqual([["return"], isInGame]);
});

it("a new game starts without the variables of the last one, and menus lead back to the title", () => {
  const stage = createGameStage();
  const { settings, variableStore } = stage.GameManager;
  settings.autoMessage.enabled = true;
  const { buttons } = geometry.titleScreen;
  stage.run(setNumber(globalNumber("Rep Mak"), 5), titleScreen.steps);
  // "Start" comes last because it resets the variables.
  stage.tap(buttons.load, buttons.options, buttons.cg, buttons.start);
  expect(stage.actions).toEqual([
    "open Load Menu",
    "open Settings Menu",
    "open CG Gallery",
    `open ${sceneUid("Prologue")}`,
  ]);
  expect(variableStore.numberValueOf(globalNumber("Rep Mak"))).toBe(0);
  expect([variableStore.booleanValueOf(globalSwitch("In Game")), settings.autoMessage.enabled]).toEqual([
    true,
    false,
  ]);
});

it.each([
  ["english", "en_US"],
  ["japanese", "jp"],
] as const)("the button %s selects the language %s", (button, code) => {
  const stage = createGameStage();
  stage.run(languageMenu.steps);
  stage.tap(geometry.languageMenu.buttons[button]);
  expect(stage.actions).toEqual([`select ${code}`, "open Title Screen"]);
});

const { sliders } = geometry.settingsMenu;

/** Returns the settings that the sliders change, by slider. */
const sliderSettings = ({ GameManager: { settings } }: Stage) => ({
  textSpeed: settings.messageSpeed,
  autoMessageTime: settings.autoMessage.time,
  musicVolume: settings.bgmVolume,
  soundVolume: settings.seVolume,
  voiceVolume: settings.voiceVolume,
});

it.each([
  ["textSpeed", [0, 2, 4]],
  ["autoMessageTime", [0, 2, 4]],
  ["musicVolume", [0, 50, 100]],
  ["soundVolume", [0, 50, 100]],
  ["voiceVolume", [0, 50, 100]],
] as const)(
  "the slider %s changes only its setting, and shows the setting when the menu opens",
  (name, values) => {
    const stage = createGameStage();
    // The position of a slider in the geometry is also its picture number. The five knobs follow
    // the five fills, so the slider at index 2 has the fill 2 and the knob 7.
    const number = Object.keys(sliders).indexOf(name);
    const { track, knob } = sliders[name];
    // `waitForButton` must stand before the drag steps, which would otherwise run without a tap.
    const open = () => stage.run(showSliders, showSliderSettings, waitForButton(), onSliderDrags);
    const positions = () => {
      const [fill, shownKnob] = [stage.scene.pictures[number]!, stage.scene.pictures[number + 5]!];
      return [fill.dstRect.x + fill.srcRect!.width, shownKnob.dstRect.x + shownKnob.dstRect.width / 2];
    };
    open();
    const before = sliderSettings(stage);
    // The knob's centre stays half a knob inside the track. With a track from 100 to 300 and a
    // knob 20 wide, it moves from 110 to 290.
    const first = track.x + knob.width / 2;
    const last = track.x + track.width - knob.width / 2;
    [first, (first + last) / 2, last].forEach((x, index) => {
      stage.tap({ x, y: track.y });
      // `before` dates from the time before the first tap, so a change to another setting shows up
      // at any of the three positions.
      expect(sliderSettings(stage)).toEqual({ ...before, [name]: values[index] });
      const [fillEnd, knobCentre] = positions();
      expect(knobCentre).toBe(x);
      // The fill may end beside the knob's centre, but not beyond the knob's edge, where a gap
      // would be visible.
      expect(Math.abs(fillEnd! - x)).toBeLessThanOrEqual(knob.width / 2);
      // Draws the slider again from the stored setting. Equal positions show that reading the
      // setting reverses writing it.
      open();
      expect(positions()).toEqual([fillEnd, knobCentre]);
    });
  },
);
