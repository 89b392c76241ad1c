import { flatten, type Steps, scriptLine } from "../../game/builders/command";
import { callEvent, ifSwitch, jump, label } from "../../game/builders/flow";
import { say } from "../../game/builders/messages";
import { background, callScene, exit, returnToPreviousScene } from "../../game/builders/scenes";
import { unlockPicture } from "../../game/builders/system";
import { setSwitch } from "../../game/builders/values";
import { characters } from "../../game/database/characters";
import type { StorySceneName } from "../../game/names/scenes";
import {
  askToLeave,
  clear,
  enter,
  lastLine,
  leaveFor,
  looksBack,
  openingPlace,
} from "../../game/story/staging";
import { checkMessage, checkName } from "./checkText";
import { Labels } from "./Labels";
import { readChoices, readMenu, rowForm } from "./readRows";
import { plainWords, ScriptLines } from "./ScriptLines";
import * as names from "./scriptNames";
import type { Script } from "./scripts";

/** Turns a scene's script into steps. The notation is explained in game/story/README.md. */
export function compileScene(script: Script, scenes: readonly StorySceneName[]): Steps {
  return new SceneCompiler(script, scenes).readAll();
}

/** The label of a scene that is left before its last line. */
const sceneEnd = "end of the scene";

const endOfBlock = (line = ""): string | undefined => /^\[\s*(else|end\s+if)\s*\]$/.exec(line)?.[1];

/** What a direction does with the words behind its name. */
type Direction = (words: string) => Steps;

class SceneCompiler {
  private readonly scene: StorySceneName;
  private readonly lines: ScriptLines;
  private readonly labels: Labels;
  private hasPlace = false;
  private wasLastLine = false;
  private isLeftEarly = false;

  constructor(
    { scene, text, file }: Script,
    private readonly scenes: readonly StorySceneName[],
  ) {
    this.scene = scene;
    this.lines = new ScriptLines(text, file);
    this.labels = new Labels(this.lines);
  }

  readAll(): Steps {
    const steps = this.readBlock(() => undefined);
    this.lines.stopAtFaults();
    this.labels.check();
    return this.isLeftEarly ? [steps, label(sceneEnd)] : steps;
  }

  /** Reads up to the end of the script or of an [if]. */
  private readBlock(isEnd = endOfBlock): Steps {
    const steps: Steps[] = [];
    for (let line = this.lines.peek(); line && !isEnd(line); line = this.lines.peek()) {
      this.lines.take();
      const written = { [scriptLine]: this.lines.line() };
      const read = this.lines.tryToRead(() => (line.startsWith("[") ? this.direct(line) : this.speak(line)));
      // Those of a block within know their own.
      if (read) steps.push(flatten(read).map((step) => ({ ...written, ...step })));
      else this.passRows();
    }
    return steps;
  }

  /** Those of a menu that could not be read. */
  private passRows(): void {
    while (this.lines.peek()?.startsWith(">")) this.lines.take();
  }

  private speak(line: string): Steps {
    if (line.startsWith(">")) this.lines.fail("a row stands below [menu] or [choices]");
    this.wasLastLine = /^\[\s*ending\s*\]$/.test(this.lines.peek() ?? "");
    const [, speaker = "", words = ""] =
      /^([^:]+?)\s*:\s*(.+)$/.exec(line) ?? this.lines.fail(this.formOf(line));
    const text = words.replaceAll("\\n", "\n");
    checkMessage(text, this.lines);
    const name = names.findCharacter(this.lines, plainWords(speaker));
    const { uid, shownAs = name } = characters[name];
    checkName(shownAs, this.lines);
    const message = say(uid, text);
    return this.wasLastLine ? lastLine(message) : [message];
  }

  /** Of what a line was probably meant to be that fits nothing. */
  private formOf(line: string): string {
    const [word = ""] = /\w+/.exec(line) ?? [];
    if (/^(\/\/|--|<!)/.test(line)) return "a note begins with #";
    if (/->|→/.test(line)) return rowForm;
    if (Object.hasOwn(this.directions, word)) return `a direction stands in square brackets: [${word} …]`;
    return "a message looks like this: Steven: Halo.";
  }

