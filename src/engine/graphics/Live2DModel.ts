import { unzipSync } from "fflate";
import { ResourceManager } from "../../services";
import { dataCache } from "../platform/Data";
import { EventEmitter } from "../platform/EventEmitter";
import { readFile } from "../platform/readFile";
import { type KitModel, type KitMotion, type KitUpdater, live2DKit } from "./live2dKit";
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
  /** Values by the place of the parameter. */
  params?: number[];
}

/**
 * A drawn character that can move, read from its ZIP container. "modelDataLoaded" tells that it can be posed, before
 * its pictures have been decoded. A container that cannot be read, and one for which there is no library, count as
 * loaded and stay empty.
 */
export class Live2DModel extends EventEmitter {
  live2DModel: KitModel | null = null;
  /** The parameters as they were right after loading. */
  params: number[] = [];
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
  constructor(source: string | Uint8Array = "", languageCode?: string | null) {
    super();
    if (typeof source === "string") this.loadFromFile(source, languageCode);
    else this.read(source);
  }

  private loadFromFile(path: string, languageCode?: string | null): void {
    this.filePath = path;
    readFile(containerPath(path, languageCode)).then(
      (bytes) => this.read(new Uint8Array(bytes)),
      (error) => this.fail(error),
    );
  }

  private read(container: Uint8Array): void {
    this.loadFromBuffer(container).catch((error) => this.fail(error));
  }

  private fail(error: Error): void {
    console.error(
      `[Live2DModel] "${this.filePath}" cannot be read (${error.message}); nothing is shown for it`,
    );
    this.loaded = this.error = true;
  }

  private async loadFromBuffer(container: Uint8Array): Promise<void> {
    if (live2DKit) {
      const members = unzipSync(container);
      const settings = JSON.parse(new TextDecoder().decode(members["settings.json"])) as ModelSettings;
      this.live2DModel = live2DKit.loadModel(members["model.moc"]);
      this.loadMovements(settings, members);
      this.applySettings(settings, this.live2DModel);
      this.emit("modelDataLoaded");
      this.images = await Promise.all((settings.textures ?? []).map((name) => decodePicture(members[name])));
    }
    this.loaded = true;
  }

  private loadMovements(settings: ModelSettings, members: Record<string, Uint8Array>): void {
    const kit = live2DKit!;
    for (const [group, entries] of Object.entries(settings.motions ?? {})) {
      this.motionsByGroup[group] = entries.map(({ file }) => {
        this.motions[file] = kit.loadMotion(members[file]);
        return this.motions[file];
      });
    }
    for (const { name, file } of settings.expressions ?? []) {
      this.expressions[name] = kit.loadExpression(members[file]);
    }
    if (settings.pose) this.pose = kit.loadPose(members[settings.pose]);
    if (settings.physics) this.physics = kit.loadPhysics(members[settings.physics]);
  }

  private applySettings(settings: ModelSettings, model: KitModel): void {
    for (const { id, val } of settings.init_param ?? []) model.setParameter(id, val);
    for (const { id, val } of settings.init_parts_visible ?? []) model.setPartOpacity(id, val);
    this.params = parametersOf(model);
  }

  /** Hands the pictures to the GPU. Called once, when the model has loaded and before it is drawn. */
  initialize(): void {
    if (!live2DKit || !this.loaded) return;
    this.textures = this.images.map((image) => new Texture2D(image));
    this.initialized = true;
  }

  /** Every parameter goes back to its value right after loading. */
  reset(): void {
    for (const [place, value] of this.params.entries()) this.live2DModel?.setParameter(place, value);
  }

  dispose(): void {
    this.disposed = true;
    for (const texture of this.textures) texture.dispose();
    this.textures = [];
  }

  static toDataBundle({ filePath, live2DModel }: Live2DModel): ModelBundle {
    return { filePath, params: live2DModel ? parametersOf(live2DModel) : [] };
  }

  /** The shared model of the path, posed as it was saved as soon as it can be posed. */
  static fromDataBundle({ filePath, params = [] }: ModelBundle): Live2DModel | null {
    if (!filePath) return null;
    const model = ResourceManager.getLive2DModel(filePath);
    const pose = (): void => {
      const { live2DModel } = model;
      if (!live2DModel) return;
      const count = Math.min(params.length, live2DModel.parameterCount);
      for (let place = 0; place < count; place++) live2DModel.setParameter(place, params[place]);
    };
    if (model.live2DModel) pose();
    else model.once("modelDataLoaded", null, pose);
    return model;
  }
}

function containerPath(path: string, languageCode?: string | null): string {
  const table = (dataCache.RESOURCES?.items.resources ?? {}) as Record<string, string | undefined>;
  const variant = `${path}_${languageCode}`;
  const key = languageCode && table[variant] ? variant : path;
  return `resources/${key}${table[key] ?? ".live2d"}`;
}

function parametersOf(model: KitModel): number[] {
  return Array.from({ length: model.parameterCount }, (_, place) => model.getParameter(place));
}

async function decodePicture(bytes: Uint8Array): Promise<HTMLImageElement> {
  const image = new Image();
  image.src = URL.createObjectURL(new Blob([bytes as Uint8Array<ArrayBuffer>], { type: "image/png" }));
  await image.decode();
  URL.revokeObjectURL(image.src);
  return image;
}
