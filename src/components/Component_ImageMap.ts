import type { Bitmap } from "../engine/graphics/Bitmap";
import { GraphicObject } from "../engine/graphics/GraphicObject";
import { ImageHandling, ImageMapAction } from "../engine/platform/enumerations";
import { Rect } from "../engine/platform/Rect";
import { gs } from "../namespaces";
import type { Object_ImageMapHotspot } from "../objects/Object_ImageMapHotspot";
import type { Object_Picture } from "../objects/Object_Picture";
import type { InterpreterContext } from "../runtime/InterpreterContext";
import { GameManager, GlobalEventManager, Input, ResourceManager } from "../services";
import type { Component_EventEmitter } from "./Component_EventEmitter";
import { Component_Visual } from "./Component_Visual";
import type { DisplayObject } from "./DisplayObject";
import { hasArrived } from "./hasArrived";
import type { ImageMapEntry, ImageMapEntryData } from "./ImageMapEntry";
import type { Press } from "./Press";
import { distanceToPointer, isPointerOver } from "./pointer";
import { subtractRects } from "./subtractRects";

/**
 * Events of an image map, usually emitted when a button is tapped. Commands that wait for the image map resume after
 * "finish".
 */
export interface ImageMapEvents {
  jumpTo: { label?: string; labelIndex?: number };
  callCommonEvent: { commonEventId?: string; finish?: boolean };
  action: { actions?: unknown[] };
  finish: object;
}

interface ImageMapHost extends DisplayObject {
  /** Names of five pictures: background, hovered, unselected, selected, and selected while hovered. */
  images: (string | null | undefined)[];
  hotspots: ImageMapEntry[];
  events?: Component_EventEmitter<ImageMapEvents>;
}

/**
 * Shows a picture with buttons. A hovered or selected button shows the same area of another picture. A tap on a button
 * emits the button's action on the object's `events`.
 */
export class Component_ImageMap extends Component_Visual<ImageMapHost> {
  static override objectCodecBlackList = ["ground", "isWhole"];

  /** Parts of the background picture that no button covers. */
  ground: Object_Picture[] = [];
  /** Buttons, in the order of the object's `hotspots`. */
  hotspots: Object_ImageMapHotspot[] = [];
  /** Context of the local variables that the buttons read and write. */
  variableContext: InterpreterContext | null = null;
  /**
   * Interpreter that showed the image map. While the interpreter waits for a common event or another scene, buttons
   * that jump to a label do nothing.
   */
  interpreter: { subInterpreter: unknown } | null = null;
  /** If false, the image map is visible but ignores taps. */
  active = true;
  /** Whether the background picture had loaded when `buildParts` last ran. */
  private isWhole = false;

  override get isProvisional(): boolean {
    return !this.isWhole;
  }

  /** Creates the buttons again, because saved games only contain their states. */
  override onDataBundleRestore(): void {
    this.setupEventHandlers();
    this.buildParts();
  }

  override setup(): void {
    super.setup();
    this.buildParts();
  }

  override dispose(): void {
    super.dispose();
    GlobalEventManager.offByOwner("press", this.object);
  }

  override setupEventHandlers(): void {
    GlobalEventManager.offByOwner("press", this.object);
    GlobalEventManager.on("press", ({ press }) => this.onPress(press), null, this.object);
  }

  override update(): void {
    super.update();
    if (!this.isWhole && hasArrived(this.getBackgroundPicture())) this.buildParts();
    // Call `notifySized` even if the parts were built before this update, as in a loaded game.
    if (this.isWhole) this.notifySized();
    this.updateGround();
    for (const hotspot of this.hotspots) this.updateHotspot(hotspot);
    // Update in every frame, because a button changes under the pointer.
    this.requestNextUpdate();
    this.object.rIndex = Math.max(0, ...[...this.ground, ...this.hotspots].map(({ rIndex }) => rIndex));
  }

