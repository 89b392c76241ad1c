import { type CharacterName, characters, isCharacterName } from "../../game/database/characters";
import { galleryUids, isGalleryPicture } from "../../game/database/gallery";
import { isBackgroundName } from "../../game/names/pictures";
import { isStorySceneName, type StorySceneName } from "../../game/names/scenes";
import { globalNames, globalSwitch } from "../../game/names/variables";
import { clear, enter, leaveFor, openingPlace } from "../../game/story/staging";
import type { Steps } from "../../game/words/command";
import { callEvent, ifSwitch, jump, label } from "../../game/words/flow";
import { say } from "../../game/words/messages";
import { background, callScene, exit, returnToPreviousScene } from "../../game/words/scenes";
import { unlockPicture } from "../../game/words/system";
import { setSwitch } from "../../game/words/values";
import { readChoices, readMenu } from "./readRows";
import { ScriptLines } from "./ScriptLines";
import { checkMessage } from "./textFits";

/** Turns a scene's script into steps. The notation is explained in game/story/README.md. */
export function compileScene(scene: StorySceneName, script: string, file: string): Steps {
  return new SceneCompiler(scene, new ScriptLines(script, file)).readAll();
}

class SceneCompiler {
  private hasPlace = false;

  constructor(
    private readonly scene: StorySceneName,
    private readonly lines: ScriptLines,
  ) {}

  readAll(): Steps {
    const steps = this.readBlock();
    if (this.lines.take()) this.lines.fail("there is no [if] before this");
    return steps;
  }

  /** Reads up to the end of the script or of an [if]. */
  private readBlock(): Steps {
    const steps: Steps[] = [];
    for (let line = this.lines.peek(); line && !/^\[(else|end if)\]$/.test(line); line = this.lines.peek()) {
      this.lines.take();
      steps.push(this.compile(line));
    }
    return steps;
  }

  private compile(line: string): Steps {
    const [, word, rest = ""] = /^\[(\S+?)(?: (.+))?\]$/.exec(line) ?? [];
    return word ? this.direct(word, rest) : [this.speak(line)];
  }

  private speak(line: string) {
    const [, speaker = "", text = ""] =
      /^(.+?): (.+)$/.exec(line) ?? this.lines.fail("neither message nor direction");
    const spoken = text.replaceAll("\\n", "\n");
    checkMessage(spoken, this.lines);
    return say(speaker === "0" ? 0 : characters[this.character(speaker)].uid, spoken);
  }

  private direct(word: string, rest: string): Steps {
    switch (word) {
      case "background":
        return this.changePlace(rest);
      case "box":
        return [callEvent(rest === "on" ? "Show Message Box" : "Hide Message Box")];
      case "join":
        return [this.enter(rest)];
      case "exit":
        return [exit(characters[this.character(rest)].uid)];
      case "clear":
        return [clear(this.scene)];
      case "menu":
        return readMenu(this.lines);
      case "choices":
        return readChoices(this.lines);
      case "label":
        return [label(rest)];
      case "jump":
        return [jump(rest)];
      case "call":
        return [callScene(this.sceneName(rest))];
      case "change":
        return leaveFor(this.scene, this.sceneName(rest));
      case "return":
        return [returnToPreviousScene()];
      case "switch":
        return [setSwitch(...this.switchState(rest))];
      case "if":
        return this.choose(rest);
      case "unlock":
        return [this.unlock(rest)];
      default:
        return this.lines.fail(`unknown direction "${word}"`);
    }
  }

  private changePlace(name: string): Steps {
    if (!isBackgroundName(name)) return this.lines.fail(`unknown background "${name}"`);
    if (this.hasPlace) return [background(name)];
    this.hasPlace = true;
    return openingPlace(this.scene, name);
  }

  private enter(rest: string) {
    const [, name = "", x, y] =
      /^(.+) (-?\d+) (-?\d+)$/.exec(rest) ?? this.lines.fail("name, x and y are needed");
    return enter(this.character(name), { x: Number(x), y: Number(y) });
  }

  private unlock(name: string) {
    if (!isGalleryPicture(name)) return this.lines.fail(`the gallery has no picture "${name}"`);
    return unlockPicture(galleryUids[name]);
  }

  private choose(rest: string): Steps {
    const [variable, on] = this.switchState(rest);
    const then = this.readBlock();
    let end = this.lines.take();
    const otherwise = end === "[else]" ? this.readBlock() : undefined;
    if (otherwise) end = this.lines.take();
    if (end !== "[end if]") this.lines.fail("[end if] is missing");
    return ifSwitch(variable, on, then, otherwise);
  }

  private switchState(rest: string): [ReturnType<typeof globalSwitch>, boolean] {
    const [, name, state] = /^"(.+)" (on|off)$/.exec(rest) ?? [];
    const known = globalNames.switch.find((candidate) => candidate === name);
    if (!known) return this.lines.fail(`unknown switch or state: ${rest}`);
    return [globalSwitch(known), state === "on"];
  }

  private character(name: string): CharacterName {
    return isCharacterName(name) ? name : this.lines.fail(`unknown character "${name}"`);
  }

  private sceneName(name: string): StorySceneName {
    return isStorySceneName(name) ? name : this.lines.fail(`unknown scene "${name}"`);
  }
}
