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
export interface ResourceVisitor {
  visitScene(uid: unknown): void;
  visitCommonEvent(id: unknown): void;
  /** The story leaves for that scene, which looks after itself. */
  changeScene?(uid: string): unknown;
  picture?(path: string): unknown;
  /** One of these pictures on which words and buttons stand. */
  imageMapGround?(path: string): unknown;
  /** One that may come after the rest. */
  optionalPicture?(path: string): unknown;
  movie?(path: string): unknown;
  model?(path: string): unknown;
  sound?(sound: SoundRecord): unknown;
  music?(music: SoundRecord): unknown;
}

type ResourceFinder = (params: Params, walk: ResourceVisitor) => void;

const HOTSPOT_GRAPHICS = [
  "baseGraphic",
  "hoverGraphic",
  "selectedGraphic",
  "selectedHoverGraphic",
  "unselectedGraphic",
];
const IMAGE_MAP_GRAPHICS = ["ground", "unselected", "selected"];
/** What buttons look like under a finger. */
const HOVER_GRAPHICS = ["hover", "selectedHover"];

const resourceFinders: Record<string, ResourceFinder | undefined> = {
  "gs.CallCommonEvent": ({ commonEventId, parameters }, walk) => {
    const declarations = RecordManager.commonEvents[commonEventId as string]?.parameters ?? [];
    declarations.forEach(({ stringValueType }, index) => {
      const value = parameters?.values?.[index];
      if (stringValueType === "sceneId") walk.visitScene(value);
      if (stringValueType === "Graphics/Pictures" && typeof value === "string")
        visitPicture(walk, stringValueType, { name: value });
    });
    walk.visitCommonEvent(commonEventId);
  },
  "vn.CallScene": ({ scene }, walk) => walk.visitScene(scene?.uid),
  "vn.ChangeScene": ({ scene }, walk) => {
    if (scene?.uid) walk.changeScene?.(scene.uid);
  },
  "vn.Choice": ({ action }, walk) => visitAction(walk, action),
  "gs.StartTimer": ({ action }, walk) => visitAction(walk, { ...action?.data, type: action?.type }),
  "gs.ChangeTransition": ({ graphic }, walk) => visitPicture(walk, "Graphics/Masks", graphic),
  "gs.ScreenTransition": ({ graphic }, walk) => visitPicture(walk, "Graphics/Masks", graphic),
  "vn.ChangeBackground": ({ graphic, animation }, walk) => {
    visitPicture(walk, "Graphics/Backgrounds", graphic);
    visitAppearanceMask(walk, animation);
  },
  "vn.L2DJoinScene": ({ model }, walk) => {
    if (model?.name) walk.model?.(`Live2D/${model.name}`);
  },
  "vn.CharacterJoinScene": ({ characterId, expressionId, animation }, walk) => {
    const character = RecordManager.characters[characterId as string];
    // Without a usual face they show the first of the database.
    if (character) visitExpression(walk, expressionId || character.defaultExpressionId || "0");
    visitAppearanceMask(walk, animation);
  },
  "vn.CharacterChangeExpression": ({ expressionId, animation }, walk) => {
    visitExpression(walk, expressionId);
    visitAppearanceMask(walk, animation);
  },
  "gs.ShowPartialMessage": ({ voice }, walk) => visitSound(walk, voice),
  "gs.ShowMessage": visitMessage,
  "gs.ShowText": visitMessage,
  "gs.AddHotspot": (params, walk) => {
    visitPictures(walk, params, HOTSPOT_GRAPHICS);
    for (const action of Object.values(params.actions ?? {})) visitAction(walk, action);
  },
  "gs.ShowPicture": ({ graphic, animation }, walk) => {
    visitPicture(walk, "Graphics/Pictures", graphic);
    visitAppearanceMask(walk, animation);
  },
  "gs.ShowImageMap": (params, walk) => {
    visitPictures(walk, params, IMAGE_MAP_GRAPHICS);
    visitPictures({ ...walk, picture: walk.imageMapGround }, params, ["ground"]);
    visitPictures({ ...walk, picture: walk.optionalPicture }, params, HOVER_GRAPHICS);
    for (const { data } of params.hotspots ?? []) {
      if (data.action === ImageMapAction.CALL_COMMON_EVENT) walk.visitCommonEvent(data.commonEventId);
    }
  },
  "gs.MovePicturePath": visitPathSounds,
  "vn.MoveCharacterPath": visitPathSounds,
  "vn.ScrollBackgroundPath": visitPathSounds,
  "gs.MoveVideoPath": visitPathSounds,
  "gs.MaskPicture": ({ mask }, walk) => visitMask(walk, mask),
  "vn.MaskCharacter": ({ mask }, walk) => visitMask(walk, mask),
  "vn.MaskBackground": ({ mask }, walk) => visitMask(walk, mask),
  "gs.MaskVideo": ({ mask }, walk) => visitMask(walk, mask),
  "gs.PlayPictureAnimation": ({ animationId }, walk) => visitAnimation(walk, animationId),
  "gs.PlayMusic": ({ music }, walk) => {
    if (music) walk.music?.(music);
  },
  "gs.PlayVideo": visitVideo,
  "gs.ShowVideo": visitVideo,
  "gs.PlaySound": ({ sound }, walk) => visitSound(walk, sound),
  "vn.ChangeSounds": ({ sounds }, walk) => {
    for (const sound of sounds ?? []) visitSound(walk, sound);
  },
  "gs.ChangeScreenCursor": ({ graphic }, walk) => visitPicture(walk, "Graphics/Pictures", graphic),
};

