/*
 * Gives a shop its print layouts and keeps track of which one is in use for each pairing of
 * document type and medium. seedLayouts first stores all the layouts and then passes each default
 * to assignLayout, which can also be called on its own to switch to another. For invoices and
 * estimates it also writes the template row that counters receive.
 */
import { type SyncTemplateDocType, type SyncTemplateMedium, templateSlotId } from "#shared/sync/tables.ts";
import type { Layout, Shop } from "../store.ts";
import type { seededId } from "./ids.ts";
import { rollLayout, sheetLayout } from "./templates.ts";

/** One layout for each kind of paper, and a second page layout of the invoice to choose from. */
export function seedLayouts(shop: Shop, updatedAt: string, makeId: typeof seededId): void {
  const all: Pick<Layout, "name" | "docType" | "medium" | "definition">[] = [
    {
      name: "Standard invoice",
      docType: "invoice",
      medium: "page",
      definition: sheetLayout("invoice", "A4"),
    },
    { name: "Standard receipt", docType: "invoice", medium: "thermal", definition: rollLayout("invoice") },
    {
      name: "Standard estimate",
      docType: "estimate",
      medium: "page",
      definition: sheetLayout("estimate", "A4"),
    },
    {
      name: "Estimate on the roll",
      docType: "estimate",
      medium: "thermal",
      definition: rollLayout("estimate"),
    },
    {
      name: "Standard order",
      docType: "purchase_order",
      medium: "page",
      definition: sheetLayout("purchase_order", "A4"),
    },
    {
      name: "Order on the roll",
      docType: "purchase_order",
      medium: "thermal",
      definition: rollLayout("purchase_order"),
    },
    {
      name: "Half-page invoice",
      docType: "invoice",
      medium: "page",
      definition: sheetLayout("invoice", "A5"),
    },
  ];
  for (const [index, layout] of all.entries()) {
    // All but the last are defaults, so the half-page invoice has to stay at the end; another
    // layout belongs before it. The place in the list is also the index of the id.
    const isDefault = index < all.length - 1;
    const id = makeId("layout", index);
    shop.layouts.put({
      id,
      description: null,
      scope: "global",
      isDefault,
      pinned: false,
      revision: 1,
      updatedAt,
      ...layout,
    });
  }
  // Runs once all are stored, because assignLayout looks through the others of the same type and
  // medium.
  for (const layout of shop.layouts.all()) if (layout.isDefault) assignLayout(shop, layout);
}

/** Makes a layout the default of its paper, and the one that counters hold for it. */
export function assignLayout(shop: Shop, layout: Layout): void {
  const { docType, medium } = layout;
  for (const other of shop.layouts.all()) {
    const isSlot = other.docType === docType && other.medium === medium;
    // Rewrites the whole group, so that exactly one layout in it is the default, whichever was
    // before.
    if (isSlot) shop.layouts.put({ ...other, isDefault: other.id === layout.id });
  }
  // Purchase orders end here: they have a default but no template row. The two checks also narrow
  // the types for the calls below.
  if (!isPulled(docType) || !isRollOrPage(medium)) return;
  // The preset is the first layout stored for the pairing, not the chosen one. With the half-page
  // invoice assigned, the preset is still the standard invoice.
  const preset =
    shop.layouts.all().find((other) => other.docType === docType && other.medium === medium) ?? layout;
  const held = ({ id, name, definition }: Layout) => ({ templateId: id, name, definition });
  // The id comes from the pairing alone, so a new choice replaces the row of the old one.
  const id = templateSlotId(docType, medium);
  shop.templates.put({
    id,
    docType,
    medium,
    layout: held(layout),
    preset: held(preset),
    fallbackReason: null,
  });
}

const isPulled = (docType: string): docType is SyncTemplateDocType =>
  docType === "invoice" || docType === "estimate";
const isRollOrPage = (medium: string): medium is SyncTemplateMedium =>
  medium === "page" || medium === "thermal";
