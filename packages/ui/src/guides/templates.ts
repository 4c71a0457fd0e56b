import { type GuideRow, type GuideType, guide } from "./registry.ts";

const row = (control: string, type: GuideType, label: string, description: string) =>
  guide(`templates.layouts.${control}`, type, label, description);

export const templatesGuides: GuideRow[] = [
  row("doc-type", "button", "Which document", "Each kind of document has a default layout of its own."),
  row("medium", "button", "Which paper", "A4 and thermal rolls have a default layout each."),
  row("list", "panel", "Layouts", "The layouts for this document on this paper."),
  row("preview-btn", "button", "Preview layout", "Shows the layout with your shop’s own details."),
  row("preview-modal", "modal", "Layout preview", "How a printed document would look."),
  row(
    "preview-dropped",
    "panel",
    "Fields left out",
    "Your shop has no value for them, so they do not print.",
  ),
  row("set-default-btn", "button", "Set as default", "Every counter prints with this layout from then on."),
  row("default-badge", "panel", "Current default", "The layout that prints unless another one is chosen."),
  row("empty", "panel", "No layout for this combination", "The standard layout is used."),
];
