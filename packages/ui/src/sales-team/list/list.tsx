/*
 * Describes the list of salespersons as data for listOf: texts, columns, filters, sorts and the
 * export file. The definition closes over the commission plans passed in, which name the plan in
 * each row and fill the options of the plan filter, so it has to be built again when the plans
 * change. The export columns are a separate set, passed as a function and not derived from the
 * columns on screen.
 */
import type { CommissionPlanResponse } from "#shared/commerce/commission-plans.ts";
import { ADDRESS_FIELDS } from "#shared/commerce/fields.ts";
import type { ListSalespersonsQuery, SalespersonResponse } from "#shared/commerce/salespersons.ts";
import { translate } from "#ui/i18n/translate.ts";
import { type ExportColumnDef, plainColumn } from "#ui/kit/list/list-export.ts";
import { Avatar } from "#ui/kit/record/avatar.tsx";
import { listOf } from "#ui/lists/record-list.tsx";
import { SalespersonStatusBadge } from "../status-badge.tsx";

export const SALESPERSON_LIST_ID = "salespersons";

/**
 * Heads the options of both filters, status and plan.
 */
const ALL = { value: "all", label: translate("words.all") } as const;

/** Those who are credited with bills. */
export function salespersonList(plans: readonly CommissionPlanResponse[]) {
  // A person carries only the id of a plan, so the name is looked up here. No plan, an id that is
  // not among the plans, or plans that are still an empty array all give "-". The plan column uses
  // it twice: the cell is cut off when too long, and the title holds the whole name.
  const planOf = ({ commissionPlanId }: SalespersonResponse) =>
    plans.find(({ id }) => id === commissionPlanId)?.name ?? "-";
  // The two types are given in a first, empty call because TypeScript cannot infer some type
  // arguments of a call while others are written out; the second call leaves it free to infer the
  // rest from the definition.
  return listOf<SalespersonResponse, ListSalespersonsQuery>()({
    id: SALESPERSON_LIST_ID,
    guide: "salespersons.salesperson-list",
    title: translate("nav.salespersons"),
    searchLabel: translate("salespersons.list.searchPlaceholder"),
    loadError: translate("salespersons.list.loadError"),
    empty: {
      icon: "salesman",
      title: translate("salespersons.list.empty"),
      hint: translate("salespersons.list.emptyHint"),
      noMatch: translate("salespersons.list.noResults"),
    },
    ticks: { all: translate("salespersons.list.selectAll") },
    rows: "tall",
    // Gives false for an active person, which adds no class, and the faded look for an inactive
    // one.
    rowLook: ({ status }) => status === "inactive" && "opacity-60",
    actionsWidth: 104,
    nameOf: (person) => person.name,
    lead: {
      label: translate("words.name"),
      width: 150,
      sort: "name",
      // The name is cut off when the column is too narrow, so its title repeats it in full. Only a
      // null or undefined email becomes "-"; an empty string would be shown as it is.
      cell: ({ name, email }) => (
        <div className="flex items-center gap-2">
          <Avatar name={name} />
          <div className="min-w-0">
            <div className="truncate font-medium" title={name}>
              {name}
            </div>
            <div className="truncate text-label text-ink-3">{email ?? "-"}</div>
          </div>
        </div>
      ),
    },
    columns: {
      code: {
        label: translate("salespersons.sort.code"),
        width: 60,
        look: "input-mono",
        cell: (person) => person.code,
      },
      phone: { label: translate("words.phone"), width: 96, cell: (person) => person.phone },
      plan: {
        label: translate("salespersons.form.planLabel"),
        width: 112,
        look: "truncate",
        title: planOf,
        cell: planOf,
      },
      // The server's list has neither figure yet.
      lastBill: {
        label: translate("salespersons.sort.lastBill"),
        width: 62,
        look: "text-ink-3",
        cell: () => "-",
      },
      monthSales: {
        label: translate("salespersons.list.colMonthSales"),
        width: 84,
        isAmount: true,
        look: "text-ink-3",
        cell: () => "-",
      },
      status: {
        label: translate("words.status"),
        width: 74,
        cell: (person) => <SalespersonStatusBadge status={person.status} />,
      },
    },
    filterPanel: {
      title: translate("salespersons.filter.title"),
      applyLabel: translate("salespersons.filter.apply"),
      firstRow: "status",
    },
    filters: {
      status: {
        label: translate("words.status"),
        options: [
          ALL,
          { value: "active", label: translate("words.active"), dot: "var(--success-ink)" },
          { value: "inactive", label: translate("words.inactive"), dot: "var(--ink-3)" },
        ],
      },
      planId: {
        id: "plan",
        asks: "commissionPlanId",
        isOfShop: true,
        label: translate("salespersons.filter.plan"),
        options: [ALL, ...plans.map(({ id, name }) => ({ value: id, label: name }))],
      },
    },
    // The server sorts by three of these; the others are still to come.
    sorts: [
      { field: "name", labelKey: "salespersons.sort.name", triggerLabelKey: "words.name" },
      { field: "code", labelKey: "salespersons.sort.code" },
      { key: "lastBill", field: "name", labelKey: "salespersons.sort.lastBill", inert: true },
      { key: "totalSales", field: "name", labelKey: "salespersons.sort.totalSales", inert: true },
      { field: "recent", labelKey: "words.dateAdded" },
    ],
    first: { sort: "name", order: "asc" },
    bar: { hasSortDirection: false, sortPanelWidth: 210 },
    file: { name: "salespersons", right: "reports.export", columns: exportColumns },
  });
}

/**
 * Each entry is used twice: as the field to read from the person and as part of a translation key,
 * so "email" takes its header from salespersons.form.emailLabel. A field added here needs a text
 * under such a key. The const assertion keeps the names as literal types, which the built key
 * relies on.
 */
const PLAIN_FIELDS = ["email", "joiningDate", ...ADDRESS_FIELDS] as const;

/**
 * Stands below its use in salespersonList, which works because that function reads it only when
 * called, after this module has loaded. The order here is the order of the columns handed to the
 * export.
 */
const exportColumns = (): ExportColumnDef<SalespersonResponse>[] => [
  { header: translate("salespersons.sort.code"), value: ({ code }) => code, required: true },
  { header: translate("words.name"), value: ({ name }) => name, required: true },
  { header: translate("words.phone"), value: ({ phone }) => phone, required: true },
  ...PLAIN_FIELDS.map((field) => {
    const header = translate(`salespersons.form.${field}Label`);
    // Of these fields joiningDate alone is exported as a date; the others, address fields
    // included, go out as text.
    return plainColumn(header, field, field === "joiningDate" ? "date" : "text");
  }),
  plainColumn(translate("words.notes"), "notes"),
  { header: translate("words.status"), value: ({ status }) => status, required: true },
];
