import { flatten, type Steps, scriptLine } from "../../game/builders/command";
import { callEvent, ifSwitch, jump, label } from "../../game/builders/flow";
import { showMessage } from "../../game/builders/messages";
import {
  callScene,
  changeBackground,
  removeCharacter,
  returnToPreviousScene,
} from "../../game/builders/scenes";
import { unlockGalleryPicture } from "../../game/builders/system";
import { setSwitch } from "../../game/builders/values";
import { characters } from "../../game/database/characters";
import type { StorySceneName } from "../../game/names/scenes";
import {
  changeStoryScene,
  clearLastMessage,
  hasReturnCommand,
  offerReturnToTitle,
  showFirstBackground,
  showLastMessage,
  showStoryCharacter,
} from "../../game/story/staging";
import { requireReadableMessage, requireReadableSpeakerName } from "./checkText";
import { Labels } from "./Labels";
import { compileChoices, compileMenu, rowExample } from "./readRows";
import { replaceNoBreakSpaces, ScriptLines } from "./ScriptLines";
import * as names from "./scriptNames";
import type { Script } from "./scripts";

/** Turns a scene's script into steps. The notation is explained in game/story/README.md. */
export function compileScene(script: Script, scenes: readonly StorySceneName[]): Steps {
  return new SceneCompiler(script, scenes).compile();
}

/** The label of a scene that is left before its last line. */
const sceneEndLabel = "end of the scene";

const parseBlockEnd = (line = ""): string | undefined => /^\[\s*(else|end\s+if)\s*\]$/.exec(line)?.[1];

/** What a direction does with the words behind its name. */
type CommandCompiler = (words: string) => Steps;

class SceneCompiler {
  private readonly scene: StorySceneName;
  private readonly lines: ScriptLines;
  private readonly labels: Labels;
  private hasBackground = false;
  private isEndingNext = false;
  private needsEndLabel = false;

  constructor(
    { scene, text, file }: Script,
    private readonly scenes: readonly StorySceneName[],
  ) {
    this.scene = scene;
    this.lines = new ScriptLines(text, file);
    this.labels = new Labels(this.lines);
  }

  compile(): Steps {
    const steps = this.compileBlock(() => undefined);
    this.lines.throwCollectedErrors();
    this.labels.requireReferencedLabels();
    return this.needsEndLabel ? [steps, label(sceneEndLabel)] : steps;
  }

  /** Reads up to the end of the script or of an [if]. */
  private compileBlock(isEnd = parseBlockEnd): Steps {
    const steps: Steps[] = [];
    for (let line = this.lines.peek(); line && !isEnd(line); line = this.lines.peek()) {
      this.lines.readLine();
      const written = { [scriptLine]: this.lines.getScriptLine() };
      const read = this.lines.tryToRead(() =>
        line.startsWith("[") ? this.compileCommand(line) : this.compileMessage(line),
      );
      // Those of a block within know their own.
      if (read) steps.push(flatten(read).map((step) => ({ ...written, ...step })));
      else this.skipRows();
    }
    return steps;
  }

  /** Those of a menu that could not be read. */
  private skipRows(): void {
    while (this.lines.peek()?.startsWith(">")) this.lines.readLine();
  }

  private compileMessage(line: string): Steps {
    if (line.startsWith(">")) this.lines.fail("a row stands below [menu] or [choices]");
    this.isEndingNext = /^\[\s*ending\s*\]$/.test(this.lines.peek() ?? "");
    const [, speaker = "", words = ""] =
      /^([^:]+?)\s*:\s*(.+)$/.exec(line) ?? this.lines.fail(this.explainNotation(line));
    const text = words.replaceAll("\\n", "\n");
    requireReadableMessage(text, this.lines);
    const name = names.requireCharacter(this.lines, replaceNoBreakSpaces(speaker));
    const { uid, shownAs = name } = characters[name];
    requireReadableSpeakerName(shownAs, this.lines);
    const message = showMessage(uid, text);
    return this.isEndingNext ? showLastMessage(message) : [message];
  }

  /** Of what a line was probably meant to be that fits nothing. */
  private explainNotation(line: string): string {
    const [word = ""] = /\w+/.exec(line) ?? [];
    if (/^(\/\/|--|<!)/.test(line)) return "a note begins with #";
    if (/->|→/.test(line)) return rowExample;
    if (Object.hasOwn(this.commandCompilers, word))
      return `a direction stands in square brackets: [${word} …]`;
    return "a message looks like this: Steven: Halo.";
  }

