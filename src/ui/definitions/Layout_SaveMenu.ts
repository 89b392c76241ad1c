import { formula } from "../../runtime/Formula";
import type { UIDescriptor } from "../framework/descriptors";
import { rowOf } from "./rowOf";
import type { ScreenSize } from "./ScreenSize";
import { slotMenu } from "./slotMenu";

/** Menu that stores the game captured by `prepareSaveGame` in the tapped slot. */
export function Layout_SaveMenu(screen: ScreenSize): UIDescriptor {
  return slotMenu(screen, { lcId: "17B8950C477FA042C418D7A591445017623C", defaultText: "Save Game" }, [
    { name: "saveGame", params: { slot: formula((area) => rowOf(area)?.index) } },
    { name: "fullRefreshObject", params: formula(rowOf) },
  ]);
}
