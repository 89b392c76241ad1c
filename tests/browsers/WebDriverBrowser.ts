import { type ChildProcess, spawn } from "node:child_process";
import { connect, type Socket } from "node:net";
import { until } from "../until";

/** Commands of the WebDriver standard, as far as the tests use them. */
export type CommandName =
  "Navigate" | "ExecuteAsyncScript" | "PerformActions" | "SetWindowRect" | "TakeScreenshot";

/** A browser of its own, with an empty profile. */
export interface WebDriverBrowser {
  send(name: CommandName, parameters?: object): Promise<unknown>;
  close(): Promise<void>;
}

/** Browsers would end a script after half a minute. This is the longest time that they can count. */
export const withoutScriptTimeout = { timeouts: { script: 2 ** 31 - 1 } };

export function startProgram(program: string, args: string[]): ChildProcess {
  return spawn(program, args, { stdio: "ignore" });
}

/** A program that was just started listens after a while. */
export function connectTo(port: number): Promise<Socket> {
  const tryToConnect = (): Promise<Socket | null> =>
    new Promise((resolve) => {
      const socket = connect(port, "127.0.0.1", () => resolve(socket)).once("error", () => resolve(null));
    });
  return until(tryToConnect, () => `port ${port}`);
}
