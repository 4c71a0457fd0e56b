/** Insights screen and insight messages. */
export const insights = {
  marginHidden: "Profit and margin insights are hidden because you do not have permission to see cost.",
  loadError: "Couldn't load your insights",
  title: "Insights",
  meta: "Everything on your dashboard, and more",
  noPermission: "You do not have permission to view insights.",
  noComparisons: "Not enough history to compare periods yet. Trends start after about two weeks of billing.",
  comparison: {
    whole: "vs {from} - {to}",
    partial: "vs {from} - {to}, same days",
    partialToday: "vs yesterday, same time",
    none: "No earlier period to compare with",
  },
  noHistory: {
    body: "Once your shop has about two weeks of billing, we can compare periods and tell you what is changing.",
    title: "Not enough history yet",
  },
  msg: {
    "money.receivables-overdue": {
      title: "{amount} is overdue by more than {days} days.",
      detail:
        "That is {share}% of everything owed to you, from {customers} customers. This is the money to chase first.",
      detailOne:
        "That is {share}% of everything owed to you, from one customer. This is the money to chase first.",
    },
    "inventory.reorder-soon": {
      titleOne: "{item} needs reordering - about {days} days of stock left.",
      title: "{count} products need reordering in the next two weeks.",
      detail: "{item} is the closest, with about {days} days left.",
    },
  },
  empty: {
    body: "Your shop is running normally for this period.",
    title: "Nothing needs your attention",
  },
  topic: {
    all: "All",
  },
  noTopic: {
    title: "Nothing to report here",
    body: "No insights for this topic in this period.",
  },
  severity: {
    attention: "Needs attention",
    watch: "Watch",
    opportunity: "Opportunities",
    good: "Good news",
  },
  action: {
    viewSales: "See item-wise sales",
    viewProfit: "See bill-wise profit",
    viewItemSales: "See item sales",
    viewItemProfit: "See item-wise profit",
    viewCategories: "See category sales",
    viewDiscounts: "See discounts",
    viewReturns: "See returns",
    viewDeadStock: "See dead stock",
    viewLowStock: "See low stock",
    reorder: "Create a purchase order",
    viewPurchases: "See purchases",
    viewSalespeople: "See sales by person",
    viewCounters: "See sales by counter",
    viewCustomers: "See customers",
    viewCustomerProfit: "See customer-wise profit",
    viewReceivables: "See receivables",
    viewPayables: "See payables",
  },
};
