import { $PARAMS } from "../services";

/** Request of the authoring editor to preview a scene. */
export interface PreviewRequest {
  scene?: { uid: string; name?: string };
  /** Command to show, by its uid or by its index in the scene (`pointer`). */
  uid?: string;
  pointer?: number;
  /** Preview options that the editor has set. Times are seconds. */
  settings?: Record<string, boolean | number | undefined>;
  /** Whether a click has ended the preview, so that the game continues normally. */
  hasEnded?: boolean;
  /** Error that has stopped the preview. The game pauses until the editor requests another preview. */
  error?: unknown;
}

export interface RuntimeParameters {
  platform: {
    /** Whether resource files are read from Android's expansion file. */
    usePlayStoreExpansionFile: boolean;
    gameIdentifier: string;
    isSteamOS: boolean;
  };
  /** Always false. */
  test: boolean;
  /** Whether a desktop shell stores the player's data as files and closes the game. Unrelated to the connection. */
  isOffline: boolean;
  /** Id of the game, and prefix of its keys in the storage. */
  uid: string;
  /** Size of the canvas in game pixels, independent of the window's size. */
  resolution: { width: number; height: number };
  /** Font families of the game, for use by host pages. */
  fontFamilies: string[];
  /** Whether the screen shows how long a frame takes. Host pages may change this while the game runs. */
  showDebugInfo: boolean;
  preview?: PreviewRequest;
  /** Set while the authoring editor tests the game. Changed documents are then read from plain JSON files. */
  testOffline?: boolean;
  /** Whether packaged files are scrambled, with `preparationKey` as the key. */
  needsPreparation?: boolean;
  preparationKey?: number[];
}

/** Returns the authoring editor's request for a preview, or null after a click has ended the preview. */
export function activePreview(): PreviewRequest | null {
  const { preview } = $PARAMS;
  return preview && !preview.hasEnded ? preview : null;
}

/** Returns the game's parameters. The host page can add parameters but not replace these. */
export function createParameters(fromHost: Partial<RuntimeParameters> = {}): RuntimeParameters {
  return {
    ...fromHost,
    platform: { usePlayStoreExpansionFile: false, gameIdentifier: "com.Veyla.game", isSteamOS: false },
    test: false,
    isOffline: true,
    uid: "58FFB60E8E9C3249E088ECC5976A86C0D0EB",
    resolution: { width: 1280, height: 720 },
    fontFamilies: ["Rubik-Regular", "Tallys"],
    showDebugInfo: false,
  };
}
