/*
 * Renders a document with a chosen layout as HTML, thermal operations or plain text, and decides
 * beforehand which layout may be used. The two functions do not call each other: renderTemplate
 * checks no required fields, so a caller that needs that check has to run layoutOrStandard first.
 */
import type { Capabilities, DocumentData } from "#shared/documents/data.ts";
import type { ThermalWidth } from "#shared/printing/config.ts";
import type { RenderFormat, RenderResult } from "#shared/printing/payloads.ts";
import { missingRequiredBindings } from "#shared/templates/bindings.ts";
import type { TemplateDefinition, TemplateDocType } from "#shared/templates/definition.ts";
import { withIgst } from "./igst-places.ts";
import { renderDocumentHtml } from "./page/document.ts";
import { thermalOpsToText } from "./thermal/picture.ts";
import { renderThermalOps } from "./thermal/render.ts";

export interface Layout {
  id: string;
  name: string;
  definition: TemplateDefinition;
}

export function renderTemplate(
  template: Layout,
  data: DocumentData,
  { format, thermalWidth }: { format: RenderFormat; thermalWidth?: ThermalWidth | undefined },
): RenderResult {
  const { id: templateId, name: templateName } = template;
  // Done before the formats part, so that page and thermal output start from the same adjusted
  // definition.
  const definition = withIgst(template.definition, data);
  if (format === "html") {
    const { html, dropped } = renderDocumentHtml(definition, data);
    return { format, templateId, templateName, body: html, droppedBindings: dropped };
  }
  // A width given by the caller wins over the layout's own.
  const ops = renderThermalOps(definition, data, thermalWidth ?? definition.thermal.width);
  const result = { format, templateId, templateName, droppedBindings: ops.dropped };
  // Operations travel in ops with an empty body; for text the same operations are turned into the
  // body.
  return format === "thermal-ops" ? { ...result, body: "", ops } : { ...result, body: thermalOpsToText(ops) };
}

/**
 * The layout, or the standard one with the reason where it lacks a field that the document must carry. Null when
 * neither can print the document.
 */
export function layoutOrStandard<Chosen extends Layout>(
  layout: Chosen,
  preset: Chosen | null,
  docType: TemplateDocType,
  capabilities: Capabilities,
): Chosen | (Chosen & { reason: string }) | null {
  const missingFrom = ({ definition }: Layout) => missingRequiredBindings(definition, docType, capabilities);
  const missing = missingFrom(layout);
  if (missing.length === 0) return layout;
  // A preset that is the same layout, or lacks a required field itself, would not help, so the
  // result is null.
  if (!preset || preset.id === layout.id || missingFrom(preset).length > 0) return null;
  const labels = missing.map(({ label }) => label).join(", ");
  const reason = `The assigned layout is missing ${labels}, which this document must carry, so the standard layout was used.`;
  // The result carries the preset's id and name, not those of the assigned layout; the reason
  // tells it from a layout that passed.
  return { ...preset, reason };
}
