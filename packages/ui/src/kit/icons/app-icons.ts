/*
 * Holds the path data that `Icon` draws by name, next to the tables of `baseIcons`. The constants
 * above the table are outlines that more than one entry uses, and entries that point to a base
 * picture change together with it. `satisfies` checks each drawing but keeps the exact keys, from
 * which `IconName` is built. When `Icon` merges the tables, an entry here wins over a base entry
 * of the same name, and `overrideIcons` wins over both. `categoryIcons` borrows `snIntegrations`,
 * `linkChain`, `snModules` and `loyRedeemed`, so a change to one of those also changes a category
 * picture.
 */
import { baseIcons } from "./base-icons.ts";
import { circle, type IconDrawing } from "./drawing.ts";

/**
 * Shared by `calendar` and `calendarSm`. The page runs from 2.5 to 13.5 across and 3.5 to 13.5
 * down, and the two rings start at 2, so they stick out 1.5 units above its top edge.
 */
const calendar = "M2.5 3.5h11v10h-11zM2.5 6.7h11M5.5 2v3M10.5 2v3";
/**
 * `circle` ends where it began, at (2, 8), so the hands need an absolute `M` to start afresh: from
 * (8, 4.5) down to the centre (8, 8), then out to (10.3, 9.5).
 */
const clock = `${circle(8, 8, 6)}M8 4.5V8l2.3 1.5`;
/**
 * The shackle rises from the body at y 7 to 4.8 and bends over in a half circle of radius 2.5, so
 * its top is at 2.3. The `door-locks` category has its own copy of this outline, which a change
 * here does not reach.
 */
const lock = "M3.5 7h9v7h-9zM5.5 7V4.8a2.5 2.5 0 0 1 5 0V7M8 9.8v1.4";
/**
 * The `v.01` strokes are dots: a line of almost no length still gets the round caps of `Drawing`,
 * which makes a spot as wide as the stroke, 1.5 units. With the slanted line between them they
 * form a percent sign.
 */
const gstSheet = "M3.5 2h9v12h-9zM6 11.2l4-4M6.2 7.4v.01M9.8 11v.01M6 4.8h4";
/**
 * The lower edge is torn: from (12.5, 14) it goes up to 12.6, down to 14 at x 8, up to 12.6 again
 * and back to 14. `acctReceipt` and `acctPay` add an arrow between y 4.8 and 9.8, pointing down in
 * the first and up in the second, so that space has to stay free.
 */
const bill = "M3.5 2h9v12l-2.25-1.4L8 14l-2.25-1.4L3.5 14z";

