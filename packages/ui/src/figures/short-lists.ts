// What the short lists of the dashboards show.

export const LOW_STOCK_CARD_LIMIT = 4;

/** The items to order first: those that are out, then those that run low. */
export function stockToOrder<Item extends { itemId: string }>(
  out: readonly Item[],
  low: readonly Item[],
): { item: Item; isOut: boolean }[] {
  const running = low.filter((item) => !out.some((other) => other.itemId === item.itemId));
  return [...out.map((item) => ({ item, isOut: true })), ...running.map((item) => ({ item, isOut: false }))];
}

export function paymentStateOf(total: string, amountPaid: string): "paid" | "partial" | "due" {
  if (Number(amountPaid) >= Number(total)) return "paid";
  return Number(amountPaid) > 0 ? "partial" : "due";
}
