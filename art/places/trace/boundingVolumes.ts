/**
 * A bounding volume hierarchy. Node k is a leaf if `count[k]` is above 0: its shapes start at index `next[k]` of
 * `order`. Otherwise it is split along `axis[k]`, and its children are the nodes k + 1 and `next[k]`.
 */
export interface Tree {
  order: Int32Array;
  bounds: Float64Array;
  next: Int32Array;
  count: Uint8Array;
  axis: Uint8Array;
}

type Bounds = readonly number[];
const LEAF_SIZE = 2;

/** Builds a tree from the bounds of shapes. With the tree, a ray has to be tested against only a few shapes. */
export function buildTree(shapes: Bounds[]): Tree {
  const order = Int32Array.from(shapes.keys());
  const nodes: { bounds: Bounds; next: number; count: number; axis: number }[] = [];
  const addNode = (start: number, end: number): void => {
    const node = {
      bounds: boundsAround(shapes, order, start, end),
      next: start,
      count: end - start,
      axis: 0,
    };
    nodes.push(node);
    if (end - start <= LEAF_SIZE) return;
    const split = bestSplit(shapes, order, start, end);
    sortAlong(shapes, order, start, end, split.axis);
    addNode(start, split.at);
    Object.assign(node, { next: nodes.length, count: 0, axis: split.axis });
    addNode(split.at, end);
  };
  addNode(0, shapes.length);
  return {
    order,
    bounds: Float64Array.from(nodes.flatMap((node) => [...node.bounds])),
    next: Int32Array.from(nodes, (node) => node.next),
    count: Uint8Array.from(nodes, (node) => node.count),
    axis: Uint8Array.from(nodes, (node) => node.axis),
  };
}

function boundsAround(shapes: Bounds[], order: Int32Array, start: number, end: number): Bounds {
  const all = [...shapes[order[start]]];
  for (let i = start + 1; i < end; i++) extendBounds(all, shapes[order[i]]);
  return all;
}

function extendBounds(all: number[], one: Bounds): void {
  for (let axis = 0; axis < 3; axis++) {
    if (one[axis] < all[axis]) all[axis] = one[axis];
    if (one[axis + 3] > all[axis + 3]) all[axis + 3] = one[axis + 3];
  }
}

function sortAlong(shapes: Bounds[], order: Int32Array, start: number, end: number, axis: number): void {
  const middle = (index: number) => shapes[index][axis] + shapes[index][axis + 3];
  order.subarray(start, end).sort((a, b) => middle(a) - middle(b));
}

/**
 * Returns the split of a node with the lowest sum of surface area times number of shapes (surface area heuristic).
 * Reorders the node's part of `order`.
 */
function bestSplit(shapes: Bounds[], order: Int32Array, start: number, end: number) {
  let best = { cost: Infinity, axis: 0, at: (start + end) >> 1 };
  for (let axis = 0; axis < 3; axis++) {
    sortAlong(shapes, order, start, end, axis);
    const fromEnd = new Float64Array(end - start + 1);
    const all = [...shapes[order[end - 1]]];
    for (let i = end - 1; i > start; i--) {
      extendBounds(all, shapes[order[i]]);
      fromEnd[i - start] = surfaceArea(all);
    }
    const before = [...shapes[order[start]]];
    for (let at = start + 1; at < end; at++) {
      const cost = surfaceArea(before) * (at - start) + fromEnd[at - start] * (end - at);
      if (cost < best.cost) best = { cost, axis, at };
      extendBounds(before, shapes[order[at]]);
    }
  }
  return best;
}

function surfaceArea([x1, y1, z1, x2, y2, z2]: Bounds): number {
  return (x2 - x1) * (y2 - y1) + (y2 - y1) * (z2 - z1) + (z2 - z1) * (x2 - x1);
}
