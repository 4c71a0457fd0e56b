/*
 * Keeps one row for each print slot, with the layout and its optional preset flattened into
 * columns and the definitions as JSON text. Writing checks both parts against the shared schema,
 * and reading builds the nested form again.
 */
import type { Database } from "better-sqlite3";
import { type SyncTemplate, SyncTemplateSchema } from "#shared/sync/tables.ts";
import { type PulledRow, prepareUpsert } from "../upsert.ts";

/**
 * A row as the query returns it, with both definitions still unparsed text.
 */
interface StoredTemplate
  extends Pick<SyncTemplate, "id" | "updatedAt" | "docType" | "medium" | "fallbackReason"> {
  templateId: string;
  name: string;
  definition: string;
  presetId: string | null;
  presetName: string | null;
  presetDefinition: string | null;
}

/** The print layout of each slot, with the preset that steps in when the shop's own cannot be printed. */
export function readTemplates(db: Database): SyncTemplate[] {
  return db
    .prepare<[], StoredTemplate>(
      `SELECT id, updated_at AS updatedAt, doc_type AS docType, medium, template_id AS templateId, name,
         definition, preset_id AS presetId, preset_name AS presetName, preset_definition AS presetDefinition,
         fallback_reason AS fallbackReason
       FROM templates ORDER BY id`,
    )
    .all()
    .map(({ templateId, name, definition, presetId, presetName, presetDefinition, ...slot }) => ({
      ...slot,
      layout: { templateId, name, definition: JSON.parse(definition) },
      preset:
        presetId && presetName && presetDefinition
          ? { templateId: presetId, name: presetName, definition: JSON.parse(presetDefinition) }
          : null,
    }));
}

/**
 * Only these two parts are parsed on storing, since their fields are spread over columns; the rest
 * of the row goes to the columns as it came.
 */
const { layout: Layout, preset: Preset } = SyncTemplateSchema.shape;

export function upsertTemplates(db: Database, rows: readonly PulledRow[]): void {
  const store = prepareUpsert(
    db,
    "templates",
    "id",
    `updated_at doc_type medium template_id name definition preset_id preset_name preset_definition
     fallback_reason`,
  );
  for (const row of rows) {
    const layout = Layout.parse(row.layout);
    // A preset that was not sent counts as null.
    const preset = Preset.parse(row.preset ?? null);
    // Without a preset its three columns are bound as null, so an update also clears a preset
    // stored earlier, and readTemplates gives null for it.
    store({
      ...row,
      templateId: layout.templateId,
      name: layout.name,
      definition: JSON.stringify(layout.definition),
      presetId: preset?.templateId,
      presetName: preset?.name,
      presetDefinition: preset && JSON.stringify(preset.definition),
    });
  }
}
