import { DataManager } from "../services";
import type { VariableDeclaration } from "./documents";
import { GLOBAL, PERSISTENT } from "./VariableLists";
import type { VariableContext } from "./VariableStore";

/** Type of a variable: "number", "string", "boolean" or "list". */
type Kind = string;
type Declarations = Record<string, VariableDeclaration[] | undefined>;

/** For each scope: type of the documents that declare variables, and name in warnings. */
const scopes: Record<number, { documentType: string; name: string } | undefined> = {
  [GLOBAL]: { documentType: "global_variables", name: "global" },
  [PERSISTENT]: { documentType: "persistent_variables", name: "persistent" },
};

/** Returns the variable domains that the game's documents declare, in the order of `DataManager.summaries`. */
export function declaredDomains(): string[] {
  return DataManager.getDocumentsByType("global_variables").map(({ items }) => String(items.domain ?? ""));
}

/**
 * Returns the index of a global or persistent variable by its name. An unknown variable domain counts as the first one.
 * An unknown name returns 0 and logs a warning.
 */
export function findSharedVariableIndex(
  name: string,
  kind: Kind,
  scope: number,
  domain: string | undefined,
): number {
  const { documentType = "", name: scopeName = "" } = scopes[scope] ?? {};
  const documents = DataManager.getDocumentsByType(documentType);
  const document = documents.find(({ items }) => items.domain === domain) ?? documents[0];
  const declarations = document?.items as unknown as Declarations | undefined;
  return findDeclaredIndex(declarations?.[`${kind}s`], name, `${scopeName}, ${kind}`);
}

/** Returns the index of a local variable by its name, as declared by `context.owner`. */
export function findLocalVariableIndex(name: string, kind: Kind, context: VariableContext | null): number {
  const owner = context?.owner as { sceneDocument?: { items: object } } | null | undefined;
  const declarations = (owner?.sceneDocument?.items ?? owner) as Declarations | undefined;
  return findDeclaredIndex(declarations?.[`${kind}Variables`], name, `local, ${kind}`);
}

function findDeclaredIndex(
  declarations: VariableDeclaration[] | undefined,
  name: string,
  description: string,
): number {
  const found = declarations?.find((declaration) => declaration.name === name);
  if (declarations && !found) console.warn(`Variable referenced by name not found: ${name} (${description})`);
  return found?.index ?? 0;
}
