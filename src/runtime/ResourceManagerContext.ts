import type { Bitmap } from "../engine/graphics/Bitmap";

/** Anything that loads in the background. A file that cannot be read ends up loaded as well, with an error. */
export interface Resource {
  loaded: boolean;
  disposed?: boolean;
  dispose(): void;
}

/**
 * What a scene has asked for, by resource path: it is released when the last scene that uses it is disposed. A saved
 * game keeps the paths.
 */
export class ResourceManagerContext {
  resources: Map<string, Resource | null> = new Map();
  /** Bitmaps without a path that go with the scene. */
  customBitmaps: Bitmap[] = [];

  add(path: string, resource: Resource | null): void {
    this.resources.set(path, resource);
  }

  /** Whoever takes a resource along into another scene removes it here first. */
  remove(path: string): void {
    this.resources.delete(path);
  }

  toDataBundle(): string[] {
    return [...this.resources.keys()];
  }

  /** Adds the saved paths to what this scene has asked for since; a path that is not cached stands for nothing. */
  fromDataBundle(paths: string[], cache: Record<string, Resource | undefined>): void {
    for (const path of paths) if (path) this.add(path, cache[path] ?? this.resources.get(path) ?? null);
  }
}
