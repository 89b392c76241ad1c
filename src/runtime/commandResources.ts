import type { MaskSettings } from "../animation/Component_MaskAnimation";
import type { ImageMapEntry } from "../components/ImageMapEntry";
import { AnimationTypes, ImageMapAction } from "../engine/platform/enumerations";
import { AudioManager, RecordManager, ResourceManager } from "../services";
import type { GraphicReference, SoundRecord } from "./records";
import { isVariableReference } from "./VariableStore";

type Named = { name?: string | null } | null;

/** What commands say about their resources; each has only some of these. */
interface Params {
  graphic?: GraphicReference | null;
  video?: Named;
  model?: Named;
  animation?: { type?: number; mask?: MaskSettings };
  mask?: MaskSettings;
  characterId?: string;
  expressionId?: string;
  expressions?: string[];
  animations?: string[];
  animationId?: string | object;
  voice?: SoundRecord | null;
  sound?: SoundRecord | null;
  sounds?: (SoundRecord | null)[];
  music?: SoundRecord | null;
  path?: { effects?: { data?: { sound?: SoundRecord }[] } };
  hotspots?: ImageMapEntry[];
  commonEventId?: unknown;
  parameters?: { values?: unknown[] };
  scene?: { uid?: string } | null;
  action?: { scene?: { uid?: string } | null };
  [graphic: string]: unknown;
}

/** Lets a request lead to the commands of other scenes and common events. */
export interface CommandWalk {
  followScene(uid: unknown): void;
  followCommonEvent(id: unknown): void;
}

type Request = (params: Params, walk: CommandWalk) => void;

const HOTSPOT_GRAPHICS = [
  "baseGraphic",
  "hoverGraphic",
  "selectedGraphic",
  "selectedHoverGraphic",
  "unselectedGraphic",
];
const IMAGE_MAP_GRAPHICS = ["ground", "hover", "unselected", "selected", "selectedHover"];

const requests: Record<string, Request | undefined> = {
  "gs.CallCommonEvent": ({ commonEventId, parameters }, walk) => {
    const declarations = RecordManager.commonEvents[commonEventId as string]?.parameters ?? [];
    declarations.forEach(({ stringValueType }, index) => {
      if (stringValueType === "sceneId") walk.followScene(parameters?.values?.[index]);
    });
    walk.followCommonEvent(commonEventId);
  },
  "vn.CallScene": ({ scene }, walk) => walk.followScene(scene?.uid),
  "vn.Choice": ({ action }, walk) => walk.followScene(action?.scene?.uid),
  "gs.ChangeTransition": ({ graphic }) => requestBitmap("Graphics/Masks", graphic),
  "gs.ScreenTransition": ({ graphic }) => requestBitmap("Graphics/Masks", graphic),
  "vn.ChangeBackground": ({ graphic, animation }) => {
    requestBitmap("Graphics/Backgrounds", graphic);
    requestAppearance(animation);
  },
  "vn.L2DJoinScene": ({ model }) => {
    if (model?.name) ResourceManager.getLive2DModel(`Live2D/${model.name}`);
  },
  "vn.CharacterJoinScene": ({ characterId, expressionId, animation }) => {
    const character = RecordManager.characters[characterId as string];
    if (character) requestExpression(expressionId || character.defaultExpressionId);
    requestAppearance(animation);
  },
  "vn.CharacterChangeExpression": ({ expressionId, animation }) => {
    requestExpression(expressionId);
    requestAppearance(animation);
  },
  "gs.ShowPartialMessage": ({ voice }) => requestSound(voice),
  "gs.ShowMessage": requestMessage,
  "gs.ShowText": requestMessage,
  "gs.AddHotspot": (params) => requestGraphics(params, HOTSPOT_GRAPHICS),
  "gs.ShowPicture": ({ graphic, animation }) => {
    requestBitmap("Graphics/Pictures", graphic);
    requestAppearance(animation);
  },
  "gs.ShowImageMap": (params, walk) => {
    requestGraphics(params, IMAGE_MAP_GRAPHICS);
    for (const { data } of params.hotspots ?? []) {
      if (data.action === ImageMapAction.CALL_COMMON_EVENT) walk.followCommonEvent(data.commonEventId);
    }
  },
  "gs.MovePicturePath": requestPathSounds,
  "vn.MoveCharacterPath": requestPathSounds,
  "vn.ScrollBackgroundPath": requestPathSounds,
  "gs.MoveVideoPath": requestPathSounds,
  "gs.MaskPicture": ({ mask }) => requestMask(mask),
  "vn.MaskCharacter": ({ mask }) => requestMask(mask),
  "vn.MaskBackground": ({ mask }) => requestMask(mask),
  "gs.MaskVideo": ({ mask }) => requestMask(mask),
  "gs.PlayPictureAnimation": ({ animationId }) => requestAnimation(animationId),
  "gs.PlayMusic": ({ music }) => {
    if (music) AudioManager.loadMusic(music);
  },
  "gs.PlayVideo": requestVideo,
  "gs.ShowVideo": requestVideo,
  "gs.PlaySound": ({ sound }) => requestSound(sound),
  "vn.ChangeSounds": ({ sounds }) => sounds?.forEach(requestSound),
  "gs.ChangeScreenCursor": ({ graphic }) => requestBitmap("Graphics/Pictures", graphic),
};

/** Requests whatever a command will show or play; most commands need nothing. */
export function requestCommandResources(id: string, params: object, walk: CommandWalk): void {
  requests[id]?.(params as Params, walk);
}

/** What a variable names is known only when the command runs. */
function requestBitmap(folder: string, graphic?: Named): void {
  if (graphic?.name && !isVariableReference(graphic)) ResourceManager.getBitmap(`${folder}/${graphic.name}`);
}

function requestGraphics(params: Params, names: string[]): void {
  for (const name of names) requestBitmap("Graphics/Pictures", params[name] as Named);
}

function requestSound(sound?: SoundRecord | null): void {
  if (sound) AudioManager.loadSound(sound);
}

function requestVideo({ video, animation }: Params): void {
  if (video?.name) ResourceManager.getVideo(`Movies/${video.name}`);
  requestAppearance(animation);
}

/** An object that appears through a mask needs its picture. */
function requestAppearance(animation: Params["animation"]): void {
  if (animation?.type === AnimationTypes.MASKING) requestBitmap("Graphics/Masks", animation.mask?.graphic);
}

function requestMask(mask?: MaskSettings): void {
  if (!mask?.sourceType) requestBitmap("Graphics/Masks", mask?.graphic);
  else if (mask.video?.name) ResourceManager.getVideo(`Movies/${mask.video.name}`);
}

function requestExpression(id?: string | null): void {
  const expression = id ? RecordManager.characterExpressions[id] : null;
  for (const { resource } of [...(expression?.idle ?? []), ...(expression?.talking ?? [])]) {
    requestBitmap("Graphics/Characters", resource);
  }
}

/** An id that a variable gives is known only when the command runs. */
function requestAnimation(id: unknown): void {
  if (typeof id === "string") requestBitmap("Graphics/Pictures", RecordManager.animations[id]?.graphic);
}

function requestMessage({ animations, expressions, voice, expressionId }: Params): void {
  animations?.forEach(requestAnimation);
  expressions?.forEach(requestExpression);
  requestSound(voice);
  requestExpression(expressionId);
}

function requestPathSounds({ path }: Params): void {
  for (const { sound } of path?.effects?.data ?? []) requestSound(sound);
}
