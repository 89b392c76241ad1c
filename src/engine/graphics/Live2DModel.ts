import { unzipSync } from "fflate";
import { ResourceManager } from "../../services";
import { EventEmitter } from "../platform/EventEmitter";
import { modelPath } from "../platform/filePaths";
import { readFile } from "../platform/readFile";
import { gl } from "./gpu";
import { type KitModel, type KitMotion, type KitUpdater, type Live2DKit, live2DKit } from "./live2dKit";
import { Texture2D } from "./Texture2D";

/** Content of "settings.json" in a model's ZIP file. The file names refer to the same ZIP file. */
interface ModelSettings {
  textures?: string[];
  motions?: Record<string, { file: string }[]>;
  expressions?: { name: string; file: string }[];
  pose?: string;
  physics?: string;
  init_param?: { id: string; val: number }[];
  init_parts_visible?: { id: string; val: number }[];
}

interface ModelBundle {
  filePath?: string;
  /** Parameter values, keyed by parameter index or id. */
  params?: Record<string, number> | number[];
}

/** A decoded picture of a model, with its texture. The texture is empty until `initialize` uploads the picture. */
interface ModelPicture extends HTMLImageElement {
  loaded: boolean;
  texture: Texture2D;
  /** WebGL object of `texture`. A lost GPU context replaces this object. */
  textureId: WebGLTexture | null;
}

/**
 * An animated Live2D character, loaded from a ZIP file. Emits "modelDataLoaded" when its parameters can be set; its
 * pictures may still be decoding. Without a readable file or a Live2D library the model counts as loaded and stays
 * empty.
 */
export class Live2DModel extends EventEmitter {
  live2DModel: KitModel | null = null;
  /**
   * Parameter values that `reset` restores: all initial values, keyed by index, and the values before the game's first
   * changes, keyed by id.
   */
  params: Record<string, number> = {};
  disposed = false;
  loaded = false;
  error = false;
  initialized = false;
  textures: ModelPicture[] = [];
  /** Motions, keyed by file name. */
  motions: Record<string, KitMotion> = {};
  motionsByGroup: Record<string, KitMotion[]> = {};
  expressions: Record<string, KitMotion> = {};
  pose: KitUpdater | null = null;
  physics: KitUpdater | null = null;

  /** Resource path; empty for a model that was created from bytes. */
  filePath = "";

  /**
   * Loads the model of a resource path, preferably its version for `languageCode`, or reads a model from the bytes of a
   * ZIP file. `contextIndex` is the Live2D library's number for the WebGL context.
   */
  constructor(
    source: string | Uint8Array | ArrayBuffer = "",
    languageCode?: string | null,
    contextIndex = 0,
  ) {
    super();
    if (typeof source === "string") this.loadFromFile(source, languageCode, contextIndex);
    else this.loadFromBuffer(source, contextIndex);
  }

  loadFromFile(path: string, languageCode?: string | null, contextIndex = 0): void {
    this.filePath = path;
    readFile(modelPath(path, languageCode)).then(
      (bytes) => this.loadFromBuffer(bytes, contextIndex),
      (error) => this.failLoading(error),
    );
  }

  loadFromBuffer(container: Uint8Array | ArrayBuffer, contextIndex = 0): void {
    this.loadContainer(new Uint8Array(container), contextIndex).catch((error) => this.failLoading(error));
  }

  private failLoading(error: Error): void {
    console.error(
      `[Live2DModel] "${this.filePath}" cannot be read (${error.message}); nothing is shown for it`,
    );
    this.loaded = this.error = true;
  }

  private async loadContainer(container: Uint8Array, contextIndex: number): Promise<void> {
    if (live2DKit) {
      const files = unzipSync(container);
      const read = (name: string): Uint8Array => {
        const file = files[name];
        if (!file) throw new Error(`"${name}" is missing in the ZIP file`);
        return file;
      };
      const settings = JSON.parse(new TextDecoder().decode(read("settings.json"))) as ModelSettings;
      this.live2DModel = live2DKit.loadModel(read("model.moc"), contextIndex);
      this.loadMotions(live2DKit, settings, read);
      this.applyInitialValues(settings, this.live2DModel);
      this.emit("modelDataLoaded");
      this.textures = await Promise.all((settings.textures ?? []).map((name) => decodePicture(read(name))));
    }
    this.loaded = true;
  }

