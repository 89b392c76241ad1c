import { ViewState, type ViewStateNumber } from "../values/enumerations";
import { Style, type StyleDescriptor } from "./Style";

/** The names of the view states in the keys of styles. */
export const selectors: Record<string, ViewStateNumber> = {
  normal: ViewState.NORMAL,
  hover: ViewState.HOVER,
  selected: ViewState.SELECTED,
  enabled: ViewState.ENABLED,
  focused: ViewState.FOCUSED,
};

interface StyleTables {
  byId: Style[];
  byKey: Record<string, Style>;
  byName: Record<string, Style[]>;
}

/**
 * Numbers styles in their order. "ancestor:state name" is a style for `name` that follows the state of the nearest
 * ancestor with the first style; controls of either name carry it.
 */
export function createStyleTables(styles: Record<string, Style | StyleDescriptor>): StyleTables {
  const tables: StyleTables = { byId: [], byKey: {}, byName: {} };
  for (const [key, known] of Object.entries(styles)) {
    const { name, state } = parseStyleKey(key);
    // Controls hold on to the styles that are finished.
    const style =
      known instanceof Style
        ? known
        : new Style(known, tables.byId.length, selectors[state] ?? ViewState.NORMAL);
    tables.byId.push(style);
    tables.byKey[key] = style;
    addByName(tables, name, style);
  }
  for (const [key, style] of Object.entries(tables.byKey)) {
    const { name, descendant } = parseStyleKey(key);
    if (!descendant) continue;
    addByName(tables, descendant, style);
    style.target = tables.byKey[name]?.id ?? style.id;
  }
  return tables;
}

/** Of a key such as "button:focused label". */
function parseStyleKey(key: string): { name: string; state: string; descendant: string } {
  const [own = "", descendant = ""] = key.split(" ");
  const [name = "", state = ""] = own.split(":");
  return { name, state, descendant };
}

function addByName({ byName }: StyleTables, name: string, style: Style): void {
  byName[name] ??= [];
  byName[name].push(style);
}