/** The pictures of settings, accounts, reports and loyalty, and of the counter's own states. */
export const appIcons = {
  ban: `${circle(8, 8, 6)}M3.8 3.8l8.4 8.4`,
  restore: "M2.8 2.8v3.7h3.7M3 6.3a5.4 5.4 0 1 1-.4 2.7",
  calendar,
  moreH: `${circle(3.5, 8, 0.4)}${circle(8, 8, 0.4)}${circle(12.5, 8, 0.4)}`,
  accounting: "M3 2.5h9.5v11h-8A1.5 1.5 0 0 1 3 12zM3 12a1.5 1.5 0 0 1 1.5-1.5h8M6 5.5h3.5",
  support: "M3 9V7.5a5 5 0 0 1 10 0V9M3 8.5h2v4H3zM11 8.5h2v4h-2zM12 12.5c0 1.2-1 1.7-3 1.7",
  wifiOff:
    "M2.5 2.5l11 11M5.4 10.4a3.9 3.9 0 0 1 3.9-.9M3 7.8a7.2 7.2 0 0 1 2.7-1.6M13 7.8a7.2 7.2 0 0 0-4.5-2.1M8 13v.01",
  stopwatchBolt: `${circle(8, 9, 5)}M6.5 1.8h3M8 1.8V4M8.7 6.6 7.2 9.2h1.9l-1.5 2.4`,
  gstDoc: gstSheet,
  authMoon: baseIcons.moon,
  authLock: lock,
  clock,
  sortArrows: "M5 13V3M2.5 5.5 5 3l2.5 2.5M11 3v10M8.5 10.5 11 13l2.5-2.5",
  importTray: "M2.5 9.5v4h11v-4M8 2.5v7M5 6.7l3 3 3-3",
  pause: "M5.5 3.5v9M10.5 3.5v9",
  recordPayment: `M14.5 7.5V4h-13v8H8${circle(7.5, 8, 1.6)}M12.2 9.8v4.4M10 12h4.4`,
  snCompany: "M2.5 6.5v7h11v-7M1.8 6.5l1.5-4h9.4l1.5 4zM6.5 13.5V10h3v3.5",
  snUsers: baseIcons.customers,
  snBilling: baseIcons.receipt,
  snModules: "M2.5 2.5H7V7H2.5zM9 2.5h4.5V7H9zM2.5 9H7v4.5H2.5zM9 9h4.5v4.5H9z",
  snInventory: baseIcons.item,
  snItemFields: "M2.5 3h11v4h-11zM2.5 10h11M2.5 13H9",
  snNotifications: baseIcons.bell,
  snTemplates: baseIcons.docTemplates,
  snIntegrations: "M6 2v3M10 2v3M4 5h8v2.5a4 4 0 0 1-8 0zM8 11.5V14",
  snWallet: "M12 5.5v-3H4A1.5 1.5 0 0 0 4 5.5h9.5v8H4A1.5 1.5 0 0 1 2.5 12V4M10.8 9.5v.01",
  snLoyalty: `${circle(8, 6, 3.8)}M5.8 9.3 4.8 14 8 12.3l3.2 1.7-1-4.7`,
  snData: "M3 4.2c0-2.3 10-2.3 10 0v7.6c0 2.3-10 2.3-10 0zM3 4.2c0 2.3 10 2.3 10 0M3 8c0 2.3 10 2.3 10 0",
  snShortcuts: "M1.5 4h13v8.5h-13zM4.2 7v.01M6.7 7v.01M9.3 7v.01M11.8 7v.01M5 9.8h6",
  snLock: lock,
  lockSmall: lock,
  saveTray: "M2.5 2.5h8.8l2.2 2.2v8.8h-11zM5.3 2.5V6h5V2.5M5 13.5v-4h6v4",
  bankCard: baseIcons.card,
  calendarSm: calendar,
  caretUp: baseIcons.chevronUp,
  acctRevenue: "M2.5 13.5h11M8 10.5v-8M5 5.5l3-3 3 3",
  acctExpense: "M2.5 13.5h11M8 2.5v8M5 7.5l3 3 3-3",
  acctProfit: "M2.5 2.5v11h11M5 10l2.7-2.7 2 2L13 6M10.5 5.5h2.7v2.7",
  acctCashBank: "M2 6.3 8 2.5l6 3.8zM4 6.3v5M8 6.3v5M12 6.3v5M2 13.5h12",
  acctJournal: "M3 2.5h10v11H3zM5.8 2.5v11M8.3 6h2.4M8.3 9h2.4",
  acctReceipt: `${bill}M8 4.8v5M6 7.8l2 2 2-2`,
  acctPay: `${bill}M8 9.8v-5M6 6.8l2-2 2 2`,
  acctLedgerLines: "M2.5 3h11v10h-11zM2.5 6.3h11M2.5 9.7h11M9.3 3v10",
  acctReportDoc: "M3.5 2h9v12h-9zM6 11V9M8 11V5.5M10 11V7.5",
  exportTray: "M2.5 9.5v4h11v-4M8 9.7v-7M5 5.5l3-3 3 3",
  clockHand: clock,
  printDoc: baseIcons.print,
  sortBars: "M2.5 4h11M2.5 8H10M2.5 12h4",
  reminderRing:
    "M4.5 11V7.3a3.5 3.5 0 0 1 7 0V11l1 1.3h-9zM7 14.3h2M1.8 6.2A5.4 5.4 0 0 1 3.8 2.6M14.2 6.2a5.4 5.4 0 0 0-2-3.6",
  shield: "M8 1.8l5 1.8V8c0 3-2 5.2-5 6.2C5 13.2 3 11 3 8V3.6zM5.8 8l1.6 1.6 3-3.2",
  checkSquare: "M2.5 2.5h11v11h-11zM5 8l2.2 2.2L11 6",
  rupeeSign: "M4.5 3h7M4.5 6h7M4.5 3H7c3.4 0 3.4 6 0 6H4.8l5.4 4.5",
  trendLineUp: "M2 11.5 6 7.5l2.5 2.5L14 4.5M10.5 4.5H14V8",
  trendLineDown: "M2 4.5l4 4L8.5 6l5.5 5.5M10.5 11.5H14V8",
  funnel: "M2.5 3h11l-4 5v5l-3-1.5V8z",
  personCard: `M1.5 3.5h13v9h-13z${circle(5.5, 6.8, 1.3)}M3.6 10.3c.3-1.1 1-1.6 1.9-1.6s1.6.5 1.9 1.6M10 6.5h2.2M10 9.5h2.2`,
  fileDoc: "M3.5 2H9l3.5 3.5V14h-9zM9 2v3.5h3.5",
  alertRound: baseIcons.alertCircle,
  rptDoc: "M3.5 2h9v12h-9zM6 5.3h4M6 8h4M6 10.7h2",
  rptSales: baseIcons.sales,
  rptReturns: baseIcons.salesReturn,
  rptPurchase: baseIcons.purchase,
  rptCustomers: baseIcons.customers,
  rptInventory: baseIcons.item,
  rptGst: gstSheet,
  linkChain:
    "M6.9 9.1a2.6 2.6 0 0 1 0-3.7l1.9-1.9a2.6 2.6 0 0 1 3.7 3.7l-1 1M9.1 6.9a2.6 2.6 0 0 1 0 3.7l-1.9 1.9a2.6 2.6 0 0 1-3.7-3.7l1-1",
  briefcase: "M2 5h12v8.5H2zM5.8 5V2.8h4.4V5M2 8.8h12",
  loyLiability:
    "M2.5 4.7c0-2 8-2 8 0s-8 2-8 0zM2.5 4.7v6.6c0 1.3 3 2 5 1.7M2.5 8c0 1.3 3 2 5 1.7M10.5 4.7v2M11 8.5a2.9 2.9 0 1 1-.01 0z",
  loyIssued: `${circle(8, 8, 6)}M8 5.3v5.4M5.3 8h5.4`,
  loyRedeemed:
    "M2.5 5.5h11v3h-11zM3.5 8.5V14h9V8.5M8 5.5V14M8 5.5c-3.2 0-3.6-3.2-1.9-3.2S8 5.5 8 5.5s.2-3.2 1.9-3.2S11.2 5.5 8 5.5z",
  loyMembers: baseIcons.customers,
} satisfies Record<string, IconDrawing>;
