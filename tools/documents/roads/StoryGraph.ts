import type { Command } from "../../../game/builders/command";
import type { GameDocument } from "../../../game/builders/document";
import { commandsOf } from "../findFaults";
import { findSuccessors } from "./findSuccessors";

/** Node of the story's graph: a reachable command, or the reachable end of a scene. */
export interface StoryNode {
  readonly scene: ReachedScene;
  /** Index in the scene's commands. The end of the scene has the index after the last command. */
  readonly index: number;
  /** Undefined at the end of the scene. */
  readonly command: Command | undefined;
  readonly next: StoryNode[];
}

export interface ReachedScene {
  readonly uid: string;
  readonly name: string;
  readonly commands: readonly Command[];
  /** Nodes by their index. Unreachable commands have no node. */
  readonly nodes: StoryNode[];
  /** Commands that call this scene. The calling scene continues when this scene ends. */
  readonly callers: StoryNode[];
  /** Commands that replace their scene with this one. The replaced scene does not continue afterwards. */
  readonly changedFrom: StoryNode[];
}

/**
 * Graph of all scene commands that the player can reach, with any button, menu row or choice. A scene has its nodes
 * only once, even if several scenes call it: its end leads to all callers. So the graph grows with the length of the
 * story, not with the number of routes.
 */
export class StoryGraph {
  readonly scenes = new Map<string, ReachedScene>();
  readonly nodes: StoryNode[] = [];
  private readonly documents: ReadonlyMap<string, GameDocument>;

  /** Creates the graph of all commands that are reachable from the scenes with the uids `starts`. */
  constructor(documents: readonly GameDocument[], starts: readonly string[]) {
    this.documents = new Map(documents.map((document) => [document.uid, document]));
    for (const uid of starts) this.findOrAddNode(this.findOrAddScene(uid), 0);
    // The loop also visits the nodes that it adds.
    for (const node of this.nodes) this.addSuccessors(node);
  }

  private addSuccessors(node: StoryNode): void {
    const { scene, index, command } = node;
    if (!command) {
      for (const caller of scene.callers) this.connect(node, caller.scene, caller.index + 1);
      return;
    }
    const { next, calledScenes, nextScene } = findSuccessors(scene.commands, index);
    const written = calledScenes?.filter((uid) => this.documents.has(uid)) ?? [];
    for (const uid of written) this.connectCall(node, this.findOrAddScene(uid));
    if (nextScene) {
      const following = this.findOrAddScene(nextScene);
      following.changedFrom.push(node);
      this.connect(node, following, 0);
    }
    // The end of a called scene leads to the command after the call. The call itself leads to that command only if a
    // called scene is not written yet.
    if (written.length === calledScenes?.length) return;
    for (const nextIndex of next) this.connect(node, scene, nextIndex);
  }

  private connectCall(caller: StoryNode, called: ReachedScene): void {
    called.callers.push(caller);
    this.connect(caller, called, 0);
    const end = findEndNode(called);
    if (end) this.connect(end, caller.scene, caller.index + 1);
  }

  private connect(from: StoryNode, scene: ReachedScene, index: number): void {
    from.next.push(this.findOrAddNode(scene, index));
  }

  private findOrAddNode(scene: ReachedScene, index: number): StoryNode {
    const known = scene.nodes[index];
    if (known) return known;
    const node = { scene, index, command: scene.commands[index], next: [] };
    scene.nodes[index] = node;
    this.nodes.push(node);
    return node;
  }

  private findOrAddScene(uid: string): ReachedScene {
    const known = this.scenes.get(uid);
    if (known) return known;
    const document = this.documents.get(uid)!;
    const { name } = document.items;
    const scene = { uid, name, commands: commandsOf(document), nodes: [], callers: [], changedFrom: [] };
    this.scenes.set(uid, scene);
    return scene;
  }
}

/** Returns the node for the end of a scene, or undefined if the end is unreachable. */
export const findEndNode = ({ nodes, commands }: ReachedScene): StoryNode | undefined =>
  nodes[commands.length];

/** Returns for each node the nodes that lead to it. */
export function findPredecessors(nodes: readonly StoryNode[]): ReadonlyMap<StoryNode, readonly StoryNode[]> {
  const predecessors = new Map<StoryNode, StoryNode[]>(nodes.map((node) => [node, []]));
  for (const node of nodes) for (const next of node.next) predecessors.get(next)!.push(node);
  return predecessors;
}
