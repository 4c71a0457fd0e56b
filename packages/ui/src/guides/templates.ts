/*
 * Supplies the help texts for the screen where a shop picks its print layouts, all under the
 * single screen name "templates.layouts".
 */
import { guidesOf } from "./registry.ts";

/**
 * The texts rest on one rule: a default belongs to a pair of document and paper, so changing it
 * for A4 leaves the one for thermal rolls alone. A pair without a layout falls to the "empty" row.
 */
export const templatesGuides = guidesOf("templates.layouts", [
  ["doc-type", "button", "Which document", "Each kind of document has a default layout of its own."],
  ["medium", "button", "Which paper", "A4 and thermal rolls have a default layout each."],
  ["list", "panel", "Layouts", "The layouts for this document on this paper."],
  ["preview-btn", "button", "Preview layout", "Shows the layout with your shop’s own details."],
  ["preview-modal", "modal", "Layout preview", "How a printed document would look."],
  ["preview-dropped", "panel", "Fields left out", "Your shop has no value for them, so they do not print."],
  ["set-default-btn", "button", "Set as default", "Every counter prints with this layout from then on."],
  ["default-badge", "panel", "Current default", "The layout that prints unless another one is chosen."],
  ["empty", "panel", "No layout for this combination", "The standard layout is used."],
]);