  updateGround(): void {
    for (const piece of this.ground) {
      this.copyAppearance(piece);
      piece.update();
    }
  }

  updateHotspot(hotspot: Object_ImageMapHotspot): void {
    const { data } = hotspot;
    this.copyAppearance(hotspot);
    const { variableStore } = GameManager;
    const { variableContext: context } = this;
    if (data.bindEnabledState) hotspot.enabled = variableStore.booleanValueOf(data.enabledSwitch, context);
    if (data.bindToSwitch) hotspot.selected = variableStore.booleanValueOf(data.switch, context);
    this.updateHotspotImage(hotspot, isPointerOver(hotspot));
    hotspot.update();
  }

  /**
   * Shows the picture for the button's state, such as hovered. If there is no such picture, or if the picture of a
   * hovered button has not loaded, shows the picture for a simpler state.
   */
  updateHotspotImage(hotspot: Object_ImageMapHotspot, hovered: boolean): void {
    const [ground, hover, unselected, selected, selectedHover] = this.object.images;
    const base = (hotspot.enabled && unselected) || ground || null;
    const lit = hovered && hotspot.enabled && ((hotspot.selected && selectedHover) || hover || base);
    hotspot.image = lit && hasArrived(getOptionalPicture(lit)) ? lit : (hotspot.selected && selected) || base;
  }

  /** Whether a button of an active image map reacts to taps at the moment. */
  checkHotspotAction({ data, enabled }: Object_ImageMapHotspot): boolean {
    const isBusy = data.action === ImageMapAction.JUMP && this.interpreter?.subInterpreter;
    return enabled && !isBusy;
  }

  /** Stores the button's values in its variables, and then emits the button's action. */
  executeHotspotAction(hotspot: Object_ImageMapHotspot): void {
    const { data, selected } = hotspot;
    const { variableStore } = GameManager;
    const { variableContext: context } = this;
    if (data.bindToSwitch && data.switch) variableStore.setBooleanValueTo(data.switch, selected, context);
    if (data.bindValueTo && data.bindValueVariable) {
      variableStore.setNumberValueTo(data.bindValueVariable, data.bindValue ?? 0, context);
    }
    // The action may save the game with a screenshot, which must not show the button as hovered.
    this.updateHotspotImage(hotspot, false);
    hotspot.update();
    // Select the image map's local variables during the action, since listeners of host pages may read them.
    if (context) variableStore.runInContext(context, () => this.emitAction(data));
    else this.emitAction(data);
  }

  private emitAction({ action, label, labelIndex, commonEventId, finish, actions }: ImageMapEntryData): void {
    const { object } = this;
    if (action === ImageMapAction.JUMP) object.events?.emit("jumpTo", object, { label, labelIndex });
    if (action === ImageMapAction.CALL_COMMON_EVENT) {
      object.events?.emit("callCommonEvent", object, { commonEventId, finish });
    }
    if (action === ImageMapAction.RUN_ACTIONS) object.events?.emit("action", object, { actions });
    if (finish) object.events?.emit("finish", object);
  }

  private onPress(press: Press): void {
    if (!this.active || press.button !== Input.Mouse.LEFT) return;
    for (const hotspot of this.hotspots) {
      if (!this.checkHotspotAction(hotspot)) continue;
      press.want(hotspot, { area: hotspot.dstRect, onTap: (tap) => this.runTappedActions(hotspot, tap) });
    }
  }

  /**
   * Runs the actions of all buttons under a tap, since buttons may overlap. If a finger has slightly missed `nearest`,
   * runs only the action of `nearest`.
   */
  private runTappedActions(nearest: Object_ImageMapHotspot, tap: Press): void {
    const isHit = (hotspot: Object_ImageMapHotspot): boolean =>
      distanceToPointer(hotspot, hotspot.dstRect, tap) === 0;
    const tapped = this.hotspots.filter(
      (hotspot) => hotspot === nearest || (isHit(nearest) && isHit(hotspot)),
    );
    for (const hotspot of tapped.filter((hotspot) => this.checkHotspotAction(hotspot))) {
      if (!this.active) return;
      if (hotspot.data.bindToSwitch) hotspot.selected = !hotspot.selected;
      this.executeHotspotAction(hotspot);
    }
  }

