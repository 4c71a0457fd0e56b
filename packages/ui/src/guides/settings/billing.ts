/*
 * Describes the controls of the billing settings, from drafts and edit rules to discounts,
 * charges, payments and returns. A base helper puts the common prefix before each control, and
 * three more build on it for the settings that recur from one kind of document to the next:
 * whether it may be edited, whether it may be deleted, and for how long. The finished rows are
 * spread into settingsGuides with those of the other panels. The rows only describe: the defaults
 * and conditions in their texts are prose, and changing them here changes no setting.
 */
import { type GuideRow, type GuideType, guide } from "../registry.ts";

/**
 * Every row goes through here, so all of them get the module "settings" and the screen "billing"
 * from the first two parts of the id; "allow-save-draft" becomes
 * "settings.billing.allow-save-draft". The control must be in lower case with hyphens to pass the
 * pattern in the registry's test, and must not occur twice, or building the registry throws. Label
 * and description are both plain strings, so swapping them compiles and shows only in the texts.
 */
const row = (control: string, type: GuideType, label: string, description: string) =>
  guide(`settings.billing.${control}`, type, label, description);

/**
 * The document goes into the middle of the control: "sales-return" gives
 * "settings.billing.doc-edit-sales-return-allow". The description is a parameter because the
 * conditions differ: a sales return must not have been refunded or settled, while a debit note
 * must not have been used by a payment. Invoices do not come through here; their rows are written
 * out below under ids without the "doc-edit" part, such as "allow-invoice-editing", so a change to
 * this pattern leaves them as they are.
 */
const editing = (document: string, label: string, description: string) =>
  row(`doc-edit-${document}-allow`, "input", label, description);
/**
 * The text is fixed, so it has to hold for every document passed in: the entry is reversed, the
 * number stays as a gap, and the setting starts switched off. A document that behaves otherwise
 * needs a row of its own. Payments, sales returns and purchase returns use it; purchases and
 * vouchers have rows for editing and for the window, but none for deleting. With "payment" the id
 * ends in "doc-edit-payment-delete".
 */
const deleting = (document: string, label: string) =>
  row(
    `doc-edit-${document}-delete`,
    "input",
    label,
    "The entry is reversed in the books and its number stays as a gap. Off by default.",
  );
/**
 * Pairs with the editing row of the same document, and the same word must be passed to both so
 * that their ids differ only in the ending: "voucher" gives "doc-edit-voucher-allow" and
 * "doc-edit-voucher-window". The fixed text counts the time from when the document is recorded and
 * names the same day as the default. The invoice has a separate "edit-window" row, whose text
 * counts from the issue instead.
 */
const editWindow = (document: string, label: string) =>
  row(
    `doc-edit-${document}-window`,
    "input",
    label,
    "How long after it is recorded the document can still be changed. The same day by default.",
  );

