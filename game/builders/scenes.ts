import type { Point } from "../geometry";
import type { BackgroundName } from "../names/pictures";
import { type SceneName, sceneUid } from "../names/scenes";
import type { Variable } from "../names/variables";
import { type Command, command, lockFields, toFlag } from "./command";
import { type Easing, fade, graphic, linear, quadraticOut } from "./primitives";

interface ChangeSceneOptions {
  /** Keeps this scene as it is, to come back to it. */
  readonly keepScene?: boolean;
  /** Leaves pictures, texts and videos to the next scene. */
  readonly keepObjects?: boolean;
}

/** Replaces the running scene, with all that is called in it. */
export const changeScene = (
  name: SceneName,
  { keepScene: comeBack = false, keepObjects: handOver = false }: ChangeSceneOptions = {},
): Command => changeSceneTo({ uid: sceneUid(name), name }, comeBack, handOver);

/** Ends the game. */
export const quitGame = (): Command => changeSceneTo(null, false, false);

function changeSceneTo(
  scene: { uid: string; name: string } | null,
  comeBack: boolean,
  handOver: boolean,
): Command {
  const erase = toFlag(!comeBack && !handOver);
  return command("vn.ChangeScene", {
    scene,
    savePrevious: toFlag(comeBack),
    erasePictures: erase,
    eraseTexts: erase,
    eraseVideos: erase,
  });
}

/** Back to the scene that was left with `comeBack`; without one, the list goes on. */
export const returnToPreviousScene = (): Command => command("vn.ReturnToPreviousScene", {});

/** Plays another scene's steps on this stage and comes back. */
export const callScene = (name: SceneName): Command =>
  command("vn.CallScene", { scene: { uid: sceneUid(name), name } });

/** As `callScene`, with the scene's uid in a variable; a uid without a scene plays nothing. */
export const callSceneFromVariable = (scene: Variable<"text">): Command => command("vn.CallScene", { scene });

const transitionParams = (plain: boolean) => ({
  graphic: null,
  duration: 20,
  vague: 30,
  fieldFlags: lockFields(!plain && "graphic", "duration", "vague"),
});

/** Scenes change with a plain cross-fade from now on, if `plain`; otherwise nothing changes. */
export const setTransition = ({ plain }: { readonly plain: boolean }): Command =>
  command("gs.ChangeTransition", transitionParams(plain));

/** Keeps the last picture on the screen while the next one is built; `reveal` then fades to it. */
export const freezeScreen = (): Command => command("gs.FreezeScreen", {});
/** Fades as scenes do now, or, if `plain`, without their mask. */
export const fadeInScreen = ({ plain }: { readonly plain: boolean }): Command =>
  command("gs.ScreenTransition", transitionParams(plain));

/** Fades to another place. The scene goes on meanwhile. */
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
    duration: 30,
    easing: linear,
    animation: fade,
    waitForCompletion: 0,
    fieldFlags: lockFields("duration"),
  });

const noMotionBlur = { enabled: 0, delay: 2, opacity: 100, dissolveSpeed: 3 };
const linearFade: Easing = { type: 0, inOut: 0 };

/** A figure comes on stage, its top left corner at the given point; the scene waits for it. */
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
    duration: 40,
    easing: linearFade,
    animation: fade,
    waitForCompletion: 1,
    // The game's own curve starts and ends softly.
    fieldFlags: lockFields("duration", softEasing && "easing.type"),
  });

/** A figure fades from the stage; the scene goes on. */
export const removeCharacter = (characterId: string): Command =>
  command("vn.CharacterExitScene", {
    characterId,
    duration: 40,
    easing: quadraticOut,
    animation: fade,
    waitForCompletion: 0,
    fieldFlags: lockFields("duration"),
  });
