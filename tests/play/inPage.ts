// Functions that run in the game's page. Playwright sends each of them as text, so they cannot use anything that is
// defined outside their own body.

/** The page's global names that tests use. Functions in this file add `stepFrames`, `drawCanvas` and `notices`. */
export interface GamePage {
  SceneManager: { scene: GameScene | null; objectById(id: string): object | null };
  GameManager: {
    backlog: { message: string }[];
    tempSettings: { skip: boolean };
    settings: { autoMessage: { enabled: boolean } };
    /**
     * Captures the current state for `save`. Returns null if saving is impossible, for example during a change of
     * scene.
     */
    prepareSaveGame(): object | null;
    /** Writes the captured state into a slot. Returns null if nothing is captured or the storage is full. */
    save(slot: number): object | null;
    load(slot: number): void;
  };
  Graphics: {
    frozen: boolean;
    frameCount: number;
    stopped: boolean;
    setRenderTarget(texture: null): void;
    renderer: { redrawLastFrame(): void };
  };
  AudioManager: { audioLayers: Record<number, PlayedMusic> };
  $PARAMS: { preview?: object };
  /** Runs `count` frames as fast as possible. */
  stepFrames(count: number): Promise<void>;
  /** Draws the last frame to the canvas. */
  drawCanvas(): void;
  /** Texts of notices that the game has shown over the canvas. Tests remove those that they have read. */
  notices: (string | null)[];
}

interface PlayedMusic {
  name: string;
  customData: object | null;
  buffer: {
    isPlaying: boolean;
    /** Volume without fades. */
    fullVolume: number;
    currentTime: number;
  };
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

/** Fields with which tests find texts and pictures on the screen. */
export interface ScreenObject {
  visible?: boolean;
  image?: string | null;
  /** Contains the object's text: in `renderedLines` if the text can contain text codes, otherwise in `shownText`. */
  behavior?: {
    shownText?: string;
    renderedLines?: { content: { code: string | null; value: string }[] }[] | null;
  };
  dstRect?: { x: number; y: number; width: number; height: number };
  origin?: { x: number; y: number };
  subObjects: (ScreenObject | null)[];
}

/** Returns whether the scene or layout with this name is visible and reacts to taps. */
export function isSceneReady(name: string): boolean {
  const { SceneManager, Graphics } = globalThis as unknown as GamePage;
  const scene = SceneManager?.scene;
  const isNamed = scene?.sceneDocument?.items.name === name || scene?.layoutName === name;
  return isNamed && !scene.loading && !Graphics.frozen;
}

export function isSceneLoading(): boolean {
  return Boolean((globalThis as unknown as Partial<GamePage>).SceneManager?.scene?.loading);
}

export function isSkipping(): boolean {
  return (globalThis as unknown as GamePage).GameManager.tempSettings.skip;
}

/** Returns the centre of a visible text in game coordinates, or null if the text is not on the screen. */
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
 * Makes `performance.now` return the same time during a whole frame. Otherwise the engine, which limits the time for
 * creating objects in each frame, would need more frames on a slow machine than tests expect.
 */
export function freezeTimeDuringFrames(): void {
  const { performance } = globalThis;
  const clock = performance.now.bind(performance);
  const request = globalThis.requestAnimationFrame;
  let frameTime: number | null = null;
  performance.now = () => frameTime ?? clock();
  globalThis.requestAnimationFrame = (callback) =>
    request((timestamp) => {
      frameTime = clock();
      try {
        callback(timestamp);
      } finally {
        frameTime = null;
      }
    });
}

/**
 * Stores the text of every notice in `notices`, because a notice may disappear before a test on a busy machine looks
 * for it.
 */
export function recordNotices(): void {
  const page = globalThis as unknown as GamePage;
  page.notices = [];
  new MutationObserver((changes) => {
    for (const node of changes.flatMap(({ addedNodes }) => [...addedNodes]))
      if (node instanceof HTMLElement && node.role === "alert") page.notices.push(node.textContent);
  }).observe(document, { childList: true, subtree: true });
}

/**
 * Replaces `requestAnimationFrame`, so that frames run only when the test calls `stepFrames`. The time stamps of events
 * follow these frames, not the clock. Files continue to load between the frames.
 */
export function installFrameStepping(): void {
  let callbacks: FrameRequestCallback[] = [];
  let now = 0;
  globalThis.requestAnimationFrame = (callback) => callbacks.push(callback);
  Object.defineProperty(Event.prototype, "timeStamp", { get: () => now });
  const channel = new MessageChannel();
  const letOtherTasksRun = () =>
    new Promise((resolve) => {
      channel.port1.onmessage = resolve;
      channel.port2.postMessage(null);
    });
  const page = globalThis as unknown as GamePage;
  page.stepFrames = async (count) => {
    for (let frame = 0; frame < count; frame++) {
      now += 1000 / 60;
      const current = callbacks;
      callbacks = [];
      for (const callback of current) callback(now);
      await letOtherTasksRun();
    }
  };
}

/**
 * Leaves the canvas empty until `drawCanvas` is called, because drawing without a GPU is slow. Frames that read the
 * canvas, as screen effects do, are drawn, except for the first one.
 */
export function skipCanvas(): void {
  const page = globalThis as unknown as GamePage;
  const context = WebGL2RenderingContext.prototype;
  const { clear, copyTexSubImage2D, drawElements } = context;
  let isDrawing = false;
  let lastReadFrame = Number.NEGATIVE_INFINITY;
  // Frames with effects may be a few frames apart, because the game does not draw unchanged frames.
  const isCanvasRead = () => page.Graphics.frameCount < lastReadFrame + 10;
  const isSkipped = (gl: WebGL2RenderingContext): boolean =>
    !isDrawing && !isCanvasRead() && !gl.getParameter(gl.FRAMEBUFFER_BINDING);
  context.clear = function (...buffers) {
    if (!isSkipped(this)) clear.apply(this, buffers);
  };
  context.drawElements = function (...drawing) {
    if (!isSkipped(this)) drawElements.apply(this, drawing);
  };
  context.copyTexSubImage2D = function (...area) {
    if (!this.getParameter(this.FRAMEBUFFER_BINDING)) lastReadFrame = page.Graphics.frameCount;
    copyTexSubImage2D.apply(this, area);
  };
  page.drawCanvas = () => {
    isDrawing = true;
    page.Graphics.setRenderTarget(null);
    page.Graphics.renderer.redrawLastFrame();
    isDrawing = false;
  };
}
