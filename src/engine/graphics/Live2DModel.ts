import { unzipSync } from "fflate";
import { ResourceManager } from "../../services";
import { EventEmitter } from "../platform/EventEmitter";
import { modelPath } from "../platform/filePaths";
import { readFile } from "../platform/readFile";
import { gl } from "./gpu";
import { type KitModel, type KitMotion, type KitUpdater, type Live2DKit, live2DKit } from "./live2dKit";
import { Texture2D } from "./Texture2D";

/** "settings.json" of a model's container; the files are members of it. */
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
  /** Values by the place or the id of the parameter. */
  params?: Record<string, number> | number[];
}

/**
 * A drawn character that can move, read from its ZIP container. "modelDataLoaded" tells that it can be posed, before
 * its pictures have been decoded. A container that cannot be read, and one for which there is no library, count as
 * loaded and stay empty.
 */
export class Live2DModel extends EventEmitter {
  live2DModel: KitModel | null = null;
  /** The parameters as they were right after loading, by place; those that the game has set since also by id. */
  params: Record<string, number> = {};
  disposed = false;
  loaded = false;
  error = false;
  initialized = false;
  images: HTMLImageElement[] = [];
  textures: Texture2D[] = [];
  /** By the name of their file. */
  motions: Record<string, KitMotion> = {};
  motionsByGroup: Record<string, KitMotion[]> = {};
  expressions: Record<string, KitMotion> = {};
  pose: KitUpdater | null = null;
  physics: KitUpdater | null = null;

  /** A resource path; empty for a model that was built from bytes. */
  filePath = "";

  /** Reads a resource path, where the variant for the language goes first, or the bytes of a container. */
  constructor(source: string | Uint8Array | ArrayBuffer = "", languageCode?: string | null) {
    super();
    if (typeof source === "string") this.loadFromFile(source, languageCode);
    else this.loadContainer(new Uint8Array(source));
  }

  private loadFromFile(path: string, languageCode?: string | null): void {
    this.filePath = path;
    readFile(modelPath(path, languageCode)).then(
      (bytes) => this.loadContainer(new Uint8Array(bytes)),
      (error) => this.failLoading(error),
    );
  }

  private loadContainer(container: Uint8Array): void {
    this.loadFromBuffer(container).catch((error) => this.failLoading(error));
  }

  private failLoading(error: Error): void {
    console.error(
      `[Live2DModel] "${this.filePath}" cannot be read (${error.message}); nothing is shown for it`,
    );
    this.loaded = this.error = true;
  }

  private async loadFromBuffer(container: Uint8Array): Promise<void> {
    if (live2DKit) {
      const files = unzipSync(container);
      const read = (name: string): Uint8Array => {
        const file = files[name];
        if (!file) throw new Error(`there is no "${name}" in it`);
        return file;
      };
      const settings = JSON.parse(new TextDecoder().decode(read("settings.json"))) as ModelSettings;
      this.live2DModel = live2DKit.loadModel(read("model.moc"));
      this.loadMotions(live2DKit, settings, read);
      this.applyInitialValues(settings, this.live2DModel);
      this.emit("modelDataLoaded");
      this.images = await Promise.all((settings.textures ?? []).map((name) => decodePicture(read(name))));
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
    for (const { id, val } of settings.init_param ?? []) model.setParameter(id, val);
    for (const { id, val } of settings.init_parts_visible ?? []) model.setPartOpacity(id, val);
    for (let place = 0; place < model.parameterCount; place++) this.params[place] = model.getParameter(place);
  }

  /** Changes a parameter until the model is reset. */
  setParameter(id: string, value: number): void {
    const { live2DModel, params } = this;
    if (!live2DModel) return;
    params[id] ??= live2DModel.getParameter(id);
    live2DModel.setParameter(id, value);
  }

  /** Hands the pictures to the GPU. Called once, when the model has loaded and before it is drawn. */
  initialize(): void {
    if (!live2DKit || !this.loaded) return;
    this.textures = this.images.map((image) => {
      const texture = new Texture2D();
      texture.isUpsideDown = true;
      texture.createFromImage(image);
      return texture;
    });
    this.initialized = true;
  }

  /** Hands the pictures to the library, with smaller copies of them. The GPU may have lost these since. */
  bindTextures(): void {
    for (const [place, texture] of this.textures.entries()) {
      texture.bind();
      texture.makeMipmaps();
      if (texture.hasMipmaps)
        gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MIN_FILTER, gl.LINEAR_MIPMAP_NEAREST);
      this.live2DModel?.setTexture(place, texture.id!);
    }
  }

  /** Every parameter goes back to its value right after loading. */
  reset(): void {
    for (const [id, value] of Object.entries(this.params))
      this.live2DModel?.setParameter(indexOrId(id), value);
  }

  dispose(): void {
    this.disposed = true;
    for (const texture of this.textures) texture.dispose();
    this.textures = [];
  }

  static toDataBundle({ filePath, live2DModel, params }: Live2DModel): ModelBundle {
    const values = Object.keys(params).map((id) => [id, live2DModel?.getParameter(indexOrId(id)) ?? 0]);
    return { filePath, params: Object.fromEntries(values) };
  }

  /** The shared model of the path, posed as it was saved as soon as it can be posed. */
  static fromDataBundle({ filePath, params = {} }: ModelBundle): Live2DModel | null {
    if (!filePath) return null;
    const model = ResourceManager.getLive2DModel(filePath);
    const restoreParameters = (): void => {
      for (const [id, value] of Object.entries(params)) {
        const place = indexOrId(id);
        if (typeof place === "string") model.setParameter(place, value);
        else if (id in model.params) model.live2DModel?.setParameter(place, value);
      }
    };
    if (model.live2DModel) restoreParameters();
    else model.once("modelDataLoaded", null, restoreParameters);
    return model;
  }
}

/** Records have texts for keys, also where a parameter goes by its place. */
function indexOrId(key: string): string | number {
  return /^\d+$/.test(key) ? Number(key) : key;
}

async function decodePicture(bytes: Uint8Array): Promise<HTMLImageElement> {
  const image = new Image();
  image.src = URL.createObjectURL(new Blob([bytes as Uint8Array<ArrayBuffer>], { type: "image/png" }));
  await image.decode();
  URL.revokeObjectURL(image.src);
  return image;
}
