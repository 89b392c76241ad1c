import { mkdirSync, rmSync, writeFileSync } from "node:fs";
import type { Socket } from "node:net";
import path from "node:path";
import { findFreePort } from "./findFreePort";
import { connectTo, startProgram, type WebDriverBrowser, withoutScriptTimeout } from "./WebDriverBrowser";

interface PendingCommand {
  resolve(value: unknown): void;
  reject(error: Error): void;
}

/** The system's Firefox, through the port that it opens for automation. */
export async function startFirefox(): Promise<WebDriverBrowser> {
  const port = await findFreePort();
  const profile = path.resolve(".cache/firefox");
  rmSync(profile, { recursive: true, force: true });
  mkdirSync(profile, { recursive: true });
  writeFileSync(path.join(profile, "user.js"), `user_pref("marionette.port", ${port});\n`);
  const browser = startProgram("firefox-esr", ["--marionette", "--no-remote", "--profile", profile]);
  const send = createCommandSender(await connectTo(port));
  await send("WebDriver:NewSession", withoutScriptTimeout);
  return {
    async send(name, parameters = {}) {
      // Scripts run in the page itself, where the game's names are.
      const result = await send(`WebDriver:${name}`, { sandbox: null, ...parameters });
      return (result as { value?: unknown } | null)?.value;
    },
    async close() {
      const ended = new Promise((resolve) => browser.once("exit", resolve));
      await send("Marionette:Quit", { flags: ["eForceQuit"] });
      await ended;
      rmSync(profile, { recursive: true, force: true });
    },
  };
}

/** Messages are JSON with their length in front, "12:[0,1,…]": a question with its number, later its answer. */
function createCommandSender(socket: Socket): (name: string, parameters: object) => Promise<unknown> {
  const answers = new Map<number, PendingCommand>();
  let received = Buffer.alloc(0);
  socket.on("data", (part: Buffer) => {
    received = Buffer.concat([received, part]);
    for (;;) {
      const start = received.indexOf(":") + 1;
      const end = start + Number(received.subarray(0, start - 1));
      if (start === 0 || received.length < end) return;
      const message = JSON.parse(received.subarray(start, end).toString());
      received = received.subarray(end);
      // The first message is a greeting.
      if (!Array.isArray(message)) continue;
      const [, number, error, result] = message;
      if (error) answers.get(number)?.reject(new Error(`Firefox: ${error.message}`));
      else answers.get(number)?.resolve(result);
      answers.delete(number);
    }
  });
  let last = 0;
  return (name, parameters) =>
    new Promise((resolve, reject) => {
      last++;
      answers.set(last, { resolve, reject });
      const text = JSON.stringify([0, last, name, parameters]);
      socket.write(`${Buffer.byteLength(text)}:${text}`);
    });
}
