import { Component_Animator } from "../animation/Component_Animator";
import { DEFAULT_DOMAIN } from "../components/Component_DomainContainer";
import { Component_Sprite } from "../components/Component_Sprite";
import { Object_Visual, type ObjectData } from "./Object_Visual";

/** Movie on the stage. It starts when `video` is set. */
export class Object_Video extends Object_Visual {
  static override objectCodecBlackList = [...Object_Visual.objectCodecBlackList, "firstVisual"];
  static override bundledFields = [...Object_Visual.bundledFields, "origin", "visible", "video", "loop"];

  domain = DEFAULT_DOMAIN;
  /** Name of a file in "Movies". An empty name shows nothing. */
  video = "";
  loop = false;
  animator: Component_Animator = new Component_Animator();
  visual: Component_Sprite = new Component_Sprite();
  /** Visual from the constructor. Loading a game replaces `visual`, so this one must then be disposed. */
  private readonly firstVisual = this.visual;

  constructor(data?: ObjectData | null) {
    super(data);
    this.addComponent(this.visual);
    this.addComponent(this.animator);
    this.componentsFromDataBundle(data);
    this.update();
  }

  override onDataBundleRestore(): void {
    super.onDataBundleRestore();
    this.firstVisual.dispose();
  }
}
