/*
 * Describes the customer list as one object: its columns, filters, sorts and export file, laid
 * over what `partyListKind` gives for customers. The display functions work out text, colour,
 * badge and classes from a single customer record. Choices for cities and tags are hooks that read
 * the facets while the panel renders, and merge in what is already chosen. Entries marked pending
 * or inert hold their place with a label, and the inert sorts borrow the field "name", which is
 * why they need a `key` of their own.
 */
import type { CustomerWithBalanceResponse, ListCustomersQuery } from "#shared/commerce/customers.ts";
import { api } from "#ui/api/endpoints.ts";
import { useRead } from "#ui/data/reads.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { formatPhone } from "#ui/kit/fields/phone.ts";
import { type ExportColumnDef, plainColumn } from "#ui/kit/list/list-export.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { customerListAvatarColor } from "#ui/lib/avatar.ts";
import { BALANCE_TONE_CLASSES, formatBalance } from "#ui/lib/money-format.ts";
import { listOf } from "#ui/lists/record-list.tsx";
import { companyColumn, partyListKind } from "#ui/parties/list-kind.tsx";

const ALL = { value: "all", label: translate("customers.filter.all") } as const;
/**
 * Each name is both the option's value and the end of its text key, so a new one needs a text
 * under `customers.filter.` with the same name.
 */
type PendingChoice = "active" | "inactive" | "archived" | "platinum" | "gold" | "silver" | "noTier";
/** Shown, and still to come. */
const pending = (...values: PendingChoice[]) =>
  values.map((value) => ({ value, label: translate(`customers.filter.${value}`), inert: true }));

/** A saved filter may name what no customer has any more: it can still be taken away. */
const choicesOf = (names: readonly string[], chosen: readonly string[]) =>
  [...new Set([...names, ...chosen])].map((name) => ({ id: name, name }));

/** Everyone whom the shop sells to by name. */
export const CUSTOMERS = listOf<CustomerWithBalanceResponse, ListCustomersQuery>()({
  ...partyListKind<CustomerWithBalanceResponse>("customers", {
    phone: ({ phone }) => formatPhone(phone),
    // The colour depends on the name alone, so a customer who is renamed may change colour.
    colour: ({ name }) => customerListAvatarColor(name),
    // It is the status "inactive" that shows the archived badge. For another status the expression
    // is `false`, which React draws as nothing.
    badge: ({ status }) =>
      status === "inactive" && <ToneBadge>{translate("common.record.archivedBadge")}</ToneBadge>,
  }),
  columns: {
    company: companyColumn(translate("words.companyGstin")),
    outstanding: {
      label: translate("words.outstanding"),
      width: 110,
      isAmount: true,
      isSortPending: true,
      // The classes and the cell's text both come from `formatBalance` with the same arguments;
      // keep them alike, or the tone may no longer fit the text. A settled balance gets its tone
      // class without the heavier font.
      look: ({ balanceDue }) => {
        const { tone } = formatBalance(balanceDue, true);
        return classList(tone !== "settled" && "font-medium", BALANCE_TONE_CLASSES[tone]);
      },
      cell: ({ balanceDue }) => formatBalance(balanceDue, true).text,
    },
    lastPurchase: pendingColumn(translate("words.lastPurchase")),
    tier: pendingColumn(translate("customers.list.colTier")),
  },
  filterPanel: { title: translate("customers.filter.title"), firstRow: "status", keepsOnClose: true },
  filters: {
    status: {
      label: translate("customers.filter.status"),
      options: [ALL, ...pending("active", "inactive", "archived")],
      isPending: true,
    },
    tier: {
      label: translate("customers.filter.tier"),
      options: [ALL, ...pending("platinum", "gold", "silver", "noTier")],
      isPending: true,
    },
    dueBand: {
      id: "outstanding",
      label: translate("customers.filter.outstanding"),
      options: [
        ALL,
        { value: "has-due", label: translate("customers.filter.hasDues") },
        { value: "overdue", label: translate("customers.filter.overdue"), inert: true },
        { value: "no-due", label: translate("customers.filter.fullyPaid") },
      ],
    },
    cities: {
      id: "city",
      label: translate("customers.filter.city"),
      // This is a hook, since it calls `useRead`, so it has to run during render and not behind a
      // condition. Before the facets come, the choices are just the names already chosen.
      useChoices: (chosen: readonly string[]) =>
        choicesOf(useRead(api.customers.facets).data?.cities ?? [], chosen),
      searchLabel: translate("customers.filter.searchCities"),
      listGuide: "city-list",
    },
    tags: {
      id: "tag",
      label: translate("customers.filter.tag"),
      // A tag is known by its name here, not by an id: two facet tags of the same name would
      // become one choice, and the filter holds names.
      useChoices: (chosen: readonly string[]) => {
        // The fallbacks cover both an answer that has not come and one without tags, so the `map`
        // below has an array to work on.
        const { tags = [] } = useRead(api.customers.facets).data ?? {};
        return choicesOf(
          tags.map(({ name }) => name),
          chosen,
        );
      },
      searchLabel: translate("customers.filter.searchTags"),
      listGuide: "tag-list",
    },
  },
  // Those on "name" beside the first are still to come.
  sorts: [
    { field: "name", labelKey: "words.name" },
    { key: "outstanding", field: "name", labelKey: "customers.sort.outstanding", inert: true },
    { key: "lastPurchase", field: "name", labelKey: "words.lastPurchase", inert: true },
    { key: "totalSpend", field: "name", labelKey: "customers.sort.totalSpend", inert: true },
    { field: "recent", labelKey: "words.dateAdded" },
  ],
  file: { name: "customers", right: "customers.export", isOfWholeShop: true, columns: customerExportColumns },
});

