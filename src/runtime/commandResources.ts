import type { MaskSettings } from "../animation/Component_MaskAnimation";
import type { ImageMapEntry } from "../components/ImageMapEntry";
import { AnimationTypes, ImageMapAction } from "../engine/platform/enumerations";
import { RecordManager } from "../services";
import type { CommandAction } from "./commandAction";
import type { LocalizableText } from "./documents";
import type { GraphicReference, SoundRecord } from "./records";
import { isVariableReference } from "./VariableStore";

type Named = { name?: string | null } | null;

type Action = Partial<CommandAction>;
const CALL_EVENT = 1;

/** Command parameters that name resources, scenes or common events. Each command has only some of them. */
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
  message?: LocalizableText | string;
  voice?: SoundRecord | null;
  sound?: SoundRecord | null;
  sounds?: (SoundRecord | null)[];
  music?: SoundRecord | null;
  path?: { effects?: { data?: { sound?: SoundRecord }[] } };
  hotspots?: ImageMapEntry[];
  commonEventId?: unknown;
  parameters?: { values?: unknown[] };
  scene?: { uid?: string } | null;
  /** Action of a choice or a timer. The action of a timer stores all fields except `type` in `data`. */
  action?: Action & { data?: Action };
  /** Actions of a hotspot, by kind of player input. */
  actions?: Record<string, Action>;
  [graphic: string]: unknown;
}

/** Callbacks for the resources that a command uses and for the scenes and common events that it calls. */
export interface ResourceVisitor {
  visitScene(uid: unknown): void;
  visitCommonEvent(id: unknown): void;
  /** Called for a scene that replaces the running scene. Such a scene loads its own resources. */
  changeScene?(uid: string): unknown;
  picture?(path: string): unknown;
  /** Called for the background picture of an image map, in addition to `picture`. */
  imageMapGround?(path: string): unknown;
  /** Called for a picture that a scene can start without, such as the highlight of a touched button. */
  optionalPicture?(path: string): unknown;
  movie?(path: string): unknown;
  model?(path: string): unknown;
  sound?(sound: SoundRecord): unknown;
  music?(music: SoundRecord): unknown;
}

type ResourceFinder = (params: Params, visitor: ResourceVisitor) => void;

const HOTSPOT_GRAPHICS = [
  "baseGraphic",
  "hoverGraphic",
  "selectedGraphic",
  "selectedHoverGraphic",
  "unselectedGraphic",
];
const IMAGE_MAP_GRAPHICS = ["ground", "unselected", "selected"];
/** Parameters of an image map that contain the pictures of hovered or touched buttons. */
const HOVER_GRAPHICS = ["hover", "selectedHover"];

const resourceFinders: Record<string, ResourceFinder | undefined> = {
  "gs.CallCommonEvent": ({ commonEventId, parameters }, visitor) => {
    const declarations = RecordManager.commonEvents[commonEventId as string]?.parameters ?? [];
    declarations.forEach(({ stringValueType }, index) => {
      const value = parameters?.values?.[index];
      if (stringValueType === "sceneId") visitor.visitScene(value);
      if (stringValueType === "Graphics/Pictures" && typeof value === "string")
        visitPicture(visitor, stringValueType, { name: value });
    });
    visitor.visitCommonEvent(commonEventId);
  },
  "vn.CallScene": ({ scene }, visitor) => visitor.visitScene(scene?.uid),
  "vn.ChangeScene": ({ scene }, visitor) => {
    if (scene?.uid) visitor.changeScene?.(scene.uid);
  },
  "vn.Choice": ({ action }, visitor) => visitAction(visitor, action),
  "gs.StartTimer": ({ action }, visitor) => visitAction(visitor, { ...action?.data, type: action?.type }),
  "gs.ChangeTransition": ({ graphic }, visitor) => visitPicture(visitor, "Graphics/Masks", graphic),
  "gs.ScreenTransition": ({ graphic }, visitor) => visitPicture(visitor, "Graphics/Masks", graphic),
  "vn.ChangeBackground": ({ graphic, animation }, visitor) => {
    visitPicture(visitor, "Graphics/Backgrounds", graphic);
    visitAppearanceMask(visitor, animation);
  },
  "vn.L2DJoinScene": ({ model }, visitor) => {
    if (model?.name) visitor.model?.(`Live2D/${model.name}`);
  },
  "vn.CharacterJoinScene": ({ characterId, expressionId, animation }, visitor) => {
    const character = RecordManager.characters[characterId as string];
    // A character without a default expression shows the first expression of the database.
    if (character) visitExpression(visitor, expressionId || character.defaultExpressionId || "0");
    visitAppearanceMask(visitor, animation);
  },
  "vn.CharacterChangeExpression": ({ expressionId, animation }, visitor) => {
    visitExpression(visitor, expressionId);
    visitAppearanceMask(visitor, animation);
  },
  "gs.ShowPartialMessage": visitMessage,
  "gs.ShowMessage": visitMessage,
  "gs.ShowText": visitMessage,
  "gs.AddHotspot": (params, visitor) => {
    visitPictures(visitor, params, HOTSPOT_GRAPHICS);
    for (const action of Object.values(params.actions ?? {})) visitAction(visitor, action);
  },
  "gs.ShowPicture": ({ graphic, animation }, visitor) => {
    visitPicture(visitor, "Graphics/Pictures", graphic);
    visitAppearanceMask(visitor, animation);
  },
  "gs.ShowImageMap": (params, visitor) => {
    visitPictures(visitor, params, IMAGE_MAP_GRAPHICS);
    visitPictures({ ...visitor, picture: visitor.imageMapGround }, params, ["ground"]);
    visitPictures({ ...visitor, picture: visitor.optionalPicture }, params, HOVER_GRAPHICS);
    for (const { data } of params.hotspots ?? []) {
      if (data.action === ImageMapAction.CALL_COMMON_EVENT) visitor.visitCommonEvent(data.commonEventId);
    }
  },
  "gs.MovePicturePath": visitPathSounds,
  "vn.MoveCharacterPath": visitPathSounds,
  "vn.ScrollBackgroundPath": visitPathSounds,
  "gs.MoveVideoPath": visitPathSounds,
  "gs.MaskPicture": ({ mask }, visitor) => visitMask(visitor, mask),
  "vn.MaskCharacter": ({ mask }, visitor) => visitMask(visitor, mask),
  "vn.MaskBackground": ({ mask }, visitor) => visitMask(visitor, mask),
  "gs.MaskVideo": ({ mask }, visitor) => visitMask(visitor, mask),
  "gs.PlayPictureAnimation": ({ animationId }, visitor) => visitAnimation(visitor, animationId),
  "gs.PlayMusic": ({ music }, visitor) => {
    if (music) visitor.music?.(music);
  },
  "gs.PlayVideo": visitVideo,
  "gs.ShowVideo": visitVideo,
  "gs.PlaySound": ({ sound }, visitor) => visitSound(visitor, sound),
  "vn.ChangeSounds": ({ sounds }, visitor) => {
    for (const sound of sounds ?? []) visitSound(visitor, sound);
  },
  "gs.ChangeScreenCursor": ({ graphic }, visitor) => visitPicture(visitor, "Graphics/Pictures", graphic),
};

