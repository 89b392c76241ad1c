// npm run bench: what the screen costs a frame, beside a few lines of hand-written WebGL that draw the same, and what a
// player waits for. Either alone: npm run bench sprites, npm run bench moments.
import { chromium } from "playwright-core";
import { rolldown } from "rolldown";
import { chromiumArguments, findChromium } from "../chromium.mjs";
import { ensureChromium, runScriptOrExit } from "../setup.mjs";
import { measureWaitingTimes } from "./moments";

async function runSpriteBenchmark(): Promise<void> {
  const bundle = await rolldown({ input: "tools/bench/page.ts" });
  const { output } = await bundle.generate({ format: "iife", minify: true });
  const browser = await chromium.launch({ executablePath: findChromium(), args: chromiumArguments });
  const page = await browser.newPage({ viewport: { width: 1280, height: 720 } });
  page.on("console", (message) => console.log(message.text()));
  try {
    // Runs all of it before it comes back.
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
