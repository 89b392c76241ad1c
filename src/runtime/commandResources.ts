import type { MaskSettings } from "../animation/Component_MaskAnimation";
import type { ImageMapEntry } from "../components/ImageMapEntry";
import { AnimationTypes, ImageMapAction } from "../engine/platform/enumerations";
import { RecordManager } from "../services";
import type { CommandAction } from "./commandAction";
import type { GraphicReference, SoundRecord } from "./records";
import { isVariableReference } from "./VariableStore";

type Named = { name?: string | null } | null;

type Action = Partial<CommandAction>;
const CALL_EVENT = 1;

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
  /** A timer keeps all but the type in `data`. */
  action?: Action & { data?: Action };
  /** Of a hotspot. */
  actions?: Record<string, Action>;
  [graphic: string]: unknown;
}

/** What becomes of the things that commands name, by path or record, and of the commands that they lead to. */
export interface CommandWalk {
  followScene(uid: unknown): void;
  followCommonEvent(id: unknown): void;
  /** The story leaves for that scene, which looks after itself. */
  changeScene?(uid: string): unknown;
  picture?(path: string): unknown;
  /** One of these pictures on which words and buttons stand. */
  ground?(path: string): unknown;
  /** One that may come after the rest. */
  pictureLater?(path: string): unknown;
  movie?(path: string): unknown;
  model?(path: string): unknown;
  sound?(sound: SoundRecord): unknown;
  music?(music: SoundRecord): unknown;
}

type Request = (params: Params, walk: CommandWalk) => void;

const HOTSPOT_GRAPHICS = [
  "baseGraphic",
  "hoverGraphic",
  "selectedGraphic",
  "selectedHoverGraphic",
  "unselectedGraphic",
];
const IMAGE_MAP_GRAPHICS = ["ground", "unselected", "selected"];
/** What buttons look like under a finger. */
const TOUCHED_GRAPHICS = ["hover", "selectedHover"];

const requests: Record<string, Request | undefined> = {
  "gs.CallCommonEvent": ({ commonEventId, parameters }, walk) => {
    const declarations = RecordManager.commonEvents[commonEventId as string]?.parameters ?? [];
    declarations.forEach(({ stringValueType }, index) => {
      const value = parameters?.values?.[index];
      if (stringValueType === "sceneId") walk.followScene(value);
      if (stringValueType === "Graphics/Pictures" && typeof value === "string")
        requestBitmap(walk, stringValueType, { name: value });
    });
    walk.followCommonEvent(commonEventId);
  },
  "vn.CallScene": ({ scene }, walk) => walk.followScene(scene?.uid),
  "vn.ChangeScene": ({ scene }, walk) => {
    if (scene?.uid) walk.changeScene?.(scene.uid);
  },
  "vn.Choice": ({ action }, walk) => followAction(walk, action),
  "gs.StartTimer": ({ action }, walk) => followAction(walk, { ...action?.data, type: action?.type }),
  "gs.ChangeTransition": ({ graphic }, walk) => requestBitmap(walk, "Graphics/Masks", graphic),
  "gs.ScreenTransition": ({ graphic }, walk) => requestBitmap(walk, "Graphics/Masks", graphic),
  "vn.ChangeBackground": ({ graphic, animation }, walk) => {
    requestBitmap(walk, "Graphics/Backgrounds", graphic);
    requestAppearance(walk, animation);
  },
  "vn.L2DJoinScene": ({ model }, walk) => {
    if (model?.name) walk.model?.(`Live2D/${model.name}`);
  },
  "vn.CharacterJoinScene": ({ characterId, expressionId, animation }, walk) => {
    const character = RecordManager.characters[characterId as string];
    // Without a usual face they show the first of the database.
    if (character) requestExpression(walk, expressionId || character.defaultExpressionId || "0");
    requestAppearance(walk, animation);
  },
  "vn.CharacterChangeExpression": ({ expressionId, animation }, walk) => {
    requestExpression(walk, expressionId);
    requestAppearance(walk, animation);
  },
  "gs.ShowPartialMessage": ({ voice }, walk) => requestSound(walk, voice),
  "gs.ShowMessage": requestMessage,
  "gs.ShowText": requestMessage,
  "gs.AddHotspot": (params, walk) => {
    requestGraphics(walk, params, HOTSPOT_GRAPHICS);
    for (const action of Object.values(params.actions ?? {})) followAction(walk, action);
  },
  "gs.ShowPicture": ({ graphic, animation }, walk) => {
    requestBitmap(walk, "Graphics/Pictures", graphic);
    requestAppearance(walk, animation);
  },
  "gs.ShowImageMap": (params, walk) => {
    requestGraphics(walk, params, IMAGE_MAP_GRAPHICS);
    requestGraphics({ ...walk, picture: walk.ground }, params, ["ground"]);
    requestGraphics({ ...walk, picture: walk.pictureLater }, params, TOUCHED_GRAPHICS);
    for (const { data } of params.hotspots ?? []) {
      if (data.action === ImageMapAction.CALL_COMMON_EVENT) walk.followCommonEvent(data.commonEventId);
    }
  },
  "gs.MovePicturePath": requestPathSounds,
  "vn.MoveCharacterPath": requestPathSounds,
  "vn.ScrollBackgroundPath": requestPathSounds,
  "gs.MoveVideoPath": requestPathSounds,
  "gs.MaskPicture": ({ mask }, walk) => requestMask(walk, mask),
  "vn.MaskCharacter": ({ mask }, walk) => requestMask(walk, mask),
  "vn.MaskBackground": ({ mask }, walk) => requestMask(walk, mask),
  "gs.MaskVideo": ({ mask }, walk) => requestMask(walk, mask),
  "gs.PlayPictureAnimation": ({ animationId }, walk) => requestAnimation(walk, animationId),
  "gs.PlayMusic": ({ music }, walk) => {
    if (music) walk.music?.(music);
  },
  "gs.PlayVideo": requestVideo,
  "gs.ShowVideo": requestVideo,
  "gs.PlaySound": ({ sound }, walk) => requestSound(walk, sound),
  "vn.ChangeSounds": ({ sounds }, walk) => {
    for (const sound of sounds ?? []) requestSound(walk, sound);
  },
  "gs.ChangeScreenCursor": ({ graphic }, walk) => requestBitmap(walk, "Graphics/Pictures", graphic),
};

