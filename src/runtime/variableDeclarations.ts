import { DataManager } from "../services";
import type { VariableDeclaration } from "./documents";
import { GLOBAL, PERSISTENT } from "./VariableLists";
import type { VariableContext } from "./VariableStore";

/** "number", "string", "boolean" or "list". */
type Kind = string;
type Declarations = Record<string, VariableDeclaration[] | undefined>;

/** What declares the variables that belong to a domain, and what their scope is called. */
const scopes: Record<number, { documentType: string; name: string } | undefined> = {
  [GLOBAL]: { documentType: "global_variables", name: "global" },
  [PERSISTENT]: { documentType: "persistent_variables", name: "persistent" },
};

/** The domains of the game's documents, in their order. */
export function declaredDomains(): string[] {
  return DataManager.getDocumentsByType("global_variables").map(({ items }) => String(items.domain ?? ""));
}

/** The index declared for a name in a domain, else in the first domain. An undeclared name gives 0 and a warning. */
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

/** The same for locals. A scene declares its variables in its document, a common event in its record. */
export function findLocalVariableIndex(name: string, kind: Kind, context: VariableContext | null): number {
  const owner = context?.owner as { sceneDocument?: { items: object } } | null | undefined;
  const declarations = (owner?.sceneDocument?.items ?? owner) as Declarations | undefined;
  return findDeclaredIndex(declarations?.[`${kind}Variables`], name, `local, ${kind}`);
}

function findDeclaredIndex(
  declarations: VariableDeclaration[] | undefined,
  name: string,
  what: string,
): number {
  const found = declarations?.find((declaration) => declaration.name === name);
  if (declarations && !found) console.warn(`Variable referenced by name not found: ${name} (${what})`);
  return found?.index ?? 0;
}