/** How bills are made, and what may be changed afterwards. */
export const billingSettingsGuides: GuideRow[] = [
  row(
    "allow-save-draft",
    "input",
    "Allow saving invoices as drafts",
    "A bill can be kept as a draft and issued later. Off by default.",
  ),
  row(
    "allow-invoice-editing",
    "input",
    "Allow editing issued invoices",
    "An issued invoice can be changed and keeps its number. Off by default: use a return or void it.",
  ),
  row(
    "edit-window",
    "input",
    "Invoice edit window",
    "How long after issue an invoice can be changed. The same day by default.",
  ),
  row(
    "allow-edit-paid",
    "input",
    "Allow editing paid invoices",
    "Also covers part-paid ones; their customer cannot change. Off by default.",
  ),
  row(
    "allow-edit-payments",
    "input",
    "Allow changing an invoice's payments",
    "The payments taken at the counter can be changed with the invoice. Receipts stay as they are.",
  ),
  editing(
    "payment",
    "Allow editing recorded payments",
    "Receipts and supplier payments can be changed and keep their number. Off by default.",
  ),
  deleting("payment", "Allow deleting recorded payments"),
  editWindow("payment", "Payment edit window"),
  editing(
    "sales-return",
    "Allow editing issued returns",
    "A return can be reopened unless it was refunded or settled. Off by default.",
  ),
  deleting("sales-return", "Allow deleting returns"),
  editWindow("sales-return", "Return edit window"),
  editing(
    "purchase-return",
    "Allow editing issued purchase returns",
    "A debit note can be reopened unless a payment used it. Off by default.",
  ),
  deleting("purchase-return", "Allow deleting purchase returns"),
  editWindow("purchase-return", "Purchase return edit window"),
  editing(
    "purchase",
    "Allow editing recorded purchases",
    "Quantities, costs and details can be put right, but not for stock that was sold or returned.",
  ),
  row(
    "doc-edit-purchase-paid",
    "input",
    "Allow editing paid purchases",
    "The total never falls below what was already paid. Off by default.",
  ),
  editWindow("purchase", "Purchase edit window"),
  editing(
    "voucher",
    "Allow editing posted vouchers",
    "Lines and narration can be changed; number and date stay. Off by default.",
  ),
  editWindow("voucher", "Voucher edit window"),
  row(
    "edit-record-mode",
    "select",
    "Edits are recorded as",
    "Correction entries, the default, show each edit as a reversal and a new posting dated the edit. Rewrite in place leaves only the Activity tab showing the change. The books balance either way.",
  ),
  row(
    "rewrite-confirm",
    "modal",
    "Rewrite edits in place",
    "Asks before ledger, statements and stock history stop showing what an edit changed.",
  ),
  row(
    "allow-discounting",
    "input",
    "Allow discounting",
    "Shows discount fields while billing. Off hides them all and keeps the other discount settings.",
  ),
  row("allow-item-discounting", "input", "Allow discounts on items", "A discount on each line of a bill."),
  row("allow-cart-discounting", "input", "Allow a discount on the bill", "A discount on the whole bill."),
  row(
    "show-whatsapp-toggle",
    "input",
    "Show the WhatsApp toggle",
    "Shows “Send on WhatsApp” while billing. On by default.",
  ),
  row(
    "allow-walk-in-credit",
    "input",
    "Allow credit sale for walk-in customers",
    "A bill can be left unpaid once a name and phone are entered. On by default.",
  ),
  row("show-pos-tabs", "input", "Show the bill tabs", "Several bills can be open at a time. On by default."),
  row(
    "keep-last-total",
    "input",
    "Keep the total on screen after saving",
    "The last total stays in sight until the next bill starts. On by default.",
  ),
  row(
    "allow-price-edit",
    "input",
    "Allow editing item prices",
    "A cashier retypes the price of a line only with this on and the user's own “Edit selling price at billing” permission. Off by default.",
  ),
  row(
    "pos-line-descriptions",
    "input",
    "Line descriptions",
    "A note can be written under each line on POS and Quick bill, and is printed.",
  ),
  row(
    "discount-limit-enforcement",
    "input",
    "Over the discount limits",
    "What happens when a discount passes its cap: nothing, a warning, or the bill cannot be saved.",
  ),
  row(
    "min-selling-price-enforcement",
    "input",
    "Below the minimum selling price",
    "What happens when a price falls below the item's minimum: nothing, a warning, or the bill cannot be saved.",
  ),
  row(
    "item-click-action",
    "select",
    "Clicking an item on a bill",
    "Opens nothing, the item's view or its editor.",
  ),
  row(
    "discount-tax-mode",
    "select",
    "Discounts apply",
    "Before tax, a discount lowers the GST. After tax, GST stays on the full price.",
  ),
  row(
    "customer-click-action",
    "select",
    "Clicking a customer on a bill",
    "Opens nothing, the customer's view or the editor.",
  ),
  row(
    "cart-columns",
    "input",
    "Cart columns",
    "Which columns a bill starts with, and in which order. Each counter can change it.",
  ),
  row(
    "default-fully-paid",
    "input",
    "Default to fully paid",
    "Fills in the whole amount as paid. On by default.",
  ),
  row(
    "default-payment-mode",
    "input",
    "Default payment mode",
    "How a bill is paid unless the customer has a mode of their own.",
  ),
  row("enable-round-off", "input", "Enable round-off", "Rounds the total of a bill to whole rupees."),
  row(
    "charge-preset-add",
    "button",
    "Add a saved charge",
    "Adds a charge that cashiers can pick, such as delivery. There can be twelve.",
  ),
  row("charge-preset-name", "input", "Charge name", "Printed on the bill."),
  row("charge-preset-amount", "input", "Charge amount", "What the charge starts with, without GST."),
  row("charge-preset-gst", "input", "Charge GST", "The GST rate of the charge."),
  row(
    "charge-preset-remove",
    "button",
    "Remove saved charge",
    "Takes the charge from the list. Bills that carry it do not change.",
  ),
  row(
    "cross-branch-returns",
    "input",
    "Take returns of other branches' invoices",
    "Off by default. The credit note and the stock belong to the branch that takes the goods; a clearing account holds what the two branches owe each other. Works only with items, customers and prices shared and both branches on one GST registration.",
  ),
  row(
    "store-credit-on-return",
    "input",
    "Offer store credit on returns",
    "The credit settles the customer's other unpaid invoices first, oldest first. The rest stays on account.",
  ),
  row(
    "require-reason-return",
    "input",
    "Require a reason for returns",
    "A return cannot be confirmed without a reason. On by default.",
  ),
  row(
    "invoice-series-enabled",
    "input",
    "Invoice series",
    "Cashiers pick the number series of a bill. Series are set up under Numbering.",
  ),
  row("manage-banks", "button", "Manage bank accounts", "Opens the shop's bank and cash accounts."),
  row("require-customer-name", "input", "Require the customer's name", "No bill is saved without a name."),
  row(
    "require-customer-phone",
    "input",
    "Require the customer's phone",
    "No bill is saved without a phone number.",
  ),
  row(
    "allow-edit-estimate-validity",
    "input",
    "Change how long an estimate holds",
    "Lets staff choose another last day on an estimate.",
  ),
  row(
    "default-notes",
    "input",
    "Usual notes",
    "Stand on new invoices and estimates; each can be changed there.",
  ),
  row(
    "default-terms",
    "input",
    "Usual terms",
    "Stand on new invoices and estimates; each can be changed there.",
  ),
];
