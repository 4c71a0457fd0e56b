import type { Capabilities } from "#shared/documents/data.ts";
import type { TemplateBlock } from "./blocks.ts";
import { BINDING_CATALOG, type Binding, bindingByKey, requiredBindingsFor } from "./catalog.ts";
import type { TemplateDefinition, TemplateDocType } from "./definition.ts";

const TOKEN = /\{\{\s*([\w.]+)\s*\}\}/g;

export function textTokens(content: string): string[] {
  return Array.from(content.matchAll(TOKEN), ([, key = ""]) => key);
}

/** Fills a text in one pass: what a value itself holds between braces stays as it is. */
export function fillTokens(content: string, fieldText: (key: string) => string): string {
  return content.replace(TOKEN, (_, key: string) => fieldText(key));
}

/** The fields that a block reads, repeats included. */
export function blockBindings(block: TemplateBlock): string[] {
  const given = (binding: string | undefined) => (binding ? [binding] : []);
  switch (block.type) {
    case "field-list":
    case "totals":
      return block.rows.map((row) => row.binding);
    case "items-table":
      return block.table.columns.flatMap((column) => given(column.binding));
    case "amount-in-words":
    case "barcode":
      return [block.binding];
    case "qr":
      return given(block.binding ?? (block.source === "upi" ? "bank.upiQr" : undefined));
    case "image":
    case "signature":
      return given(block.binding);
    case "text":
      return textTokens(block.content);
    default:
      return [];
  }
}

/** Hidden blocks count too: a field that is placed but hidden was left out on purpose. */
export function templateBindings(definition: TemplateDefinition): string[] {
  return definition.blocks.flatMap(blockBindings);
}

/** The catalog's fields that such a document cannot fill. */
export function unavailableBindings(docType: TemplateDocType, capabilities: Capabilities): Set<string> {
  const fills = ({ docTypes, module }: Binding) =>
    docTypes.includes(docType) && (module === undefined || capabilities[module]);
  return new Set(BINDING_CATALOG.filter((binding) => !fills(binding)).map((binding) => binding.key));
}

export interface MissingBinding {
  key: string;
  label: string;
  reason: "missing-from-template";
}

/** What the document must carry and the layout does not place. A field that the shop cannot fill is not asked for. */
export function missingRequiredBindings(
  definition: TemplateDefinition,
  docType: TemplateDocType,
  capabilities: Capabilities,
): MissingBinding[] {
  const unavailable = unavailableBindings(docType, capabilities);
  const placed = new Set(templateBindings(definition));
  return requiredBindingsFor(docType)
    .filter(({ key }) => !unavailable.has(key) && !placed.has(key))
    .map(({ key, label }) => ({ key, label, reason: "missing-from-template" }));
}

const DROPPED_FIELDS_SHOWN = 6;
const DROPPED_LABEL_PREFIXES: Readonly<Record<string, string>> = {
  shop: "Your",
  customer: "Customer",
  supplier: "Supplier",
  shipping: "Shipping",
  bank: "Bank",
};

/** "Customer Phone", but "Ship to phone": a label that names its group already stays as it is. */
function fieldName(key: string): string {
  const label = bindingByKey(key)?.label;
  if (!label) return key;
  const prefix = DROPPED_LABEL_PREFIXES[key.slice(0, key.indexOf("."))];
  const namesGroup = !prefix || label.toLowerCase().startsWith(prefix.toLowerCase().slice(0, 4));
  return namesGroup ? label : `${prefix} ${label}`;
}

/** For the note about fields that were left out: the first few by name, and how many more there are. */
export function droppedFieldsSummary(keys: readonly string[]): { fields: string; more: number } {
  const names = [...new Set(keys.map(fieldName))];
  return {
    fields: names.slice(0, DROPPED_FIELDS_SHOWN).join(", "),
    more: Math.max(names.length - DROPPED_FIELDS_SHOWN, 0),
  };
}
