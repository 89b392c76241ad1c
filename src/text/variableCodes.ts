import { printf } from "../engine/platform/printf";
import type { VariableContext, VariableReference } from "../runtime/VariableStore";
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

/**
 * Returns the value of a variable as text. After a comma, `value` can contain a number format ("03" for at least three
 * digits) or the index of a list element.
 */
export function variableText(code: string, value: string, context?: VariableContext | null): string {
  const store = GameManager.variableStore;
  const [scope, kind] = [code.charAt(0), code.charAt(1)];
  const hasOption = kind === "N" || kind === "L";
  const [identifier = "", option] = hasOption ? value.split(",") : [value];
  const variable = findVariable(identifier, kinds[kind] ?? "", scopes[scope] ?? 0, context);
  switch (kind) {
    case "N": {
      const number = store.numberValueOf(variable, context);
      return option ? printf(`%${option}d`, number) : String(number);
    }
    case "T":
      return store.stringValueOf(variable, context);
    case "S":
      return String(store.booleanValueOf(variable, context));
    default:
      return String(store.listObjectOf(variable, context)[elementIndex(option, context)] ?? "");
  }
}

/** Replaces the text codes of variables with the variables' current values. */
export function expandVariables(text: string, context: VariableContext | null): string {
  return text.replace(/\{([A-Z]{2}):([^{}]+)\}/g, (whole, code, value) =>
    isVariableCode(code) ? variableText(code, value, context) : whole,
  );
}

function findVariable(
  identifier: string,
  kind: string,
  scope: number,
  context?: VariableContext | null,
): VariableReference {
  const end = identifier.lastIndexOf(".");
  const domain = end > 0 ? identifier.slice(0, end) : undefined;
  const name = identifier.slice(end + 1);
  const number = Number(name);
  const index = number
    ? number - 1
    : GameManager.variableStore.indexOfVariable(name, kind, scope, domain, context);
  return { scope, domain, index };
}

/** Returns the index of a list element. "G:3" means the index that is stored in the third global number variable. */
function elementIndex(selector = "0", context?: VariableContext | null): number {
  const [scope = "", number] = selector.split(":");
  if (number === undefined) return Number(selector);
  const store = GameManager.variableStore;
  return store.numberValueAtIndex(scopes[scope] ?? 0, Number(number) - 1, store.domain, context);
}
