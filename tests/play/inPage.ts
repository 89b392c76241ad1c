// Functions that run in the game's page. Each is sent there as text, so it can use nothing from outside itself.

/** The names that the game publishes on its page, as far as the tests use them. */
export interface GamePage {
  SceneManager: { scene: GameScene | null; objectById(id: string): object | null };
  GameManager: {
    backlog: { message: string }[];
    tempSettings: { skip: boolean };
    settings: { autoMessage: { enabled: boolean } };
    /** Both give null when there is nothing to save, or no room. */
    prepareSaveGame(): object | null;
    save(slot: number): object | null;
    load(slot: number): void;
  };
  Graphics: { frozen: boolean; frameCount: number; stopped: boolean; redraw(): void; update(): void };
  AudioManager: { audioLayers: Record<number, PlayedMusic> };
  $PARAMS: { preview?: object };
  /** Runs so many frames as fast as the machine can. */
  stepFrames(count: number): Promise<void>;
  /** What the game has told over its picture and the test has not heard yet. */
  notices: (string | null)[];
}

interface PlayedMusic {
  name: string;
  customData: object | null;
  buffer: { isPlaying: boolean; volume: number; currentTime: number };
}

interface GameScene extends ScreenObject {
  sceneDocument?: { items: { name: string } };
  layoutName?: string;
  loading: boolean;
  layout?: { visible: boolean } | null;
  messageAreas: { layout: Required<Pick<ScreenObject, "dstRect">> }[];
  interpreter: Interpreter;
  behavior: { switchGameScene(sender: null, params: { name: string }): void } & ScreenObject["behavior"];
}

interface Interpreter {
  subInterpreter: Interpreter | null;
  waitingFor: { input?: object | null };
  preview(): void;
}

/** What the search for a text on the screen reads of an object. */
export interface ScreenObject {
  visible?: boolean;
  /** The name of the picture that it shows. */
  image?: string | null;
  /** What a text reads like; the lines are those of a text with codes. */
  behavior?: {
    shownText?: string;
    renderedLines?: { content: { code: string | null; value: string }[] }[] | null;
  };
  dstRect?: { x: number; y: number; width: number; height: number };
  origin?: { x: number; y: number };
  subObjects: (ScreenObject | null)[];
}

/** Whether a scene stands on the screen, ready for taps. */
export function isSceneReady(name: string): boolean {
  const { SceneManager, Graphics } = globalThis as unknown as GamePage;
  const scene = SceneManager?.scene;
  const isNamed = scene?.sceneDocument?.items.name === name || scene?.layoutName === name;
  return isNamed && !scene.loading && !Graphics.frozen;
}

export function isSkipping(): boolean {
  return (globalThis as unknown as GamePage).GameManager.tempSettings.skip;
}

/** Where the middle of a visible text is, in game coordinates. */
export function findText(text: string): { x: number; y: number } | null {
  const textOf = ({ behavior }: ScreenObject) =>
    behavior?.renderedLines
      ?.map(({ content }) => content.map(({ code, value }) => (code === null ? value : "")).join(""))
      .join("\n") ?? behavior?.shownText;
  const findTextCenter = (object: ScreenObject | null): { x: number; y: number } | null => {
    if (!object || object.visible === false) return null;
    const { dstRect, origin } = object;
    if (dstRect && textOf(object) === text) {
      return {
        x: (origin?.x ?? 0) + dstRect.x + dstRect.width / 2,
        y: (origin?.y ?? 0) + dstRect.y + dstRect.height / 2,
      };
    }
    for (const child of object.subObjects) {
      const found = findTextCenter(child);
      if (found) return found;
    }
    return null;
  };
  return findTextCenter((globalThis as unknown as GamePage).SceneManager.scene);
}

/**
 * Lets no time pass within a frame. The game builds a screen over several of them where time is short, and tests count
 * frames.
 */
export function freezeTimeDuringFrames(): void {
  const { performance } = globalThis;
  const clock = performance.now.bind(performance);
  const request = globalThis.requestAnimationFrame;
  let held: number | null = null;
  performance.now = () => held ?? clock();
  globalThis.requestAnimationFrame = (callback) =>
    request((timestamp) => {
      held = clock();
      try {
        callback(timestamp);
      } finally {
        held = null;
      }
    });
}

/** A busy machine may look for a notice only after the player's few seconds have passed. */
export function recordNotices(): void {
  const page = globalThis as unknown as GamePage;
  page.notices = [];
  new MutationObserver((changes) => {
    for (const node of changes.flatMap(({ addedNodes }) => [...addedNodes]))
      if (node instanceof HTMLElement && node.role === "alert") page.notices.push(node.textContent);
  }).observe(document, { childList: true, subtree: true });
}

/**
 * Frames come when the test asks for them; between two of them loading goes on. Only the last one is drawn into the
 * window, which spares a software GPU most of its work.
 */
export function installFrameStepping(): void {
  let callbacks: FrameRequestCallback[] = [];
  let now = 0;
  let isShown = true;
  globalThis.requestAnimationFrame = (callback) => callbacks.push(callback);
  const context = WebGL2RenderingContext.prototype;
  const { drawElements } = context;
  context.drawElements = function (...drawing) {
    if (isShown || this.getParameter(this.FRAMEBUFFER_BINDING)) drawElements.apply(this, drawing);
  };
  const channel = new MessageChannel();
  const letOtherTasksRun = () =>
    new Promise((resolve) => {
      channel.port1.onmessage = resolve;
      channel.port2.postMessage(null);
    });
  const page = globalThis as unknown as GamePage;
  // The game draws nothing while its picture stays the same, and does not know that the window lacks it. An earlier
  // build that is played here can't be told.
  const show = () => {
    isShown = true;
    page.Graphics?.redraw?.();
  };
  page.stepFrames = async (count) => {
    isShown = false;
    for (let frame = 1; frame <= count; frame++) {
      if (frame === count) show();
      now += 1000 / 60;
      const current = callbacks;
      callbacks = [];
      for (const callback of current) callback(now);
      await letOtherTasksRun();
      if (!isShown && page.Graphics?.stopped) {
        show();
        page.Graphics.update();
      }
    }
  };
}