/** Calls `visitor` for most resources, scenes and common events that a command uses, but not for names in variables. */
export function visitCommandResources(id: string, params: object, visitor: ResourceVisitor): void {
  resourceFinders[id]?.(params as Params, visitor);
}

function visitAction(visitor: ResourceVisitor, action?: Action): void {
  visitor.visitScene(action?.scene?.uid);
  if (action?.type === CALL_EVENT) visitor.visitCommonEvent(action.commonEventId);
}

/** Visits a picture, unless its name is in a variable: such a name is only known when the command runs. */
function visitPicture(visitor: ResourceVisitor, folder: string, graphic?: Named): void {
  if (graphic?.name && !isVariableReference(graphic)) visitor.picture?.(`${folder}/${graphic.name}`);
}

function visitPictures(visitor: ResourceVisitor, params: Params, names: string[]): void {
  for (const name of names) visitPicture(visitor, "Graphics/Pictures", params[name] as Named);
}

function visitSound(visitor: ResourceVisitor, sound?: SoundRecord | null): void {
  if (sound) visitor.sound?.(sound);
}

function visitVideo({ video, animation }: Params, visitor: ResourceVisitor): void {
  if (video?.name) visitor.movie?.(`Movies/${video.name}`);
  visitAppearanceMask(visitor, animation);
}

function visitAppearanceMask(visitor: ResourceVisitor, animation: Params["animation"]): void {
  if (animation?.type === AnimationTypes.MASKING)
    visitPicture(visitor, "Graphics/Masks", animation.mask?.graphic);
}

function visitMask(visitor: ResourceVisitor, mask?: MaskSettings): void {
  if (!mask?.sourceType) visitPicture(visitor, "Graphics/Masks", mask?.graphic);
  else if (mask.video?.name) visitor.movie?.(`Movies/${mask.video.name}`);
}

function visitExpression(visitor: ResourceVisitor, id?: string | null): void {
  const expression = id ? RecordManager.characterExpressions[id] : null;
  for (const { resource } of [...(expression?.idle ?? []), ...(expression?.talking ?? [])]) {
    visitPicture(visitor, "Graphics/Characters", resource);
  }
}

/**
 * Visits the picture of an animation, unless the animation's id is in a variable: such an id is only known when the
 * command runs.
 */
function visitAnimation(visitor: ResourceVisitor, id: unknown): void {
  if (typeof id === "string")
    visitPicture(visitor, "Graphics/Pictures", RecordManager.animations[id]?.graphic);
}

function visitMessage(
  { animations, expressions, voice, expressionId, message }: Params,
  visitor: ResourceVisitor,
): void {
  const text = typeof message === "string" ? message : message?.defaultText;
  // The text code {CE:…} in a message calls a common event.
  for (const [, id] of String(text ?? "").matchAll(/\{CE:([^/}]+)/gi)) visitor.visitCommonEvent(id);
  for (const id of animations ?? []) visitAnimation(visitor, id);
  for (const id of expressions ?? []) visitExpression(visitor, id);
  visitSound(visitor, voice);
  visitExpression(visitor, expressionId);
}

function visitPathSounds({ path }: Params, visitor: ResourceVisitor): void {
  for (const { sound } of path?.effects?.data ?? []) visitSound(visitor, sound);
}
