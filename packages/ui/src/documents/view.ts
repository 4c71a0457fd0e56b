/*
 * Turns a document's data into the one object a layout reads, so that a missing field prints as an
 * empty string instead of failing. Keys are dotted texts such as "shop.name". Which of them can be
 * filled is settled by the document type and its capabilities, while custom keys depend on what
 * this document holds. Values, columns and whole blocks lean on that same availability test, so a
 * change to it moves all three.
 */
import type { DocumentData, DocumentLine } from "#shared/documents/data.ts";
import { blockBindings, templateBindings, unavailableBindings } from "#shared/templates/bindings.ts";
import type { TemplateBlock, TemplateBlockType } from "#shared/templates/blocks.ts";
import { CUSTOM_BINDING_PREFIX, CUSTOM_ROWS_BINDING, isCustomBinding } from "#shared/templates/catalog.ts";
import type { TemplateDefinition } from "#shared/templates/definition.ts";

export interface BindingValue {
  key: string;
  available: boolean;
  /** Empty when the document has none. */
  value: string;
}

/** A document as a layout sees it: every field that a renderer prints is read here. */
export interface DocumentView {
  data: DocumentData;
  /** Fields that get no column: the document cannot supply them, or charges no GST that they could tell of. */
  withoutColumn: ReadonlySet<string>;
  /** What the layout asks for and the document cannot supply. */
  dropped: string[];
  get(key: string): BindingValue;
  line(line: DocumentLine, key: string): string;
  isAvailable(key: string): boolean;
  blockRenders(block: TemplateBlock): boolean;
}

const SECTIONS = [
  "shop",
  "doc",
  "customer",
  "shipping",
  "supplier",
  "totals",
  "payment",
  "bank",
  "custom",
] as const;
const ALWAYS_RENDERED_BLOCK_TYPES: readonly TemplateBlockType[] = ["divider", "spacer", "text", "signature"];

// Own properties alone: a layout's {{shop.constructor}} must print nothing.
function ownText(record: object, field: string): string {
  // Numbers become text, so 0 prints as "0"; null, a boolean or a nested object gives an empty
  // string.
  const value: unknown = Object.getOwnPropertyDescriptor(record, field)?.value;
  return typeof value === "string" || typeof value === "number" ? String(value) : "";
}

export const TAX_COLUMNS = ["line.gstRate", "line.cgst", "line.sgst", "line.igst"];

/**
 * A rate of 0 still counts as taxed, because only null in both fields of every line passes. The
 * length check is needed since every() is true for an empty list, which would strip the tax
 * columns from a document without lines.
 */
const isUntaxed = ({ lines }: DocumentData) =>
  lines.length > 0 && lines.every(({ gstRate, taxableValue }) => gstRate === null && taxableValue === null);

export function documentView(data: DocumentData, definition?: TemplateDefinition): DocumentView {
  const unavailable = unavailableBindings(data.docType, data.capabilities);

  const isAvailable = (key: string) => {
    if (key === CUSTOM_ROWS_BINDING) return data.customRows.length > 0;
    if (!isCustomBinding(key)) return !unavailable.has(key);
    // A custom field found on a single line is enough, so its column stays for all lines and is
    // blank where a line lacks it.
    const field = key.slice(CUSTOM_BINDING_PREFIX.length);
    return Object.hasOwn(data.custom, field) || data.lines.some((line) => Object.hasOwn(line.custom, field));
  };

  const get = (key: string): BindingValue => {
    if (!isAvailable(key)) return { key, available: false, value: "" };
    if (key === CUSTOM_ROWS_BINDING) {
      const rows = data.customRows.map(({ label, value }) => `${label}: ${value}`);
      return { key, available: true, value: rows.join("\n") };
    }
    // Only the first dot splits: "shop.name" gives section "shop" and field "name". An unknown
    // section yields an empty value, and a key without a dot is reported as unavailable.
    const dot = key.indexOf(".");
    const section = SECTIONS.find((name) => name === key.slice(0, dot));
    const value = section ? ownText(data[section], key.slice(dot + 1)) : "";
    return { key, available: dot >= 0, value };
  };

  return {
    data,
    withoutColumn: isUntaxed(data)
      ? new Set([...unavailable, ...TAX_COLUMNS, "line.taxableValue"])
      : unavailable,
    dropped: definition
      ? [...new Set(templateBindings(definition))].filter((key) => !isAvailable(key)).sort()
      : [],
    get,
    isAvailable,
    line(line, key) {
      // Custom keys are read from the line alone, with no fallback to the document's own custom
      // fields.
      if (isCustomBinding(key)) return ownText(line.custom, key.slice(CUSTOM_BINDING_PREFIX.length));
      if (!key.startsWith("line.")) return get(key).value;
      return isAvailable(key) ? ownText(line, key.slice("line.".length)) : "";
    },
    blockRenders(block) {
      // Hidden wins over every other rule, even for the block types that otherwise always render.
      if (block.hidden) return false;
      if (ALWAYS_RENDERED_BLOCK_TYPES.includes(block.type)) return true;
      const { gst } = data.capabilities;
      if (block.type === "tax-summary") return gst && data.taxSummary.length > 0;
      if (block.type === "hsn-summary") return gst && data.hsnSummary.length > 0;
      const bindings = blockBindings(block);
      // One available binding keeps the block; it goes only when it has bindings and none can be
      // supplied.
      return bindings.length === 0 || bindings.some(isAvailable);
    },
  };
}
