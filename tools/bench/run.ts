// npm run bench sprites: measures the time for drawing a frame, and compares it with minimal WebGL code
// npm run bench moments: measures how long a player waits, for example for a scene or a menu
// npm run bench: runs both
import { chromium } from "playwright-core";
import { rolldown } from "rolldown";
import { chromiumArguments, findChromium } from "../chromium.mjs";
import { ensureChromium, runScriptOrExit } from "../setup.mjs";
import { measureWaitingTimes } from "./moments";

async function runSpriteBenchmark(): Promise<void> {
  const bundle = await rolldown({ input: "tools/bench/sprites.ts" });
  const { output } = await bundle.generate({ format: "iife", minify: true });
  const browser = await chromium.launch({ executablePath: findChromium(), args: chromiumArguments });
  const page = await browser.newPage({ viewport: { width: 1280, height: 720 } });
  page.on("console", (message) => console.log(message.text()));
  try {
    // The bundle runs the whole benchmark before `evaluate` returns.
    await page.evaluate(output[0].code);
  } finally {
    await browser.close();
  }
}

const [only] = process.argv.slice(2);
ensureChromium();
if (only !== "sprites") runScriptOrExit("build");
if (only !== "moments") await runSpriteBenchmark();
if (only !== "sprites") await measureWaitingTimes();
