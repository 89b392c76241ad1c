/** Object that loads in the background. After a failure, `loaded` and `error` are both true. */
export interface Resource {
  loaded: boolean;
  error: boolean;
  disposed?: boolean;
  dispose(): void;
}

/**
 * Owner of resources, such as a scene. A resource is released when it has no owner left. Saved games contain the paths
 * of a scene's resources.
 */
export class ResourceManagerContext {
  /** Resources by path. A value is null if the path comes from a saved game and has not been requested yet. */
  owned: Map<string, Resource | null> = new Map();
  /** Resources without a path, such as a bitmap drawn by a host page. They are released with this owner. */
  nameless: Resource[] = [];

  /** All resources, for host pages. Resources without a path have an empty name. */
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

  /**
   * Adds the resource paths of a saved game, with the resources from `cache`. A missing resource is null until it is
   * requested.
   */
  fromDataBundle(paths: string[], cache: Record<string, Resource | undefined>): void {
    for (const path of paths) this.owned.set(path, cache[path] ?? this.owned.get(path) ?? null);
  }
}
