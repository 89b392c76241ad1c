import { DataManager } from "../services";
import type { VariableDeclaration } from "./documents";
import type { VariableContext } from "./VariableStore";

const documentTypes = { 1: "global_variables", 2: "persistent_variables" } as Record<
  number,
  string | undefined
>;
const scopeNames = { 1: "global", 2: "persistent" } as Record<number, string | undefined>;

type Declarations = Record<string, VariableDeclaration[] | undefined>;

/**
 * The index that a name has among the declared variables of a kind ("number", "string", "boolean", "list"): of the
 * given domain, or for locals of the context's owner. An undeclared name gives 0 and a warning.
 */
export function indexOfDeclaration(
  name: string,
  type: string,
  scope: number,
  place: string | VariableContext | null | undefined,
): number {
  const documentType = documentTypes[scope];
  const declarations = documentType
    ? findDocument(documentType, place as string | undefined)?.[`${type}s`]
    : ownerDeclarations(place as VariableContext | null)?.[`${type}Variables`];
  const found = declarations?.find((declaration) => declaration.name === name);
  if (!found && declarations) {
    console.warn(`Variable referenced by name not found: ${name} (${scopeNames[scope] ?? "local"}, ${type})`);
  }
  return found?.index ?? 0;
}

/** The declarations of a domain, else those of the first. */
function findDocument(type: string, domain: string | undefined): Declarations | undefined {
  const documents = DataManager.getDocumentsByType(type);
  const document = documents.find(({ items }) => items.domain === domain) ?? documents[0];
  return document?.items as unknown as Declarations | undefined;
}

/** A scene declares its variables in its document, a common event in its record. */
function ownerDeclarations(context: VariableContext | null): Declarations | undefined {
  const owner = context?.owner as { sceneDocument?: { items: object } } | null | undefined;
  return (owner?.sceneDocument?.items ?? owner) as Declarations | undefined;
}
