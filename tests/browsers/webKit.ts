/*
 * Starts `WebKitWebDriver` on a free port and translates named commands into HTTP requests to it.
 * Creating the session opens the browser, and its id becomes part of the path of each later
 * request.
 */
import { findMiniBrowser } from "../../tools/engines.mjs";
import { findFreePort } from "./findFreePort";
import {
  type CommandName,
  connectTo,
  longScriptTimeout,
  startProgram,
  type WebDriverBrowser,
} from "./WebDriverBrowser";

/** URL path of each command, relative to the URL of the WebDriver session. */
const commandPaths: Record<CommandName, string> = {
  Navigate: "url",
  ExecuteAsyncScript: "execute/async",
  PerformActions: "actions",
  SetWindowRect: "window/rect",
  TakeScreenshot: "screenshot",
};

/** Starts the system's WebKit browser, and controls it through the program `WebKitWebDriver`. */
export async function startWebKit(): Promise<WebDriverBrowser> {
  const port = await findFreePort();
  const driver = startProgram("WebKitWebDriver", [`--port=${port}`]);
  const sendRequest = async (method: string, path: string, body?: object): Promise<unknown> => {
    const options = { method, body: body && JSON.stringify(body) };
    const response = await fetch(`http://127.0.0.1:${port}/session${path}`, options);
    const { value } = (await response.json()) as { value: unknown };
    // The driver describes a failed command in `value`, so the error carries that description.
    if (!response.ok) throw new Error(`WebKit: ${JSON.stringify(value)}`);
    return value;
  };
  const browserOptions = { binary: findMiniBrowser(), args: ["--automation"] };
  const capabilities = { alwaysMatch: { ...longScriptTimeout, "webkitgtk:browserOptions": browserOptions } };
  // This connection only shows that the driver is listening. It is closed at once, as each command
  // is a separate HTTP request.
  (await connectTo(port)).end();
  const { sessionId } = (await sendRequest("POST", "", { capabilities })) as { sessionId: string };
  return {
    // `Navigate` with parameters becomes a POST to `/url`, and a command without parameters, such
    // as `TakeScreenshot`, a GET.
    send: (name, parameters) =>
      sendRequest(parameters ? "POST" : "GET", `/${sessionId}/${commandPaths[name]}`, parameters),
    async close() {
      await sendRequest("DELETE", `/${sessionId}`);
      driver.kill();
    },
  };
}
