import type { CDPSession } from "playwright-core";

/** The parts of a heap snapshot that are read here. Each node is a run of numbers in one long list. */
interface HeapSnapshot {
  snapshot: { meta: { node_fields: string[]; node_types: [string[], ...unknown[]] } };
  nodes: number[];
}

/** The browser compiles what runs often, and keeps records of its own: that says nothing about the game. */
const IGNORED_NODE_TYPES = ["code", "native"];

/** Megabytes of all that the page's script holds on to. */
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

/** The browser collects garbage first, and sends the snapshot in pieces. */
async function takeSnapshot(session: CDPSession): Promise<HeapSnapshot> {
  const pieces: string[] = [];
  const keep = ({ chunk }: { chunk: string }): unknown => pieces.push(chunk);
  session.on("HeapProfiler.addHeapSnapshotChunk", keep);
  await session.send("HeapProfiler.takeHeapSnapshot");
  session.off("HeapProfiler.addHeapSnapshotChunk", keep);
  return JSON.parse(pieces.join(""));
}