  private compileCommand(line: string): Steps {
    if (parseBlockEnd(line)) this.failIfOnlyError("there is no [if] before this");
    const [, name = "", words = ""] =
      /^\[\s*([^\]\s]+)\s*([^\]]*?)\s*\]$/.exec(replaceNoBreakSpaces(line)) ??
      this.lines.fail("a direction stands alone on its line, in square brackets");
    const known = names.keysOf(this.commandCompilers);
    if (/^end$/i.test(name) && !this.isEndIfMissing()) known.unshift("ending");
    return this.commandCompilers[
      this.lines.requireName("direction", name, known, "game/story/README.md tells them")
    ](words);
  }

  /** Otherwise [end] is short for an ending. */
  private isEndIfMissing(): boolean {
    return this.lines.countMatching(/^\[\s*if\b/) > this.lines.countMatching(/^\[\s*end\s+if\b/);
  }

  private readonly commandCompilers = {
    background: (name) => this.compileBackground(name),
    box: (state) => [callEvent(names.readOnOff(this.lines, state) ? "Show Message Box" : "Hide Message Box")],
    join: (words) => [this.compileJoin(words)],
    exit: (name) => [removeCharacter(characters[names.requireCharacter(this.lines, name)].uid)],
    clear: this.withoutArguments(() => [clearLastMessage(this.scene)]),
    menu: this.withoutArguments(() => compileMenu(this.lines, this.scenes)),
    choices: this.withoutArguments(() => compileChoices(this.lines, this.labels)),
    label: (name) => [label(this.labels.define(name))],
    jump: (name) => [jump(this.labels.addReference(name))],
    call: (name) => [callScene(names.requireScene(this.lines, name, this.scenes))],
    change: (name) => changeStoryScene(this.scene, names.requireScene(this.lines, name, this.scenes)),
    return: this.withoutArguments(() => this.compileReturn()),
    switch: (words) => [setSwitch(...names.readSwitch(this.lines, words))],
    if: (words) => this.compileCondition(words),
    // These two end a block. Here they are only known.
    else: this.withoutArguments(() => []),
    "end if": this.withoutArguments(() => []),
    unlock: (name) => [unlockGalleryPicture(names.requireGalleryUid(this.lines, name))],
    ending: this.withoutArguments(() => this.compileEnding()),
  } satisfies Record<string, CommandCompiler>;

  /** A direction of one word. */
  private withoutArguments(direction: () => Steps): CommandCompiler {
    return (words) => (words ? this.lines.fail(`"${words}" has no meaning here`) : direction());
  }

  private compileBackground(name: string): Steps {
    const place = names.requireBackground(this.lines, name);
    if (this.hasBackground) return [changeBackground(place)];
    this.hasBackground = true;
    return showFirstBackground(this.scene, place);
  }

  private compileJoin(words: string) {
    const [, name = "", x, y] =
      /^(.+?)\s+(-?\d+)\s+(-?\d+)$/.exec(words) ??
      this.lines.fail("name, x and y are needed, as in [join Alvin 104 -96]");
    const at = { x: Number(x), y: Number(y) };
    return showStoryCharacter(names.requireStageCharacter(this.lines, name, at), at);
  }

  /** A called scene comes back by itself at its end. */
  private compileReturn(): Steps {
    if (!this.lines.peek() && hasReturnCommand(this.scene)) return [returnToPreviousScene()];
    this.needsEndLabel = true;
    return [jump(sceneEndLabel)];
  }

  private compileCondition(words: string): Steps {
    const condition = names.readSwitch(this.lines, words);
    const { lineNumber: place } = this.lines;
    const then = this.compileBlock();
    let end = parseBlockEnd(this.lines.readLine());
    const otherwise = end === "else" ? this.compileBlock() : undefined;
    if (otherwise) end = parseBlockEnd(this.lines.readLine());
    if (end === "else") this.failIfOnlyError("this [if] has an [else] above already");
    if (!end) this.failIfOnlyError("the [end if] of this is missing", place);
    return ifSwitch(...condition, then, otherwise);
  }

  /** Gives up a line whose other half is missing, unless another mistake may have hidden that. */
  private failIfOnlyError(message: string, place?: number): never {
    this.lines.throwCollectedErrors();
    return this.lines.fail(message, place);
  }

  /** Behind the last line nothing is left to play. */
  private compileEnding(): Steps {
    if (!this.isEndingNext) this.lines.fail("[ending] stands right below the last message of a road");
    const next = this.lines.peek();
    if (next && !parseBlockEnd(next) && !/^\[\s*label\s/.test(next)) {
      this.lines.readLine();
      this.lines.fail("nobody comes here: the road has ended above");
    }
    return offerReturnToTitle(this.labels.define(`ending ${this.lines.lineNumber}`));
  }
}