  private direct(line: string): Steps {
    if (endOfBlock(line)) this.failAlone("there is no [if] before this");
    const [, name = "", words = ""] =
      /^\[\s*([^\]\s]+)\s*([^\]]*?)\s*\]$/.exec(plainWords(line)) ??
      this.lines.fail("a direction stands alone on its line, in square brackets");
    const known = names.keysOf(this.directions);
    if (/^end$/i.test(name) && !this.lacksEndIf()) known.unshift("ending");
    return this.directions[this.lines.known("direction", name, known, "game/story/README.md tells them")](
      words,
    );
  }

  /** Otherwise [end] is short for an ending. */
  private lacksEndIf(): boolean {
    return this.lines.count(/^\[\s*if\b/) > this.lines.count(/^\[\s*end\s+if\b/);
  }

  private readonly directions = {
    background: (name) => this.changePlace(name),
    box: (state) => [callEvent(names.readState(this.lines, state) ? "Show Message Box" : "Hide Message Box")],
    join: (words) => [this.join(words)],
    exit: (name) => [exit(characters[names.findCharacter(this.lines, name)].uid)],
    clear: this.alone(() => [clear(this.scene)]),
    menu: this.alone(() => readMenu(this.lines, this.scenes)),
    choices: this.alone(() => readChoices(this.lines, this.labels)),
    label: (name) => [label(this.labels.set(name))],
    jump: (name) => [jump(this.labels.target(name))],
    call: (name) => [callScene(names.findScene(this.lines, name, this.scenes))],
    change: (name) => leaveFor(this.scene, names.findScene(this.lines, name, this.scenes)),
    return: this.alone(() => this.comeBack()),
    switch: (words) => [setSwitch(...names.readSwitch(this.lines, words))],
    if: (words) => this.choose(words),
    // These two end a block. Here they are only known.
    else: this.alone(() => []),
    "end if": this.alone(() => []),
    unlock: (name) => [unlockPicture(names.findGalleryUid(this.lines, name))],
    ending: this.alone(() => this.end()),
  } satisfies Record<string, Direction>;

  /** A direction of one word. */
  private alone(direction: () => Steps): Direction {
    return (words) => (words ? this.lines.fail(`"${words}" has no meaning here`) : direction());
  }

  private changePlace(name: string): Steps {
    const place = names.findBackground(this.lines, name);
    if (this.hasPlace) return [background(place)];
    this.hasPlace = true;
    return openingPlace(this.scene, place);
  }

  private join(words: string) {
    const [, name = "", x, y] =
      /^(.+?)\s+(-?\d+)\s+(-?\d+)$/.exec(words) ??
      this.lines.fail("name, x and y are needed, as in [join Alvin 104 -96]");
    const at = { x: Number(x), y: Number(y) };
    return enter(names.findFigure(this.lines, name, at), at);
  }

  /** A called scene comes back by itself at its end. */
  private comeBack(): Steps {
    if (!this.lines.peek() && looksBack(this.scene)) return [returnToPreviousScene()];
    this.isLeftEarly = true;
    return [jump(sceneEnd)];
  }

  private choose(words: string): Steps {
    const condition = names.readSwitch(this.lines, words);
    const { place } = this.lines;
    const then = this.readBlock();
    let end = endOfBlock(this.lines.take());
    const otherwise = end === "else" ? this.readBlock() : undefined;
    if (otherwise) end = endOfBlock(this.lines.take());
    if (end === "else") this.failAlone("this [if] has an [else] above already");
    if (!end) this.failAlone("the [end if] of this is missing", place);
    return ifSwitch(...condition, then, otherwise);
  }

  /** Gives up a line whose other half is missing, unless another mistake may have hidden that. */
  private failAlone(message: string, place?: number): never {
    this.lines.stopAtFaults();
    return this.lines.fail(message, place);
  }

  /** Behind the last line nothing is left to play. */
  private end(): Steps {
    if (!this.wasLastLine) this.lines.fail("[ending] stands right below the last message of a road");
    const next = this.lines.peek();
    if (next && !endOfBlock(next) && !/^\[\s*label\s/.test(next)) {
      this.lines.take();
      this.lines.fail("nobody comes here: the road has ended above");
    }
    return askToLeave(this.labels.set(`ending ${this.lines.place}`));
  }
}
