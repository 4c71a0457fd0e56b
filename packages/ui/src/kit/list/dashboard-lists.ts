// What the short lists of the dashboards show.

export const LOW_STOCK_CARD_LIMIT = 4;

/** The items to order first: those that are out, then those that run low. */
export function lowStockCard<Item extends { id: string }>(
  out: readonly Item[],
  low: readonly Item[],
): { item: Item; critical: boolean }[] {
  const running = low.filter((item) => !out.some((other) => other.id === item.id));
  return [
    ...out.map((item) => ({ item, critical: true })),
    ...running.map((item) => ({ item, critical: false })),
  ].slice(0, LOW_STOCK_CARD_LIMIT);
}

const TENDER_COLOURS: Readonly<Record<string, string>> = {
  cash: "var(--success-ink)",
  upi: "var(--accent)",
  card: "var(--ink-3)",
};

export function tenderColour(method: string): string {
  const name = method.toLowerCase();
  return (Object.hasOwn(TENDER_COLOURS, name) && TENDER_COLOURS[name]) || "var(--line-strong)";
}

export function paymentStateOf(total: string, amountPaid: string): "paid" | "partial" | "due" {
  if (Number(amountPaid) >= Number(total)) return "paid";
  return Number(amountPaid) > 0 ? "partial" : "due";
}

/** "AK" for "Asha Kumari Rao", "R" for "Ravi". */
export function initialsOf(name: string): string {
  const words = name.split(/\s+/).filter(Boolean).slice(0, 2);
  return words.map((word) => [...word][0]?.toUpperCase()).join("");
}
