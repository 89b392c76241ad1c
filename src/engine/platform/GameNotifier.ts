import { hosts } from "./hosts";

const MAX_SCENE_NAME_LENGTH = 16;

/** Reports the player's position in the game to the hosting service, if there is one. */
export const GameNotifier = {
  postSceneChange(sceneName: string): void {
    hosts.hostingService?.changeScene(sceneName.slice(0, MAX_SCENE_NAME_LENGTH));
  },

  /** Like `postSceneChange`, but the service also forgets the earlier scenes. */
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
