import type { CDPSession } from "playwright-core";

/** Part of a heap snapshot. `nodes` contains the values of one node after the other, in the order of `node_fields`. */
interface HeapSnapshot {
  snapshot: { meta: { node_fields: string[]; node_types: [string[], ...unknown[]] } };
  nodes: number[];
}

/**
 * Types of nodes that do not count: compiled code and internal data of the browser, whose size says nothing about the
 * game.
 */
const IGNORED_NODE_TYPES = ["code", "native"];

/** Returns the size of all objects that the page's scripts keep in memory, in megabytes. */
export async function measureHeap(session: CDPSession): Promise<number> {
  const { nodes, snapshot } = await takeSnapshot(session);
  const { node_fields: fields, node_types: types } = snapshot.meta;
  const [type, size] = [fields.indexOf("type"), fields.indexOf("self_size")];
  let bytes = 0;
  for (let node = 0; node < nodes.length; node += fields.length) {
    if (!IGNORED_NODE_TYPES.includes(types[0][nodes[node + type]])) bytes += nodes[node + size];
  }
  return bytes / 1e6;
}

/** Takes a heap snapshot, which the browser sends in parts. The browser collects garbage first. */
async function takeSnapshot(session: CDPSession): Promise<HeapSnapshot> {
  const pieces: string[] = [];
  const keep = ({ chunk }: { chunk: string }): unknown => pieces.push(chunk);
  session.on("HeapProfiler.addHeapSnapshotChunk", keep);
  await session.send("HeapProfiler.takeHeapSnapshot");
  session.off("HeapProfiler.addHeapSnapshotChunk", keep);
  return JSON.parse(pieces.join(""));
}
