import type { ImageMapEntry } from "../components/ImageMapEntry";
import { ImageMapAction } from "../engine/platform/enumerations";
import type { StoredCommand } from "./documents";
import type { Commands } from "./walkCommands";

/** They neither write anything nor ask for it to be written. */
const TEXTLESS_COMMANDS = new Set([
  "gs.ChangeBooleanVariables",
  "gs.ChangeNumberVariables",
  "gs.Idle",
  "gs.JumpToLabel",
  "gs.Label",
  "gs.ResetVariables",
  "gs.ShowImageMap",
  "vn.ChangeScene",
  "vn.SetGameData",
  "vn.UIAccess",
]);

/**
 * Whether the engine's interface lies over a scene: message boxes, and the way to the menus. A screen that closes these
 * menus first and then only shows buttons does without, and waits for nothing that belongs to it: no font, no picture.
 */
export function needsInterface(commands: Commands): boolean {
  const [first] = commands ?? [];
  const opensMenus = first?.id !== "vn.UIAccess" || first.params?.generalMenu !== 0;
  return opensMenus || !commands!.every(isTextless);
}

function isTextless({ id, params = {} }: StoredCommand): boolean {
  const hotspots = (params.hotspots ?? []) as ImageMapEntry[];
  return (
    TEXTLESS_COMMANDS.has(id) &&
    hotspots.every(({ data }) => data.action !== ImageMapAction.CALL_COMMON_EVENT)
  );
}
