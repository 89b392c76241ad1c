import { hosts } from "./hosts";

const MAX_SCENE_NAME_LENGTH = 16;

/** Tells a hosting service where in the game the player is. Without one nothing happens. */
export const GameNotifier = {
  postSceneChange(sceneName: string): void {
    hosts.hostingService?.changeScene(sceneName.slice(0, MAX_SCENE_NAME_LENGTH));
  },

  /** The same, and the service forgets the scenes before. */
  postResetSceneChange(sceneName: string): void {
    hosts.hostingService?.resetAndChangeScene(sceneName.slice(0, MAX_SCENE_NAME_LENGTH));
  },

  postContextChange(context: string): void {
    hosts.hostingService?.pushContextFactor(context);
  },

  postMinorChange(): void {
    hosts.hostingService?.pushMinorContext();
  },
};
