import { printf } from "../engine/platform/printf";
import type { VariableContext } from "../runtime/VariableStore";
import { GameManager } from "../services";

// Text codes of variables: {GN:3}, {GT:com.example.2}, {LS:Door open}. The letters are the scope and the type of the
// variable. Its number (starting at 1) or name follows, optionally after a variable domain and a dot.

const scopes: Record<string, number> = { L: 0, G: 1, P: 2 };
const kinds: Record<string, string> = { N: "number", T: "string", S: "boolean", L: "list" };

export function isVariableCode(code: string): boolean {
  return code.length === 2 && Object.hasOwn(scopes, code.charAt(0)) && Object.hasOwn(kinds, code.charAt(1));
}

/** Whether the variable of a text code contains text. */
export function isTextVariableCode(code: string): boolean {
  return code[1] === "T";
}

/** Parts of `variableText` that subclasses of the text renderer can override. */
export const variableRules = {
  /** Returns the variable domain, or 0 for the first one, and the number of the variable, starting at 1. */
  parseVariableIdentifier(
    identifier: string,
    type: string,
    scope: number,
    context?: VariableContext | null,
  ): [domain: string | 0, number: number] {
    const end = identifier.lastIndexOf(".");
    const domain = end > 0 ? identifier.slice(0, end) : 0;
    const name = identifier.slice(end + 1);
    const { variableStore } = GameManager;
    return [domain, Number(name) || variableStore.indexOfVariable(name, type, scope, domain, context) + 1];
  },

  /** Returns the selected element of a list as text. `values` is the text code's value, split at its commas. */
  createListToken(list: unknown[], [, selector]: string[], context?: VariableContext | null): string {
    return String(list[elementIndex(selector, context)] ?? "");
  },
};

/**
 * Returns the value of a variable as text. After a comma, `value` can contain a number format ("03" for at least three
 * digits) or the index of a list element.
 */
export function variableText(
  code: string,
  value: string,
  context: VariableContext | null,
  rules: typeof variableRules,
): string {
  const store = GameManager.variableStore;
  const [scope, kind] = [scopes[code.charAt(0)] ?? 0, code.charAt(1)];
  const values = kind === "N" || kind === "L" ? value.split(",") : [value];
  const [identifier = "", format] = values;
  const [domain, number] = rules.parseVariableIdentifier(identifier, kinds[kind] ?? "", scope, context);
  const variable = { scope, domain, index: number - 1 };
  switch (kind) {
    case "N": {
      const amount = store.numberValueOf(variable, context);
      return format ? printf(`%${format}d`, amount) : String(amount);
    }
    case "T":
      return store.stringValueOf(variable, context);
    case "S":
      return String(store.booleanValueOf(variable, context));
    default:
      return rules.createListToken(store.listObjectOf(variable, context), values, context);
  }
}

/** Replaces the text codes of variables with the variables' current values, by the rules of a text renderer. */
export function expandVariables(
  text: string,
  renderer: typeof variableRules & { variableContext: VariableContext | null },
): string {
  return text.replace(/\{([A-Z]{2}):([^{}]+)\}/g, (whole, code, value) =>
    isVariableCode(code) ? variableText(code, value, renderer.variableContext, renderer) : whole,
  );
}

/** Returns the index of a list element. "G:3" means the index that is stored in the third global number variable. */
function elementIndex(selector = "0", context?: VariableContext | null): number {
  const [scope = "", number] = selector.split(":");
  if (number === undefined) return Number(selector);
  const store = GameManager.variableStore;
  return store.numberValueAtIndex(scopes[scope] ?? 0, Number(number) - 1, store.domain, context);
}
