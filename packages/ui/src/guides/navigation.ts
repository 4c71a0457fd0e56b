/*
 * Describes the sidebar, the top bar and the offline notice that surround the screens. A small
 * helper makes the Quick Create entries, which then sit among hand-written tuples in the sidebar's
 * list. guidesOf turns each list into rows, guide makes the one for the notice, and the export
 * joins them. The catalog spreads this array last.
 */
import { type Control, type GuideRow, guide, guidesOf } from "./registry.ts";

/**
 * Makes one tuple, not a finished row, so its calls stand inside the list given to guidesOf and
 * are not spread. quickCreate("item", "New Item", ...) gives the key "quick-create-item", the kind
 * "button" and the title "Quick Create → New Item". The Control return type is needed: without it
 * TypeScript would infer a plain string array, which no longer has fixed positions. Changing the
 * prefix here renames all the entries made with it at once, but not the "quick-create" button that
 * opens their list.
 */
const quickCreate = (key: string, label: string, description: string): Control => [`quick-create-${key}`, "button", `Quick Create → ${label}`, description];

/**
 * Some rows lead to the same place from different spots, such as "quick-create-bill" and
 * "new-bill-btn", which share a description; reword both together. The keys "purchase-order",
 * "purchase" and "purchase-return" stand for ordering, receiving and sending back, so they must
 * not be mixed up.
 */
export const navigationGuides: GuideRow[] = [
  ...guidesOf("nav.sidebar", [
    ["items", "nav", "Items", "Opens the list of everything the shop sells."],
    ["groups", "nav", "Properties", "Opens the categories, brands, tags and units of the items."],
    ["quick-create", "button", "Quick Create", "Lists what you can make from any screen. Only what your role may create is shown."],
    quickCreate("item", "New Item", "Opens an empty item form."),
    quickCreate("customer", "New Customer", "Opens an empty customer form."),
    quickCreate("sales-return", "New Sales Return", "Takes goods back from a customer."),
    quickCreate("supplier", "New Supplier", "Opens an empty supplier form."),
    quickCreate("purchase-order", "New Purchase Order", "Orders goods from a supplier."),
    quickCreate("purchase", "New Purchase", "Records goods that a supplier has delivered."),
    quickCreate("purchase-return", "New Purchase Return", "Sends goods back to a supplier."),
    quickCreate("expense", "New Expense", "Records money that the shop has spent."),
    quickCreate("voucher", "New Voucher", "Records a payment, a receipt or a journal entry in the books."),
    quickCreate("account", "New Account", "Adds an account to the chart of accounts."),
    quickCreate("bill", "New Bill", "Starts a bill on the screen that the shop bills on."),
    ["help-support", "menu", "Help & Support", "Shows how to reach the support team."],
    ["user-card", "button", "User menu", "Shows who is signed in. It leads to your profile and signs you out."],
    ["my-profile", "nav", "My Profile", "Opens your own details, password and email address."],
    ["dashboard", "nav", "Dashboard", "Opens the day's figures."],
    ["templates", "nav", "Templates", "Opens the looks of printed documents."],
    ["settings", "nav", "Settings", "Opens the shop's settings."],
    ["collapse-toggle", "button", "Collapse or expand the sidebar", "Narrows the sidebar to its icons, or shows its names again."],
  ]),
  ...guidesOf("nav.topbar", [
    ["new-bill-btn", "button", "New Bill", "Starts a bill on the screen that the shop bills on."],
    ["global-search", "button", "Search", "Opens the search for bills, items, people and expenses."],
    ["notifications-btn", "button", "Notifications", "Opens the notifications. A red dot says that some are unread."],
    ["back-btn", "button", "Back", "Leads back to the screen above this one."],
    ["crumb-parent", "button", "Parent screen", "Names the screen above this one and leads back to it."],
    ["sync-badge", "panel", "Pending sync", "Counts what was made on this counter and has not reached the server yet."],
    ["branch-switcher", "button", "Branch", "Says which branch the screens show, and lets you look at another one or at all together."],
    ["branch-title", "button", "Branch", "In place of the title: the branch that this screen shows. It can be changed here."],
    ["branch-menu", "menu", "Choose a branch", "Lists the branches that you work in."],
    ["branch-option", "button", "Branch", "Shows this branch on every screen."],
    ["theme-toggle", "button", "Toggle theme", "Changes between the light and the dark look."],
    ["sign-out-btn", "button", "Sign out", "Ends your session on this counter."],
  ]),
  guide("nav.chrome.stale-reads-bar", "panel", "Offline since", "Says since when this counter has not heard from the server. Prices and stock may have changed since then; billing goes on."),
];
