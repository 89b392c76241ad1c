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

/** What a button asks for. "finish" ends the map. */
export interface ImageMapEvents {
  jumpTo: { label?: string; labelIndex?: number };
  callCommonEvent: { commonEventId?: string; finish?: boolean };
  action: { actions?: unknown[] };
  finish: object;
}

interface ImageMapHost extends DisplayObject {
  /** Names for ground, hovered, unselected, selected, selected and hovered. */
  images: (string | null | undefined)[];
  hotspots: ImageMapEntry[];
  events?: Component_EventEmitter<ImageMapEvents>;
}

/**
 * One picture with buttons: in the place of each button stands the same part of another picture, which shows whether
 * it is hovered or selected. A tap on a button raises its action on the object's `events`.
 */
export class Component_ImageMap extends Component_Visual<ImageMapHost> {
  static override objectCodecBlackList = ["ground", "isWhole"];

  /** The picture around the buttons, in pieces; none where buttons cover all of it. */
  ground: Object_Picture[] = [];
  /** The buttons, in the order of the entries. */
  hotspots: Object_ImageMapHotspot[] = [];
  /** Whose local variables the buttons read and write. */
  variableContext: InterpreterContext | null = null;
  /** The interpreter that showed the map. While an event that it called runs, buttons that jump are passed over. */
  interpreter: { subInterpreter: unknown } | null = null;
  /** While false, the map is drawn but ignores taps. */
  active = true;
  /** Whether the picture was there when the pieces were cut. */
  private isWhole = false;

  override get isProvisional(): boolean {
    return !this.isWhole;
  }

  /** Of the buttons, only their states were saved. */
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
    // The picture may also have come between saving a game and loading it.
    if (this.isWhole) this.notifySized();
    this.updateGround();
    for (const hotspot of this.hotspots) this.updateHotspot(hotspot);
    // The pointer lights the buttons.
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

  /** Falls back on the plainer pictures where the map has none for a state, or not yet. */
  updateHotspotImage(hotspot: Object_ImageMapHotspot, hovered: boolean): void {
    const [ground, hover, unselected, selected, selectedHover] = this.object.images;
    const base = (hotspot.enabled && unselected) || ground || null;
    const lit = hovered && hotspot.enabled && ((hotspot.selected && selectedHover) || hover || base);
    hotspot.image = lit && hasArrived(getOptionalPicture(lit)) ? lit : (hotspot.selected && selected) || base;
  }

  /** Whether the hotspot reacts to a tap now. */
  checkHotspotAction({ data, enabled }: Object_ImageMapHotspot): boolean {
    const isBusy = data.action === ImageMapAction.JUMP && this.interpreter?.subInterpreter;
    return enabled && !isBusy;
  }

  executeHotspotAction(hotspot: Object_ImageMapHotspot): void {
    const { data, selected } = hotspot;
    const { variableStore } = GameManager;
    const { variableContext: context } = this;
    if (data.bindToSwitch && data.switch) variableStore.setBooleanValueTo(data.switch, selected, context);
    if (data.bindValueTo && data.bindValueVariable) {
      variableStore.setNumberValueTo(data.bindValueVariable, data.bindValue ?? 0, context);
    }
    // An action that takes a picture of the screen, for a saved game, finds no button lit.
    this.updateHotspotImage(hotspot, false);
    hotspot.update();
    // A page that listens means the local variables of the map.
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

  /** Buttons may lie upon each other: all that the tap has met act, in their order, or the one that it just missed. */
  private runTappedActions(wanted: Object_ImageMapHotspot, tap: Press): void {
    const isHit = (hotspot: Object_ImageMapHotspot): boolean =>
      distanceToPointer(hotspot, hotspot.dstRect, tap) === 0;
    const meant = this.hotspots.filter((hotspot) => hotspot === wanted || (isHit(wanted) && isHit(hotspot)));
    for (const hotspot of meant.filter((hotspot) => this.checkHotspotAction(hotspot))) {
      if (!this.active) return;
      if (hotspot.data.bindToSwitch) hotspot.selected = !hotspot.selected;
      this.executeHotspotAction(hotspot);
    }
  }

  private getBackgroundPicture(): Bitmap | null {
    return ResourceManager.getBitmap(`Graphics/Pictures/${this.object.images[0] ?? ""}`);
  }

  /**
   * Puts the pictures together. The buttons are there at once; when the ground image comes later, all is cut anew to
   * its size.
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
    // Pieces and buttons meet without a seam at any size of the screen, as they would not with a hole in one bitmap.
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

  /** One that is there stays, as a finger may be on it. After loading a game, the list holds only the saved states. */
  private findOrCreateButton(index: number, data: ImageMapEntryData): Object_ImageMapHotspot {
    const last = this.hotspots[index];
    if (last instanceof gs.Object_ImageMapHotspot) return last;
    const { enabled = true, selected = false } = last ?? {};
    return Object.assign(new gs.Object_ImageMapHotspot(), { enabled, selected, data });
  }

  /** Shows one part of its image in the same place. The drawing order counts from the map's. */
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

/** What a button looks like under a finger may come after the map. */
const getOptionalPicture = (name: string): Bitmap =>
  ResourceManager.getOptionalBitmap(`Graphics/Pictures/${name}`);
