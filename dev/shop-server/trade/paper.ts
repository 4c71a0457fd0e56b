import type { RenderFormat, RenderResult, ThermalOp } from "#shared/printing/payloads.ts";
import type { CompanyProfile } from "#shared/settings/company.ts";
import type { Layout } from "../store.ts";

const COLUMNS = 48;

export interface PlainDocument {
  title: string;
  number: string;
  date: string;
  party: string | null;
  lines: { name: string; quantity: string; amount: string }[];
  total: string;
}

const pair = (left: string, right: string) =>
  left.slice(0, COLUMNS - right.length - 1).padEnd(COLUMNS - right.length) + right;

function textOf(company: CompanyProfile, document: PlainDocument): string[] {
  return [
    company.businessName ?? "",
    document.title,
    pair(document.number, document.date),
    ...(document.party ? [document.party] : []),
    "-".repeat(COLUMNS),
    ...document.lines.map((line) => pair(`${line.name} x${line.quantity}`, line.amount)),
    "-".repeat(COLUMNS),
    pair("Total", document.total),
  ];
}

const escaped = (text: string) => text.replace(/[&<>]/g, (sign) => `&#${sign.charCodeAt(0)};`);

/** The document in plain lines: the real server lays it out by the template. */
export function plainPaper(
  layout: Pick<Layout, "id" | "name">,
  format: RenderFormat,
  company: CompanyProfile,
  document: PlainDocument,
): RenderResult {
  const lines = textOf(company, document);
  const known = { format, templateId: layout.id, templateName: layout.name, droppedBindings: [] };
  if (format === "thermal-text") return { ...known, body: lines.join("\n") };
  if (format === "html") {
    const body = `<!doctype html><meta charset="utf-8"><pre>${escaped(lines.join("\n"))}</pre>`;
    return { ...known, body };
  }
  const ops: ThermalOp[] = [
    ...lines.map((text) => ({ kind: "line" as const, text })),
    { kind: "feed", count: 4 },
    { kind: "cut" },
  ];
  return { ...known, body: "", ops: { ops, columns: COLUMNS, dropped: [], skipped: [] } };
}
