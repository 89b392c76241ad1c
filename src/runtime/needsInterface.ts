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
 * Whether a scene has to wait for fonts and interface pictures before it starts. A scene that first disables the menus
 * and then only shows buttons does not wait.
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
