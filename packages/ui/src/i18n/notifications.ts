/** Notification feed and its alert kinds. */
export const notifications = {
  unreadLabel: "{count} unread",
  readAll: "Read all",
  errorTitle: "Could not load notifications",
  emptyTitle: "Nothing needs you",
  emptyBody: "Stock alerts and overdue payments will show up here.",
  emptyFilteredTitle: "Nothing here",
  emptyFilteredBody: "No alerts in this group right now.",
  filters: {
    all: "All",
    stock: "Stock",
    payments: "Payments",
    system: "System",
  },
  time: {
    now: "Just now",
    minutes: "{count} min ago",
    hours: "{count} hr ago",
    hoursMany: "{count} hrs ago",
    yesterday: "Yesterday",
    days: "{count} days ago",
  },
  types: {
    stockLow: {
      titleMany: "{count} items running low",
      descMany: "{name} and {more} more are below their alert level",
      titleOne: "1 item running low",
      descOne: "{name} is below its alert level",
    },
    stockExpiring: {
      descMany: "{name} and {more} more expire within {days} days",
      titleOne: "1 item expiring",
      titleMany: "{count} items expiring",
      descOne: "{name} expires within {days} days",
    },
    paymentOverdue: {
      title: "Payment overdue · {name}",
      desc: "{amount} overdue by {days} days",
      descOneDay: "{amount} overdue by 1 day",
    },
    stockOut: {
      titleOne: "1 item out of stock",
      titleMany: "{count} items out of stock",
      descOne: "{name} needs reordering",
      descMany: "{name} and {more} more need reordering",
    },
  },
};
