/*
 * Develops a film of a single pixel under strong, reddish light with the night grade of a real
 * place, and checks the resulting 8-bit colour.
 */
import { expect, it } from "vitest";
import { home } from "../home";
import { stageOf } from "../paintPlace";
import { Channel, Film } from "../trace/Film";
import { linear } from "../trace/srgb";
import { develop } from "./postprocess";

it("close under a lamp faces do not turn yellow, and rice is no white hole", () => {
  const { grade } = stageOf(home.build, {
    camera: { eye: [0, 1.5, 0], turn: 0, focal: 900, horizon: 300 },
    time: "night",
  });
  const underLamp = (color: string): Uint8Array => {
    const film = new Film(1, 1);
    film.data.set([...linear(color), 6, 4, 2], Channel.color);
    film.data.set([0, 1, 0], Channel.normal);
    return develop(film, grade);
  };
  const [red, green] = underLamp("#E9B68C");
  // Skin that turns yellow would have nearly equal red and green.
  expect(red! - green!).toBeGreaterThan(40);
  // The weakest channel must stay clearly below 255.
  expect(Math.min(...underLamp("#FFFFFF"))).toBeLessThan(230);
});
