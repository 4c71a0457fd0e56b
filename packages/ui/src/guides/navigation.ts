import { type GuideRow, type GuideType, guide } from "./registry.ts";

const quickCreate = (key: string, label: string, description: string) =>
  guide(`nav.sidebar.quick-create-${key}`, "button", `Quick Create → ${label}`, description);

const topBar = (control: string, type: GuideType, label: string, description: string) =>
  guide(`nav.topbar.${control}`, type, label, description);

export const navigationGuides: GuideRow[] = [
  guide("nav.sidebar.items", "nav", "Items", "Opens the list of everything the shop sells."),
  guide(
    "nav.sidebar.groups",
    "nav",
    "Properties",
    "Opens the categories, brands, tags and units of the items.",
  ),
  guide(
    "nav.sidebar.quick-create",
    "button",
    "Quick Create",
    "Lists what you can make from any screen. Only what your role may create is shown.",
  ),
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
  guide("nav.sidebar.help-support", "menu", "Help & Support", "Shows how to reach the support team."),
  guide(
    "nav.sidebar.user-card",
    "button",
    "User menu",
    "Shows who is signed in. It leads to your profile and signs you out.",
  ),
  guide("nav.sidebar.my-profile", "nav", "My Profile", "Opens your own details, password and email address."),
  topBar("new-bill-btn", "button", "New Bill", "Starts a bill on the screen that the shop bills on."),
  topBar("global-search", "button", "Search", "Opens the search for bills, items, people and expenses."),
  topBar(
    "notifications-btn",
    "button",
    "Notifications",
    "Opens the notifications. A red dot says that some are unread.",
  ),
  topBar("back-btn", "button", "Back", "Leads back to the screen above this one."),
  topBar("crumb-parent", "button", "Parent screen", "Names the screen above this one and leads back to it."),
  topBar(
    "sync-badge",
    "panel",
    "Pending sync",
    "Counts what was made on this counter and has not reached the server yet.",
  ),
  topBar(
    "branch-switcher",
    "button",
    "Branch",
    "Says which branch the screens show, and lets you look at another one or at all together.",
  ),
  topBar(
    "branch-title",
    "button",
    "Branch",
    "In place of the title: the branch that this screen shows. It can be changed here.",
  ),
  topBar("branch-menu", "menu", "Choose a branch", "Lists the branches that you work in."),
  topBar("branch-option", "button", "Branch", "Shows this branch on every screen."),
  topBar("theme-toggle", "button", "Toggle theme", "Changes between the light and the dark look."),
  topBar("sign-out-btn", "button", "Sign out", "Ends your session on this counter."),
  guide(
    "nav.chrome.stale-reads-bar",
    "panel",
    "Offline since",
    "Says since when this counter has not heard from the server. Prices and stock may have changed since then; billing goes on.",
  ),
  guide("nav.sidebar.dashboard", "nav", "Dashboard", "Opens the day's figures."),
  guide("nav.sidebar.templates", "nav", "Templates", "Opens the looks of printed documents."),
  guide("nav.sidebar.settings", "nav", "Settings", "Opens the shop's settings."),
  guide(
    "nav.sidebar.collapse-toggle",
    "button",
    "Collapse or expand the sidebar",
    "Narrows the sidebar to its icons, or shows its names again.",
  ),
];
