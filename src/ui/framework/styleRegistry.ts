import { ViewState } from "../values/enumerations";
import { Style, type StyleDescriptor } from "./Style";

/** The names of the view states in the keys of styles. */
export const selectors: Record<string, number> = {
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
export function numberStyles(styles: Record<string, Style | StyleDescriptor>): StyleTables {
  const tables: StyleTables = { byId: [], byKey: {}, byName: {} };
  for (const [key, known] of Object.entries(styles)) {
    const [name, state] = key.split(" ")[0].split(":");
    // Controls hold on to the styles that are finished.
    const style =
      known instanceof Style
        ? known
        : new Style(known, tables.byId.length, selectors[state] ?? ViewState.NORMAL);
    tables.byId.push(style);
    tables.byKey[key] = style;
    file(tables, name, style);
  }
  for (const [key, style] of Object.entries(tables.byKey)) {
    const [ancestor, descendant] = key.split(" ");
    if (!descendant) continue;
    file(tables, descendant, style);
    const [ancestorName] = ancestor.split(":");
    style.target = tables.byKey[ancestorName]?.id ?? style.id;
  }
  return tables;
}

function file({ byName }: StyleTables, name: string, style: Style): void {
  byName[name] ??= [];
  byName[name].push(style);
}
