import { CUSTOMER_CHOICES } from "#ui/data/choices.ts";
import { useStaffMemberOptions } from "#ui/data/team.ts";
import { translate } from "#ui/i18n/translate.ts";

/** For whom a document is, and who made it. */
export const PEOPLE_FILTERS = {
  customerIds: {
    id: "customer",
    label: translate("billing.pos.customer"),
    source: CUSTOMER_CHOICES,
    searchLabel: translate("billing.bills.filterSearchCustomers"),
    noneLabel: translate("billing.bills.filterNoCustomers"),
  },
  createdByIds: {
    id: "created-by",
    label: translate("common.filters.createdBy"),
    useChoices: useStaffMemberOptions,
    searchLabel: translate("common.filters.searchPeople"),
  },
} as const;
