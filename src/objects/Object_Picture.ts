import { Component_Animator } from "../animation/Component_Animator";
import { DEFAULT_DOMAIN } from "../components/Component_DomainContainer";
import { Component_Quad } from "../components/Component_Quad";
import { Component_Sprite } from "../components/Component_Sprite";
import { Component_TilingSprite } from "../components/Component_TilingSprite";
import type { Component_Visual } from "../components/Component_Visual";
import type { Bitmap } from "../engine/graphics/Bitmap";
import { ImageHandling } from "../engine/platform/enumerations";
import { Component_Frame } from "../ui/behaviours/Component_Frame";
import { Component_ThreePartImage } from "../ui/behaviours/Component_ThreePartImage";
import { Object_Visual, type ObjectData } from "./Object_Visual";

/** Values for the constructor's `type`. Any other number creates a sprite. */
const PictureType = { SPRITE: 0, TILING: 1, FRAME: 2, THREE_PART: 3, QUAD: 4 } as const;

/** Picture on the stage, which shows an image file or a bitmap of its own. */
export class Object_Picture extends Object_Visual {
  static override bundledFields = [...Object_Visual.bundledFields, "origin", "image"];

  domain = DEFAULT_DOMAIN;
  /** Name of the image. An empty name shows nothing; null shows `bitmap`. */
  image: string | null = "";
  /** Folder of the image. Defaults to "Graphics/Pictures". */
  imageFolder?: string;
  bitmap: Bitmap | null = null;
  /** Part of the image that is shown: a value of `ImageHandling`. */
  imageHandling: number = ImageHandling.IMAGE_SIZE;
  /** If true, `dstRect` does not change to the size of the image. */
  fixedSize = false;
  animator: Component_Animator = new Component_Animator();
  visual: Component_Visual;
  // Sizes in pixels of the edges and corners, for pictures of type FRAME.
  frameThickness = 16;
  frameCornerSize = 16;
  // Lengths in pixels of the parts, for pictures of type THREE_PART.
  firstPartSize = 7;
  middlePartSize = 1;
  lastPartSize = 7;

  constructor(_parent?: unknown, data?: ObjectData | null, type: number = PictureType.SPRITE) {
    super(data);
    this.visual = createVisual(type);
    this.addComponent(this.visual);
    this.addComponent(this.animator);
    this.componentsFromDataBundle(data);
  }

  /** Also disposes the picture's own bitmap. Bitmaps from files stay, because other pictures may use them. */
  override dispose(): void {
    const { image, bitmap } = this;
    super.dispose();
    if (image === null && !bitmap?.filePath) bitmap?.dispose();
  }
}

function createVisual(type: number): Component_Visual {
  switch (type) {
    case PictureType.TILING:
      return new Component_TilingSprite();
    case PictureType.FRAME:
      return new Component_Frame();
    case PictureType.THREE_PART:
      return new Component_ThreePartImage();
    case PictureType.QUAD:
      return new Component_Quad();
    default:
      return new Component_Sprite();
  }
}