  private getBackgroundPicture(): Bitmap | null {
    return ResourceManager.getBitmap(`Graphics/Pictures/${this.object.images[0] ?? ""}`);
  }

  /**
   * Creates the buttons, and the parts of the background between them. The buttons work even without the background
   * picture. Called again when that picture has loaded.
   */
  private buildParts(): void {
    const { object } = this;
    const image = this.getBackgroundPicture();
    this.isWhole = hasArrived(image);
    const [, hover, , , selectedHover] = object.images;
    for (const name of [hover, selectedHover]) if (name) getOptionalPicture(name);
    const area = new Rect(0, 0, image?.width ?? 0, image?.height ?? 0);
    if (!this.isWhole)
      for (const { x, y, size } of object.hotspots) area.expand(x, y, size.width, size.height);
    object.dstRect.width = area.width;
    object.dstRect.height = area.height;
    for (const piece of this.ground) {
      piece.dispose();
      object.removeObject(piece);
    }
    const buttons = object.hotspots.map(({ x, y, size, data }) => {
      const hole = new Rect(x, y, size.width, size.height);
      hole.shrink(area.x, area.y, area.width, area.height);
      return { data, hole };
    });
    this.drawableId ??= GraphicObject.instanceCount++;
    // Draw the background as rectangles around the buttons. These rectangles leave no gaps at any screen size, unlike
    // one bitmap with holes.
    const parts = subtractRects(
      area,
      buttons.map(({ hole }) => hole),
    );
    this.ground = parts.map((part) => {
      const piece = new gs.Object_Picture();
      piece.image = object.images[0] ?? "";
      return this.addPart(piece, part, 0);
    });
    this.hotspots = buttons.map(({ data, hole }, index) =>
      this.addPart(this.findOrCreateButton(index, data), hole, 1),
    );
  }

  /**
   * Returns the existing button, since a finger may be on it. Otherwise, creates the button, in a loaded game from its
   * saved state.
   */
  private findOrCreateButton(index: number, data: ImageMapEntryData): Object_ImageMapHotspot {
    const last = this.hotspots[index];
    if (last instanceof gs.Object_ImageMapHotspot) return last;
    const { enabled = true, selected = false } = last ?? {};
    return Object.assign(new gs.Object_ImageMapHotspot(), { enabled, selected, data });
  }

  /**
   * Adds a picture to the image map. The picture shows only `area` of its image, at the same position as in the whole
   * image. `zIndex` is relative to the image map.
   */
  private addPart<Picture extends Object_Picture>(picture: Picture, area: Rect, zIndex: number): Picture {
    picture.srcRect = area;
    picture.dstRect.set(area);
    picture.imageHandling = ImageHandling.CUSTOM_SIZE;
    picture.fixedSize = true;
    picture.anchor.set(0.5, 0.5);
    picture.zIndex = zIndex;
    picture.visual.drawableId = this.drawableId;
    this.object.addObject(picture);
    return picture;
  }

  private copyAppearance(picture: Object_Picture & DisplayObject): void {
    const { visible, opacity, tone, color, clipRect } = this.object;
    picture.visible = visible;
    picture.opacity = opacity;
    picture.clipRect = clipRect;
    if (tone) picture.tone.setFromObject(tone);
    if (color) picture.color.setFromObject(color);
  }
}

/** Requests the picture of a hovered button. The image map does not wait for this picture. */
const getOptionalPicture = (name: string): Bitmap =>
  ResourceManager.getOptionalBitmap(`Graphics/Pictures/${name}`);
