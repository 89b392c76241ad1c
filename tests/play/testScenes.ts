import { type StorySceneName, storyScenes } from "../../game/names/scenes";
import { flatten, type Steps } from "../../game/words/command";
import type { Game } from "./Game";

/** Puts scenes of a test in the place of the story's, from the next start of the page on. */
export async function replaceScenes(
  game: Game,
  scenes: Partial<Record<StorySceneName, Steps>>,
): Promise<void> {
  await game.context.route("**/data/pack.json", async (route) => {
    const response = await route.fetch();
    const documents = await response.json();
    for (const [name, steps] of Object.entries(scenes)) {
      documents[storyScenes[name as StorySceneName].uid].items.commands = flatten(steps);
    }
    await route.fulfill({ response, json: documents });
  });
}
