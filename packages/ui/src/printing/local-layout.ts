import type { Capabilities } from "#shared/documents/data.ts";
import type { SyncTemplate, SyncTemplateLayout } from "#shared/sync/tables.ts";
import { TemplateDefinitionSchema } from "#shared/templates/definition.ts";
import { type Layout, layoutOrStandard } from "#ui/documents/render.ts";
import { NoLocalTemplateError } from "./errors.ts";

interface LocalLayout extends Layout {
  /** Why it is not the layout that the shop chose. */
  reason: string | null;
}

/** Null for a layout that this build cannot read. */
export function layoutFromTemplateRecord(
  record: SyncTemplateLayout | null | undefined,
  reason: string | null,
): LocalLayout | null {
  const definition = TemplateDefinitionSchema.safeParse(record?.definition);
  if (!record || !definition.success) return null;
  return { id: record.templateId, name: record.name, definition: definition.data, reason };
}

/** Of the layouts that the counter holds for a document, the one that prints it. */
export function pickLocalPrintLayout(
  record: Pick<SyncTemplate, "docType" | "layout" | "preset" | "fallbackReason"> | null | undefined,
  capabilities: Capabilities,
  templateId?: string | null,
): LocalLayout {
  if (!record) throw new NoLocalTemplateError();
  const preset = layoutFromTemplateRecord(record.preset, null);
  const chosen =
    preset && preset.id === templateId
      ? preset
      : (layoutFromTemplateRecord(record.layout, record.fallbackReason) ?? preset);
  if (!chosen) throw new NoLocalTemplateError();
  const layout = layoutOrStandard(chosen, preset, record.docType, capabilities);
  if (!layout) throw new NoLocalTemplateError("No layout on this counter can print this document.");
  return layout;
}
