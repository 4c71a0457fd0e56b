import type { TextKey } from "#ui/i18n/catalog.ts";
import { shortcutLabel } from "#ui/kit/shortcuts/labels.ts";

/** What the billing screen issues. */
export const POS_DOC_TYPES = ["invoice", "estimate"] as const;
export type PosDocType = (typeof POS_DOC_TYPES)[number];

export const POS_SEARCH_DEBOUNCE_MS = 180;

/** Read anew each time, so that a changed shortcut shows at once. */
export const POS_SHORTCUT_HINTS = {
  get search() {
    return shortcutLabel("find");
  },
  get savePrint() {
    return shortcutLabel("completePrint");
  },
  get saveOnly() {
    return shortcutLabel("complete");
  },
  discard: "Esc",
};

/** The key with which desktops lead from one part of a window to the next. */
export const PANE_KEY = "F6";

/** Widths of the cart's columns, in px at 100 % scale. */
export const POS_CART_FIXED_WIDTHS = { item: 156, qty: 60, total: 92, remove: 28 } as const;
export const POS_CART_OPTIONAL_WIDTHS = {
  hsn: 92,
  unit: 80,
  mrp: 76,
  price: 76,
  disc: 88,
  gst: 64,
  gstAmount: 76,
} as const;
export const POS_CART_CUSTOM_COLUMN_WIDTH = 88;

export const POS_CART_COLUMN_LABEL_KEYS = {
  hsn: "billing.posCart.colHsn",
  unit: "billing.pos.colUnit",
  mrp: "billing.pos.colMrp",
  price: "billing.pos.colPrice",
  disc: "billing.pos.colDisc",
  gst: "billing.pos.colGst",
  gstAmount: "billing.pos.colGstAmount",
} as const satisfies Record<keyof typeof POS_CART_OPTIONAL_WIDTHS, TextKey>;

/** The cart's least width with these optional columns. */
export const posCartWidth = (optionalWidths: readonly number[]) =>
  [...Object.values(POS_CART_FIXED_WIDTHS), ...optionalWidths].reduce((sum, width) => sum + width, 0);

/** Widths of the optional columns of the full invoice, in px at 100 % scale. */
export const INVOICE_COLUMN_WIDTHS = {
  hsn: 58,
  unit: 60,
  mrp: 96,
  price: 96,
  disc: 80,
  gst: 56,
  gstAmount: 96,
} as const;
export const INVOICE_CUSTOM_COLUMN_WIDTH = 112;

/** The side panels of the quick bill: widths in px at 100 % scale, kept under the storage key. */
export const QUICK_POS_PANELS = {
  categories: {
    storageKey: "quickpos.categories",
    defaultWidth: 152,
    min: 120,
    max: 320,
    collapsedWidth: 44,
    edge: "right",
  },
  cart: {
    storageKey: "quickpos.cart",
    defaultWidth: 268,
    min: 240,
    max: 560,
    collapsedWidth: 0,
    edge: "left",
  },
} as const;

const ACCOUNT_MASK_VISIBLE_DIGITS = 4;
const ACCOUNT_MASK_GLYPH = "•";

/** "•••• •••• 9012" */
export function maskAccountNumber(account: string): string {
  const digits = account.replace(/\s/g, "");
  if (digits.length <= ACCOUNT_MASK_VISIBLE_DIGITS) return digits;
  const group = ACCOUNT_MASK_GLYPH.repeat(4);
  return `${group} ${group} ${digits.slice(-ACCOUNT_MASK_VISIBLE_DIGITS)}`;
}
