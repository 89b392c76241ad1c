/** A scene that the authoring editor wants to see at once. */
export interface PreviewRequest {
  scene?: { uid: string; name?: string };
  /** The command to show, by its uid or by its place in the scene. */
  uid?: string;
  pointer?: number;
  /** Times are in seconds. */
  settings?: Record<string, boolean | number | undefined>;
  /** The command has been reached; everything stands still. */
  isShown?: boolean;
  timeout?: ReturnType<typeof setTimeout>;
  /** Set when a frame failed; the game rests until the editor asks anew. */
  error?: unknown;
}

export interface RuntimeParameters {
  platform: {
    /** Resource files come from Android's expansion file. */
    usePlayStoreExpansionFile: boolean;
    gameIdentifier: string;
    isSteamOS: boolean;
  };
  /** Runs from packaged files. */
  isOffline: boolean;
  /** Names the game; everything that it stores carries this in front. */
  uid: string;
  /** The size of the picture in its own pixels, whatever the window has. */
  resolution: { width: number; height: number };
  /** The typefaces that the game brings along, for a page that wants to use them too. */
  fontFamilies: string[];
  /** Shows how long a frame takes. Off at the start; the page may switch it on while the game runs. */
  showDebugInfo: boolean;
  preview?: PreviewRequest;
  /** Documents are plain JSON files. */
  testOffline?: boolean;
  /** Packaged files are scrambled, with this key. */
  needsPreparation?: boolean;
  preparationKey?: number[];
}

/** The host page may add parameters of its own but not replace the game's. */
export function createParameters(fromHost: Partial<RuntimeParameters> = {}): RuntimeParameters {
  return {
    ...fromHost,
    platform: { usePlayStoreExpansionFile: false, gameIdentifier: "com.Veyla.game", isSteamOS: false },
    isOffline: true,
    uid: "58FFB60E8E9C3249E088ECC5976A86C0D0EB",
    resolution: { width: 1280, height: 720 },
    fontFamilies: ["Rubik-Regular", "Tallys"],
    showDebugInfo: false,
  };
}
