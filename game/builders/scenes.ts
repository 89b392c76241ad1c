import type { Point } from "../geometry";
import type { BackgroundName } from "../names/pictures";
import { type SceneName, sceneUid } from "../names/scenes";
import type { Variable } from "../names/variables";
import { type Command, command, lockFields, toFlag } from "./command";
import { type Easing, fade, graphic, linear, quadraticOut } from "./primitives";

export interface ChangeSceneOptions {
  /** Keeps the current scene in memory, so that `returnToPreviousScene` can resume it. */
  readonly keepScene?: boolean;
  /** Keeps pictures, texts and videos on the screen in the next scene. */
  readonly keepObjects?: boolean;
  /** Keeps texts and videos on the screen in the next scene, but not pictures. */
  readonly keepTexts?: boolean;
}

/** Replaces the current scene, including its call stack. */
export const changeScene = (name: SceneName, options: ChangeSceneOptions = {}): Command =>
  changeSceneTo({ uid: sceneUid(name), name }, options);

export const quitGame = (): Command => changeSceneTo(null, { keepObjects: true });

const changeSceneTo = (
  scene: { uid: string; name: string } | null,
  { keepScene = false, keepObjects = keepScene, keepTexts = keepObjects }: ChangeSceneOptions,
): Command =>
  command("vn.ChangeScene", {
    scene,
    savePrevious: toFlag(keepScene),
    erasePictures: toFlag(!keepObjects),
    eraseTexts: toFlag(!keepTexts),
    eraseVideos: toFlag(!keepTexts),
  });

/** Resumes the scene that `keepScene` has kept in memory, if any. */
export const returnToPreviousScene = (): Command => command("vn.ReturnToPreviousScene", {});

/**
 * Calls another scene like a function: plays its steps with the current background and characters, then continues here.
 */
export const callScene = (name: SceneName): Command =>
  command("vn.CallScene", { scene: { uid: sceneUid(name), name } });

/** Like `callScene`, but reads the scene's uid from a text variable. Does nothing if no scene has this uid. */
export const callSceneFromVariable = (scene: Variable<"text">): Command => command("vn.CallScene", { scene });

const transitionParams = (plain: boolean) => ({
  graphic: null,
  duration: 20,
  vague: 30,
  fieldFlags: lockFields(!plain && "graphic", "duration", "vague"),
});

/** Removes the transition mask of later scene changes. If `plain` is false, the command changes nothing. */
export const setTransition = ({ plain }: { readonly plain: boolean }): Command =>
  command("gs.ChangeTransition", transitionParams(plain));

/**
 * Keeps the last frame on the screen until `fadeInScreen`, so that the player does not see how the next screen is
 * built.
 */
export const freezeScreen = (): Command => command("gs.FreezeScreen", {});
/**
 * Fades from the frozen frame to the current screen. Uses the transition mask of scene changes unless `plain` is set.
 */
export const fadeInScreen = ({ plain }: { readonly plain: boolean }): Command =>
  command("gs.ScreenTransition", transitionParams(plain));

/** Fades to another background. The scene continues during the fade. */
export const changeBackground = (name: BackgroundName): Command =>
  command("vn.ChangeBackground", {
    graphic: graphic(name),
    layer: 0,
    viewport: { type: "scene" },
    origin: 0,
    zOrder: 0,
    blendMode: 0,
    loopVertical: 0,
    loopHorizontal: 0,
    duration: 0,
    easing: linear,
    animation: fade,
    waitForCompletion: 0,
    fieldFlags: lockFields("duration"),
  });

const noMotionBlur = { enabled: 0, delay: 2, opacity: 100, dissolveSpeed: 3 };
const linearFade: Easing = { type: 0, inOut: 0 };

/** Fades a character in, with the top left corner of the picture at the given point. The scene waits for the fade. */
export const showCharacter = (
  characterId: string,
  { x, y }: Point,
  { softEasing }: { readonly softEasing: boolean },
): Command =>
  command("vn.CharacterJoinScene", {
    characterId,
    expressionId: null,
    positionType: 1,
    position: { x, y, angle: 0, horizontalFlip: false, data: {} },
    viewport: { type: "scene" },
    origin: 0,
    zOrder: 0,
    blendMode: 0,
    motionBlur: noMotionBlur,
    duration: 0,
    easing: linearFade,
    animation: fade,
    waitForCompletion: 1,
    // Lock the easing to use the game's default, which starts and ends softly.
    fieldFlags: lockFields("duration", softEasing && "easing.type"),
  });

/** Fades a character out. The scene continues during the fade. */
export const removeCharacter = (characterId: string): Command =>
  command("vn.CharacterExitScene", {
    characterId,
    duration: 0,
    easing: quadraticOut,
    animation: fade,
    waitForCompletion: 0,
    fieldFlags: lockFields("duration"),
  });
