/*
 * Builds books from boxes, lying in a pile or standing in a row. Sizes and colours vary by
 * arithmetic on the index, not by chance, so equal arguments give equal books.
 */
import type { Model } from "../model/Model";

/** Adds a pile of slightly turned books. */
export function addBookPile(pile: Model, covers: readonly string[]): void {
  let y = 0;
  covers.forEach((cover, i) => {
    // Since (i * 7) % 3 runs 0, 1, 2, the heights repeat as 0.022, 0.034 and 0.046.
    const height = 0.022 + 0.012 * ((i * 7) % 3);
    const pose = { turn: Math.sin(i * 2.3) * 0.22 };
    pile.box([-0.13, y, -0.095], [0.26, height, 0.19], "#F6EEDC", pose);
    pile.box([-0.135, y + height - 0.006, -0.1], [0.27, 0.007, 0.2], cover, pose);
    pile.box([-0.135, y, -0.1], [0.27, 0.006, 0.2], cover, pose);
    y += height + 0.002;
  });
}

/** Adds a row of books of different heights and colours, along x. */
export function addBookRow(row: Model, length: number, height: number, seed = 1): void {
  const covers = ["#C9544A", "#3F7FB0", "#E8B450", "#5E9A78", "#8A6AA8", "#F0E2CC", "#D98A5A", "#3E5F86"];
  let x = 0;
  // A length of 0.05 or less adds no book.
  for (let i = seed * 5; x < length - 0.05; i++) {
    const width = 0.032 + 0.011 * ((i * 7) % 4);
    const tall = height * (0.72 + 0.07 * ((i * 5) % 5));
    row.box([x, 0, 0], [width - 0.002, tall, 0.15 + 0.008 * (i % 3)], covers[(i * 5 + seed) % covers.length]);
    x += width;
  }
}
