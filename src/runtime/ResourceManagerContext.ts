/** Anything that loads in the background. A file that did not come ends up loaded as well, with an error. */
export interface Resource {
  loaded: boolean;
  error: boolean;
  disposed?: boolean;
  dispose(): void;
}

/**
 * An owner of resources, such as a scene: what it has asked for lives as long as one of its owners does. A saved game
 * keeps the paths.
 */
export class ResourceManagerContext {
  /** By path. Without an object: a saved game has named the path, and nobody has asked for it since. */
  owned: Map<string, Resource | null> = new Map();
  /** What has no path, such as a bitmap that a page has drawn, and goes with its owner. */
  nameless: Resource[] = [];

  /** All of them as a page reads them; what has no path has no name. */
  get resources(): { name: string; data: Resource | null }[] {
    const named = [...this.owned].map(([name, data]) => ({ name, data }));
    return [...named, ...this.nameless.map((data) => ({ name: "", data }))];
  }

  add(path: string, resource: Resource | null): void {
    if (path) this.owned.set(path, resource);
    else if (resource) this.nameless.push(resource);
  }

  remove(path: string): void {
    if (path) this.owned.delete(path);
    else this.nameless.shift();
  }

  owns(path: string, resource: Resource): boolean {
    return this.owned.get(path) === resource;
  }

  toDataBundle(): string[] {
    return [...this.owned.keys()];
  }

  /** Adds the saved paths to what this scene has asked for since; a path that is not cached stands for nothing. */
  fromDataBundle(paths: string[], cache: Record<string, Resource | undefined>): void {
    for (const path of paths) if (path) this.add(path, cache[path] ?? this.owned.get(path) ?? null);
  }
}
