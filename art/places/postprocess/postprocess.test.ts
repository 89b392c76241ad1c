/*
 * Runs the whole postprocessing on a film of one pixel, lit far more in red than in blue, with the
 * grade of a night scene.
 */
import { expect, it } from "vitest";
import { home } from "../home";
import { buildStage } from "../paintPlace";
import { Channel, Film } from "../trace/Film";
import { hexToLinear } from "../trace/srgb";
import { postprocess } from "./postprocess";

it("bright light under a lamp does not turn skin yellow or rice plain white", () => {
  const { grade } = buildStage(home.build, {
    camera: { eye: [0, 1.5, 0], turn: 0, focal: 900, horizon: 300 },
    time: "night",
  });
  const underLamp = (color: string): Uint8Array => {
    const film = new Film(1, 1);
    film.data.set([...hexToLinear(color), 6, 4, 2], Channel.color);
    film.data.set([0, 1, 0], Channel.normal);
    return postprocess(film, grade);
  };
  const [red, green] = underLamp("#E9B68C");
  // The gap is measured in 8-bit steps; yellow skin would have almost as much green as red.
  expect(red! - green!).toBeGreaterThan(40);
  // Even the weakest channel of white would approach 255 if the light were clipped.
  expect(Math.min(...underLamp("#FFFFFF"))).toBeLessThan(230);
});