/** The server does not answer it yet. */
function pendingColumn(label: string) {
  // `CUSTOMERS` calls this while the module loads, above the place where it stands. That works
  // because a function declaration is hoisted; a `const` arrow function here would throw.
  return { label, width: 0, isPending: true, cell: () => null };
}

/**
 * Handed to `file.columns` as a function, so the headers are translated when it is called and not
 * when the module loads. The order of the array is the order of the definitions it returns.
 */
function customerExportColumns(): ExportColumnDef<CustomerWithBalanceResponse>[] {
  return [
    { header: translate("customers.import.colName"), value: ({ name }) => name, required: true },
    { header: translate("words.phone"), value: ({ phone }) => phone, required: true },
    plainColumn(translate("words.email"), "email"),
    plainColumn(translate("customers.import.colCompany"), "companyName"),
    plainColumn(translate("customers.import.colGstin"), "gstin"),
    {
      header: translate("customers.viewModal.priceTier"),
      // The value is the tier's name, while `field` points at the id that the record keeps for it.
      value: ({ defaultPriceTierName }) => defaultPriceTierName,
      field: "defaultPriceTierId",
    },
    {
      header: translate("customers.form.defaultPaymentMode"),
      // A customer without a payment mode gives back that empty value itself, so no text is looked
      // up under a key that ends in "null" or "undefined".
      value: ({ defaultPaymentMode: mode }) => mode && translate(`billing.pos.method.${mode}`),
      field: "defaultPaymentMode",
    },
    plainColumn(translate("customers.import.colAddress1"), "addressLine1"),
    plainColumn(translate("customers.import.colAddress2"), "addressLine2"),
    plainColumn(translate("customers.import.colArea"), "area"),
    plainColumn(translate("customers.import.colCity"), "city"),
    plainColumn(translate("customers.import.colState"), "state"),
    plainColumn(translate("customers.import.colPincode"), "pincode"),
    {
      header: translate("customers.import.colTags"),
      // The tags share one cell: "Regular" and "Local" give "Regular, Local", and a customer
      // without tags gives an empty string.
      value: ({ tags }) => tags.map(({ name }) => name).join(", "),
      field: "tags",
    },
    plainColumn(translate("customers.form.creditLimit"), "creditLimit", "money"),
    plainColumn(translate("customers.form.openingBalance"), "openingBalance", "money"),
    plainColumn(translate("words.notes"), "notes"),
    {
      header: translate("words.outstanding"),
      // The balance goes out as the record holds it, not as the text that the list's cell makes
      // with `formatBalance`; the type "money" marks it as an amount.
      value: ({ balanceDue }) => balanceDue,
      type: "money",
      required: true,
    },
  ];
}
