import { type ChildProcess, spawn } from "node:child_process";
import { connect, type Socket } from "node:net";
import { until } from "../until";

/** Names of the WebDriver commands that the tests use. */
export type CommandName =
  "Navigate" | "ExecuteAsyncScript" | "PerformActions" | "SetWindowRect" | "TakeScreenshot";

/** A browser with an empty profile that the tests control through WebDriver. */
export interface WebDriverBrowser {
  send(name: CommandName, parameters?: object): Promise<unknown>;
  close(): Promise<void>;
}

/** Options of a WebDriver session that let scripts run as long as possible. The default is 30 seconds. */
export const longScriptTimeout = { timeouts: { script: 2 ** 31 - 1 } };

export function startProgram(program: string, args: string[]): ChildProcess {
  return spawn(program, args, { stdio: "ignore" });
}

/** Connects to a port of this computer. Retries until a program listens on the port. */
export function connectTo(port: number): Promise<Socket> {
  const tryToConnect = (): Promise<Socket | null> =>
    new Promise((resolve) => {
      const socket = connect(port, "127.0.0.1", () => resolve(socket)).once("error", () => resolve(null));
    });
  return until(tryToConnect, () => `port ${port}`);
}
