import { DEFAULT_DOMAIN } from "../components/Component_DomainContainer";
import { ContainerDisposeBehavior } from "../engine/platform/enumerations";
import type { Object_Base } from "../objects/Object_Base";
import type { Object_Container } from "../objects/Object_Container";
import { Object_DomainContainer } from "../objects/Object_DomainContainer";
import type { Object_ImageMap } from "../objects/Object_ImageMap";
import type { Object_Picture } from "../objects/Object_Picture";
import type { Object_Scene } from "../objects/Object_Scene";
import type { Object_Video } from "../objects/Object_Video";
import type { Object_Visual } from "../objects/Object_Visual";
import { picturePath } from "../runtime/picturePath";
import type { ResourceManagerContext } from "../runtime/ResourceManagerContext";
import type { Numbered, SceneData } from "../runtime/SceneData";
import { ResourceManager } from "../services";

/** Kinds of objects that a scene can pass to the next one. */
export type CarriedKind = "picture" | "text" | "video";

/**
 * Removes all objects of one kind from a scene and returns them for the next scene. Objects that are fading out are
 * disposed instead.
 */
export function handOverObjects<Kind extends CarriedKind>(
  scene: Object_Scene,
  kind: Kind,
): SceneData[`${Kind}s`] {
  const containers: Record<`${CarriedKind}Container`, Object_DomainContainer> = scene;
  const container = containers[`${kind}Container`];
  scene.removeObject(container);
  containers[`${kind}Container`] = new Object_DomainContainer(ContainerDisposeBehavior.NULL);
  const domains = container.subObjectsByDomain as Record<string, Numbered<Object_Visual>>;
  for (const objects of Object.values(domains)) {
    objects.forEach((object, number) => {
      if (object?.isLeaving) {
        object.dispose();
        objects[number] = null;
      } else if (object) {
        // Keep the object's resources after the end of this scene, even if they are still loading.
        addShownResources(ResourceManager.leftovers, object);
      }
    });
  }
  return domains as SceneData[`${Kind}s`];
}

/** Adds the objects of the previous scene or of a saved game to a new scene, under the same numbers. */
export function addCarriedOrSavedObjects(
  scene: Object_Scene,
  data: SceneData,
  context: ResourceManagerContext,
): void {
  addToList(scene.viewportContainer, data.viewports);
  addToList(scene.characterContainer, data.characters);
  scene.currentCharacter = data.currentCharacter ?? { name: "" };
  addToDomains(scene.backgroundContainer, { [DEFAULT_DOMAIN]: data.backgrounds ?? [] });
  addToDomains(scene.pictureContainer, data.pictures, (picture) => addShownResources(context, picture));
  addToDomains(scene.textContainer, data.texts);
  addToDomains(scene.videoContainer, data.videos, (video) => {
    addShownResources(context, video);
    video.visible = true;
    video.update();
  });
  addToDomains(scene.hotspotContainer, data.hotspots);
  addToDomains(scene.timerContainer, data.timers);
  if (data.domains) scene.behavior.domains = data.domains;
}

function addToList(container: Object_Container, objects: Numbered<Object_Base> = []): void {
  objects.forEach((object, index) => {
    container.setObject(object, index);
  });
}

/** Adds objects under their domains and numbers. The last domain becomes the container's current domain. */
function addToDomains<T extends Object_Base>(
  container: Object_DomainContainer,
  domains: Record<string, Numbered<T>> = {},
  prepare?: (object: T) => void,
): void {
  for (const [domain, objects] of Object.entries(domains)) {
    container.behavior.changeDomain(domain);
    objects.forEach((object, number) => {
      if (!object) return;
      container.put(domain, number, object);
      prepare?.(object);
    });
  }
}

/** Makes `context` an owner of all resources that an object shows, so that they stay loaded. */
function addShownResources(context: ResourceManagerContext, object: Object_Base): void {
  for (const path of shownResourcePaths(object)) {
    const resource = ResourceManager.resourcesByPath[path];
    if (resource) context.add(path, resource);
  }
}

/** Returns the paths of an object's pictures, movie and mask. */
function shownResourcePaths(object: Object_Base): string[] {
  const {
    image,
    images = [],
    imageFolder,
    video,
    mask,
  } = object as Partial<Object_Picture & Object_ImageMap & Object_Video>;
  const pictures = [image, ...images].flatMap((name) => (name ? picturePath(name, imageFolder) : []));
  return [...pictures, video && `Movies/${video}`, mask?.source?.filePath].filter(
    (path) => typeof path === "string",
  );
}
