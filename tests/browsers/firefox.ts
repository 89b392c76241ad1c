import { mkdirSync, rmSync, writeFileSync } from "node:fs";
import type { Socket } from "node:net";
import path from "node:path";
import { findFreePort } from "./findFreePort";
import { connectTo, longScriptTimeout, startProgram, type WebDriverBrowser } from "./WebDriverBrowser";

interface PendingCommand {
  resolve(value: unknown): void;
  reject(error: Error): void;
}

/** Starts the system's Firefox, and sends WebDriver commands to it through Marionette, Firefox's own protocol. */
export async function startFirefox(): Promise<WebDriverBrowser> {
  const port = await findFreePort();
  const profile = path.resolve(".cache/firefox");
  rmSync(profile, { recursive: true, force: true });
  mkdirSync(profile, { recursive: true });
  writeFileSync(path.join(profile, "user.js"), `user_pref("marionette.port", ${port});\n`);
  const browser = startProgram("firefox-esr", ["--marionette", "--no-remote", "--profile", profile]);
  const send = createCommandSender(await connectTo(port));
  await send("WebDriver:NewSession", longScriptTimeout);
  return {
    async send(name, parameters = {}) {
      // Without a named sandbox, scripts have access to the page's own global names.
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

/**
 * Returns a function that sends a command to Firefox and resolves with the result. A message consists of its length in
 * bytes and a JSON array, as in `12:[0,1,…]`. The second element numbers the command; Firefox repeats this number in
 * the response.
 */
function createCommandSender(socket: Socket): (name: string, parameters: object) => Promise<unknown> {
  const pendingCommands = new Map<number, PendingCommand>();
  let received = Buffer.alloc(0);
  socket.on("data", (part: Buffer) => {
    received = Buffer.concat([received, part]);
    for (;;) {
      const start = received.indexOf(":") + 1;
      const end = start + Number(received.subarray(0, start - 1));
      if (start === 0 || received.length < end) return;
      const message = JSON.parse(received.subarray(start, end).toString());
      received = received.subarray(end);
      // Firefox's first message is a greeting, not the response to a command.
      if (!Array.isArray(message)) continue;
      const [, number, error, result] = message;
      if (error) pendingCommands.get(number)?.reject(new Error(`Firefox: ${error.message}`));
      else pendingCommands.get(number)?.resolve(result);
      pendingCommands.delete(number);
    }
  });
  let lastNumber = 0;
  return (name, parameters) =>
    new Promise((resolve, reject) => {
      lastNumber++;
      pendingCommands.set(lastNumber, { resolve, reject });
      const text = JSON.stringify([0, lastNumber, name, parameters]);
      socket.write(`${Buffer.byteLength(text)}:${text}`);
    });
}