/** Names whatever a command will show or play; most commands need nothing. */
export function walkCommandResources(id: string, params: object, walk: CommandWalk): void {
  requests[id]?.(params as Params, walk);
}

function followAction(walk: CommandWalk, action?: Action): void {
  walk.followScene(action?.scene?.uid);
  if (action?.type === CALL_EVENT) walk.followCommonEvent(action.commonEventId);
}

/** What a variable names is known only when the command runs. */
function requestBitmap(walk: CommandWalk, folder: string, graphic?: Named): void {
  if (graphic?.name && !isVariableReference(graphic)) walk.picture?.(`${folder}/${graphic.name}`);
}

function requestGraphics(walk: CommandWalk, params: Params, names: string[]): void {
  for (const name of names) requestBitmap(walk, "Graphics/Pictures", params[name] as Named);
}

function requestSound(walk: CommandWalk, sound?: SoundRecord | null): void {
  if (sound) walk.sound?.(sound);
}

function requestVideo({ video, animation }: Params, walk: CommandWalk): void {
  if (video?.name) walk.movie?.(`Movies/${video.name}`);
  requestAppearance(walk, animation);
}

/** An object that appears through a mask needs its picture. */
function requestAppearance(walk: CommandWalk, animation: Params["animation"]): void {
  if (animation?.type === AnimationTypes.MASKING)
    requestBitmap(walk, "Graphics/Masks", animation.mask?.graphic);
}

function requestMask(walk: CommandWalk, mask?: MaskSettings): void {
  if (!mask?.sourceType) requestBitmap(walk, "Graphics/Masks", mask?.graphic);
  else if (mask.video?.name) walk.movie?.(`Movies/${mask.video.name}`);
}

function requestExpression(walk: CommandWalk, id?: string | null): void {
  const expression = id ? RecordManager.characterExpressions[id] : null;
  for (const { resource } of [...(expression?.idle ?? []), ...(expression?.talking ?? [])]) {
    requestBitmap(walk, "Graphics/Characters", resource);
  }
}

/** An id that a variable gives is known only when the command runs. */
function requestAnimation(walk: CommandWalk, id: unknown): void {
  if (typeof id === "string") requestBitmap(walk, "Graphics/Pictures", RecordManager.animations[id]?.graphic);
}

function requestMessage({ animations, expressions, voice, expressionId }: Params, walk: CommandWalk): void {
  for (const id of animations ?? []) requestAnimation(walk, id);
  for (const id of expressions ?? []) requestExpression(walk, id);
  requestSound(walk, voice);
  requestExpression(walk, expressionId);
}

function requestPathSounds({ path }: Params, walk: CommandWalk): void {
  for (const { sound } of path?.effects?.data ?? []) requestSound(walk, sound);
}
