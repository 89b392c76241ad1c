import type { ImageMapEntry } from "../components/ImageMapEntry";
import { ImageMapAction } from "../engine/platform/enumerations";
import type { StoredCommand } from "./documents";
import type { Commands } from "./walkCommands";

/** Commands that never show a text or an input box. */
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
 * Whether a scene needs message boxes or menus. If a scene first disables the menus and then only shows buttons, it
 * starts without waiting for fonts and interface pictures.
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
