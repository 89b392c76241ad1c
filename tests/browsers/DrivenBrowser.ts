import { type ChildProcess, type SpawnOptions, spawn } from "node:child_process";

/** Commands of the WebDriver standard, as far as the tests use them. */
export type CommandName =
  "Navigate" | "ExecuteAsyncScript" | "PerformActions" | "SetWindowRect" | "TakeScreenshot";

/** A browser of its own, with an empty profile. */
export interface DrivenBrowser {
  send(name: CommandName, parameters?: object): Promise<unknown>;
  close(): Promise<void>;
}

const START_MS = 20_000;
const RETRY_MS = 100;

export function launch(program: string, args: string[], options: SpawnOptions = {}): ChildProcess {
  return spawn(program, args, { stdio: "ignore", ...options });
}

/** A program that was just started answers after a while. */
export async function whenReady<Answer>(name: string, ask: () => Promise<Answer>): Promise<Answer> {
  const end = Date.now() + START_MS;
  while (true) {
    try {
      return await ask();
    } catch (cause) {
      if (Date.now() > end) throw new Error(`${name} does not answer`, { cause });
      await new Promise((resolve) => setTimeout(resolve, RETRY_MS));
    }
  }
}
