import { findMiniBrowser } from "../../tools/engines.mjs";
import { findFreePort } from "./findFreePort";
import {
  type CommandName,
  connectTo,
  startProgram,
  type WebDriverBrowser,
  withoutScriptTimeout,
} from "./WebDriverBrowser";

const commandPaths: Record<CommandName, string> = {
  Navigate: "url",
  ExecuteAsyncScript: "execute/async",
  PerformActions: "actions",
  SetWindowRect: "window/rect",
  TakeScreenshot: "screenshot",
};

/** The system's WebKit, through its driver program. */
export async function startWebKit(): Promise<WebDriverBrowser> {
  const port = await findFreePort();
  const driver = startProgram("WebKitWebDriver", [`--port=${port}`]);
  const request = async (method: string, path: string, body?: object): Promise<unknown> => {
    const request = { method, body: body && JSON.stringify(body) };
    const response = await fetch(`http://127.0.0.1:${port}/session${path}`, request);
    const { value } = (await response.json()) as { value: unknown };
    if (!response.ok) throw new Error(`WebKit: ${JSON.stringify(value)}`);
    return value;
  };
  const browserOptions = { binary: findMiniBrowser(), args: ["--automation"] };
  const capabilities = {
    alwaysMatch: { ...withoutScriptTimeout, "webkitgtk:browserOptions": browserOptions },
  };
  (await connectTo(port)).end();
  const { sessionId } = (await request("POST", "", { capabilities })) as { sessionId: string };
  return {
    send: (name, parameters) =>
      request(parameters ? "POST" : "GET", `/${sessionId}/${commandPaths[name]}`, parameters),
    async close() {
      await request("DELETE", `/${sessionId}`);
      driver.kill();
    },
  };
}