/** Names whatever a command will show or play; most commands need nothing. */
export function visitCommandResources(id: string, params: object, walk: ResourceVisitor): void {
  resourceFinders[id]?.(params as Params, walk);
}

function visitAction(walk: ResourceVisitor, action?: Action): void {
  walk.visitScene(action?.scene?.uid);
  if (action?.type === CALL_EVENT) walk.visitCommonEvent(action.commonEventId);
}

/** What a variable names is known only when the command runs. */
function visitPicture(walk: ResourceVisitor, folder: string, graphic?: Named): void {
  if (graphic?.name && !isVariableReference(graphic)) walk.picture?.(`${folder}/${graphic.name}`);
}

function visitPictures(walk: ResourceVisitor, params: Params, names: string[]): void {
  for (const name of names) visitPicture(walk, "Graphics/Pictures", params[name] as Named);
}

function visitSound(walk: ResourceVisitor, sound?: SoundRecord | null): void {
  if (sound) walk.sound?.(sound);
}

function visitVideo({ video, animation }: Params, walk: ResourceVisitor): void {
  if (video?.name) walk.movie?.(`Movies/${video.name}`);
  visitAppearanceMask(walk, animation);
}

/** An object that appears through a mask needs its picture. */
function visitAppearanceMask(walk: ResourceVisitor, animation: Params["animation"]): void {
  if (animation?.type === AnimationTypes.MASKING)
    visitPicture(walk, "Graphics/Masks", animation.mask?.graphic);
}

function visitMask(walk: ResourceVisitor, mask?: MaskSettings): void {
  if (!mask?.sourceType) visitPicture(walk, "Graphics/Masks", mask?.graphic);
  else if (mask.video?.name) walk.movie?.(`Movies/${mask.video.name}`);
}

function visitExpression(walk: ResourceVisitor, id?: string | null): void {
  const expression = id ? RecordManager.characterExpressions[id] : null;
  for (const { resource } of [...(expression?.idle ?? []), ...(expression?.talking ?? [])]) {
    visitPicture(walk, "Graphics/Characters", resource);
  }
}

/** An id that a variable gives is known only when the command runs. */
function visitAnimation(walk: ResourceVisitor, id: unknown): void {
  if (typeof id === "string") visitPicture(walk, "Graphics/Pictures", RecordManager.animations[id]?.graphic);
}

function visitMessage({ animations, expressions, voice, expressionId }: Params, walk: ResourceVisitor): void {
  for (const id of animations ?? []) visitAnimation(walk, id);
  for (const id of expressions ?? []) visitExpression(walk, id);
  visitSound(walk, voice);
  visitExpression(walk, expressionId);
}

function visitPathSounds({ path }: Params, walk: ResourceVisitor): void {
  for (const { sound } of path?.effects?.data ?? []) visitSound(walk, sound);
}
