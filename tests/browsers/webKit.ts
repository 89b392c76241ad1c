import { findMiniBrowser } from "../../tools/engines.mjs";
import { type CommandName, connectTo, type DrivenBrowser, launch, noLimits } from "./DrivenBrowser";
import { freePort } from "./freePort";

const addresses: Record<CommandName, string> = {
  Navigate: "url",
  ExecuteAsyncScript: "execute/async",
  PerformActions: "actions",
  SetWindowRect: "window/rect",
  TakeScreenshot: "screenshot",
};

/** The system's WebKit, through its driver program. */
export async function startWebKit(): Promise<DrivenBrowser> {
  const port = await freePort();
  const driver = launch("WebKitWebDriver", [`--port=${port}`]);
  const ask = async (method: string, path: string, body?: object): Promise<unknown> => {
    const request = { method, body: body && JSON.stringify(body) };
    const response = await fetch(`http://127.0.0.1:${port}/session${path}`, request);
    const { value } = (await response.json()) as { value: unknown };
    if (!response.ok) throw new Error(`WebKit: ${JSON.stringify(value)}`);
    return value;
  };
  const browserOptions = { binary: findMiniBrowser(), args: ["--automation"] };
  const capabilities = { alwaysMatch: { ...noLimits, "webkitgtk:browserOptions": browserOptions } };
  (await connectTo(port)).end();
  const { sessionId } = (await ask("POST", "", { capabilities })) as { sessionId: string };
  return {
    send: (name, parameters) =>
      ask(parameters ? "POST" : "GET", `/${sessionId}/${addresses[name]}`, parameters),
    async close() {
      await ask("DELETE", `/${sessionId}`);
      driver.kill();
    },
  };
}
