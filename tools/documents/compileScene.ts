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
  clearMessagesBeforeChoices,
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

/** Compiles the script of a scene to commands. game/story/README.md explains the notation of scripts. */
export function compileScene(script: Script, scenes: readonly StorySceneName[]): Steps {
  return new SceneCompiler(script, scenes).compile();
}

/** Label after the last line of a scene, to which an early [return] jumps. */
const sceneEndLabel = "end of the scene";

/** Returns "else" or "end if" if the line ends a block of a condition. */
const parseBlockEnd = (line = ""): string | undefined => /^\[\s*(else|end\s+if)\s*\]$/.exec(line)?.[1];

/** Compiles a line in square brackets, such as [exit Alvin]. `words` is the text after the first word, here "Alvin". */
type CommandCompiler = (words: string) => Steps;

class SceneCompiler {
  private readonly scene: StorySceneName;
  private readonly lines: ScriptLines;
  private readonly labels: Labels;
  private hasBackground = false;
  /** Whether the line directly below the latest message is [ending]. */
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
    const steps = clearMessagesBeforeChoices(
      this.scene,
      this.compileBlock(() => undefined),
    );
    this.lines.throwCollectedErrors();
    this.labels.requireReferencedLabels();
    return this.needsEndLabel ? [steps, label(sceneEndLabel)] : steps;
  }

  /** Compiles all lines up to the end of the script, or up to the first line for which `isEnd` returns a value. */
  private compileBlock(isEnd = parseBlockEnd): Steps {
    const steps: Steps[] = [];
    for (let line = this.lines.peek(); line && !isEnd(line); line = this.lines.peek()) {
      this.lines.readLine();
      const source = { [scriptLine]: this.lines.getScriptLine() };
      const compiled = this.lines.tryToRead(() =>
        line.startsWith("[") ? this.compileCommand(line) : this.compileMessage(line),
      );
      // Commands inside a condition already have their own source line and keep it.
      if (compiled) steps.push(flatten(compiled).map((step) => ({ ...source, ...step })));
      else this.skipRows();
    }
    return steps;
  }

  /** Skips the rows of a menu whose first line has an error. */
  private skipRows(): void {
    while (this.lines.peek()?.startsWith(">")) this.lines.readLine();
  }

  private compileMessage(line: string): Steps {
    if (line.startsWith(">"))
      this.lines.fail("an answer must be directly below [menu], [choices] or another answer");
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

  /** Returns the error for an invalid line. It explains the notation that the writer probably meant. */
  private explainNotation(line: string): string {
    const [word = ""] = /\w+/.exec(line) ?? [];
    if (/^(\/\/|--|<!)/.test(line)) return "write # at the beginning of a note";
    if (/->|→/.test(line)) return rowExample;
    if (Object.hasOwn(this.commandCompilers, word)) return `write this line in square brackets: [${word} …]`;
    return "a message needs a speaker, a colon and a text, as in Steven: Halo. If the message has no speaker, write narrator: Halo.";
  }

  private compileCommand(line: string): Steps {
    if (parseBlockEnd(line))
      this.failIfOnlyError("no [if …] above belongs to this line; add one, or remove this line");
    const [, name = "", words = ""] =
      /^\[\s*([^\]\s]+)\s*([^\]]*?)\s*\]$/.exec(replaceNoBreakSpaces(line)) ??
      this.lines.fail(
        "a line with square brackets looks like this: [box on]; write other text in a new line",
      );
    const known = names.keysOf(this.commandCompilers);
    if (/^end$/i.test(name) && !this.isEndIfMissing()) known.unshift("ending");
    return this.commandCompilers[
      this.lines.requireName("command", name, known, "game/story/README.md explains all commands")
    ](words);
  }

  /** Whether a writer who types [end] probably means [end if], and not [ending]. */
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
    jump: (name) => [
      jump(this.labels.addReference(name, "[jump] needs the name of a label, as in [jump pulang]")),
    ],
    call: (name) => [callScene(names.requireScene(this.lines, name, this.scenes))],
    change: (name) => changeStoryScene(this.scene, names.requireScene(this.lines, name, this.scenes)),
    return: this.withoutArguments(() => this.compileReturn()),
    switch: (words) => [setSwitch(...names.readSwitch(this.lines, words))],
    if: (words) => this.compileCondition(words),
    // `compileCondition` reads [else] and [end if]. These two entries exist only so that errors can suggest the names.
    else: this.withoutArguments(() => []),
    "end if": this.withoutArguments(() => []),
    unlock: (name) => [unlockGalleryPicture(names.requireGalleryUid(this.lines, name))],
    ending: this.withoutArguments(() => this.compileEnding()),
  } satisfies Record<string, CommandCompiler>;

  /** Returns a compiler that rejects additional words, as in [clear all]. */
  private withoutArguments(compile: () => Steps): CommandCompiler {
    return (words) => (words ? this.lines.fail(`"${words}" is not allowed here; remove it`) : compile());
  }

  private compileBackground(name: string): Steps {
    const background = names.requireBackground(this.lines, name);
    if (this.hasBackground) return [changeBackground(background)];
    this.hasBackground = true;
    return showFirstBackground(this.scene, background);
  }

  private compileJoin(words: string) {
    const [, name = "", x, y] =
      /^(.+?)\s+(-?\d+)\s+(-?\d+)$/.exec(words) ??
      this.lines.fail("[join] needs a name and a position of two numbers, as in [join Alvin 104 -96]");
    const at = { x: Number(x), y: Number(y) };
    return showStoryCharacter(names.requireStageCharacter(this.lines, name, at), at);
  }

  /** Compiles [return] to a jump to the scene's end or, as the last line of some scenes, to `returnToPreviousScene`. */
  private compileReturn(): Steps {
    if (!this.lines.peek() && hasReturnCommand(this.scene)) return [returnToPreviousScene()];
    this.needsEndLabel = true;
    return [jump(sceneEndLabel)];
  }

  private compileCondition(words: string): Steps {
    const condition = names.readSwitch(this.lines, words);
    const { lineNumber } = this.lines;
    const then = this.compileBlock();
    let end = parseBlockEnd(this.lines.readLine());
    const otherwise = end === "else" ? this.compileBlock() : undefined;
    if (otherwise) end = parseBlockEnd(this.lines.readLine());
    if (end === "else")
      this.failIfOnlyError("this condition already has an [else] above; remove one of them");
    if (!end) this.failIfOnlyError("this condition needs an [end if] below its last line", lineNumber);
    return ifSwitch(...condition, then, otherwise);
  }

  /**
   * Fails with `message`, unless there are other errors, which may be the cause. For example, a misspelled [if …] makes
   * its [end if] look superfluous.
   */
  private failIfOnlyError(message: string, lineNumber?: number): never {
    this.lines.throwCollectedErrors();
    return this.lines.fail(message, lineNumber);
  }

  private compileEnding(): Steps {
    if (!this.isEndingNext)
      this.lines.fail("[ending] must be directly below a message, without other lines between them");
    const next = this.lines.peek();
    if (next && !parseBlockEnd(next) && !/^\[\s*label\s/.test(next)) {
      this.lines.readLine();
      this.lines.fail(
        "this line is unreachable, because the story ends at [ending] above; remove it, or write [label x] above it and lead to it from another line with [jump x]",
      );
    }
    return offerReturnToTitle(this.labels.define(`ending ${this.lines.lineNumber}`));
  }
}