  private loadMotions(kit: Live2DKit, settings: ModelSettings, read: (name: string) => Uint8Array): void {
    for (const [group, entries] of Object.entries(settings.motions ?? {})) {
      this.motionsByGroup[group] = entries.map(({ file }) => {
        const motion = kit.loadMotion(read(file));
        this.motions[file] = motion;
        return motion;
      });
    }
    for (const { name, file } of settings.expressions ?? []) {
      this.expressions[name] = kit.loadExpression(read(file));
    }
    if (settings.pose) this.pose = kit.loadPose(read(settings.pose));
    if (settings.physics) this.physics = kit.loadPhysics(read(settings.physics));
  }

  private applyInitialValues(settings: ModelSettings, model: KitModel): void {
    for (const { id, val } of settings.init_param ?? []) model.setParamFloat(id, val);
    for (const { id, val } of settings.init_parts_visible ?? []) model.setPartsOpacity(id, val);
    const count = model.parameterCount ?? 0;
    for (let index = 0; index < count; index++) this.params[index] = model.getParamFloat(index);
  }

  /** Changes a parameter until `reset` restores it. */
  setParameter(id: string, value: number): void {
    const { live2DModel, params } = this;
    if (!live2DModel) return;
    params[id] ??= live2DModel.getParamFloat(id);
    live2DModel.setParamFloat(id, value);
  }

  /** Uploads the pictures to the GPU. Call it once, after the model has loaded and before it is drawn. */
  initialize(): void {
    if (!live2DKit || !this.loaded) return;
    for (const picture of this.textures) picture.texture.createFromImage(picture);
    this.bindTextures();
    this.initialized = true;
  }

  /**
   * Passes the textures with their mipmaps to the Live2D library. Call it before every drawing, since textures change
   * after a lost GPU context.
   */
  bindTextures(): void {
    for (const [index, picture] of this.textures.entries()) {
      const { texture } = picture;
      texture.bind();
      texture.makeMipmaps();
      if (texture.hasMipmaps)
        gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MIN_FILTER, gl.LINEAR_MIPMAP_NEAREST);
      picture.textureId = texture.id;
      this.live2DModel?.setTexture(index, texture.id!);
    }
  }

  /** Undoes the game's changes to the parameters. */
  reset(): void {
    for (const [id, value] of Object.entries(this.params))
      this.live2DModel?.setParamFloat(indexOrId(id), value);
  }

  dispose(): void {
    this.disposed = true;
    for (const { texture } of this.textures) texture.dispose();
    this.textures = [];
  }

  static toDataBundle({ filePath, live2DModel, params }: Live2DModel): ModelBundle {
    const values = Object.keys(params).map((id) => [id, live2DModel?.getParamFloat(indexOrId(id)) ?? 0]);
    return { filePath, params: Object.fromEntries(values) };
  }

  /**
   * Returns the resource manager's model for the saved path. The saved parameter values are set as soon as the model's
   * parameters have loaded.
   */
  static fromDataBundle({ filePath, params = {} }: ModelBundle): Live2DModel | null {
    if (!filePath) return null;
    const model = ResourceManager.getLive2DModel(filePath);
    const restoreParameters = (): void => {
      for (const [id, value] of Object.entries(params)) {
        const parameter = indexOrId(id);
        if (typeof parameter === "string") model.setParameter(parameter, value);
        else if (id in model.params) model.live2DModel?.setParamFloat(parameter, value);
      }
    };
    if (model.live2DModel) restoreParameters();
    else model.once("modelDataLoaded", null, restoreParameters);
    return model;
  }
}

/** Returns the parameter index if `key` consists of digits, otherwise the parameter id. */
function indexOrId(key: string): string | number {
  return /^\d+$/.test(key) ? Number(key) : key;
}

async function decodePicture(bytes: Uint8Array): Promise<ModelPicture> {
  const image = new Image();
  image.src = URL.createObjectURL(new Blob([bytes as Uint8Array<ArrayBuffer>], { type: "image/png" }));
  await image.decode();
  URL.revokeObjectURL(image.src);
  const texture = new Texture2D();
  texture.isUpsideDown = true;
  return Object.assign(image, { loaded: true, texture, textureId: null });
}
