import { ViewState, type ViewStateNumber } from "../values/enumerations";
import { Style, type StyleDescriptor } from "./Style";

/** View states by their names in the keys of styles, such as "button:hover". */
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
 * Creates the styles and assigns their ids. The style "button:hover label" applies to controls with the style `label`
 * while their nearest ancestor with the style `button` is hovered. `byName` lists this style under both names.
 */
export function createStyleTables(styles: Record<string, Style | StyleDescriptor>): StyleTables {
  const tables: StyleTables = { byId: [], byKey: {}, byName: {} };
  for (const [key, known] of Object.entries(styles)) {
    const { name, state } = parseStyleKey(key);
    // Keep existing styles, because controls refer to them.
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

/** Splits the key of a style, such as "button:focused label", into its parts. */
function parseStyleKey(key: string): { name: string; state: string; descendant: string } {
  const [own = "", descendant = ""] = key.split(" ");
  const [name = "", state = ""] = own.split(":");
  return { name, state, descendant };
}

function addByName({ byName }: StyleTables, name: string, style: Style): void {
  byName[name] ??= [];
  byName[name].push(style);
}
