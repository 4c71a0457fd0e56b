import type { CreateCustomer, CustomerResponse } from "#shared/commerce/customers.ts";
import { api } from "#ui/api/endpoints.ts";
import { ApiError, isConflict } from "#ui/api/errors.ts";
import { useFieldConfig } from "#ui/data/field-config.ts";
import { fieldRules } from "#ui/data/field-rules.ts";
import { usePriceTiers } from "#ui/data/price-tiers.ts";
import { translate } from "#ui/i18n/translate.ts";
import { lastTenDigits } from "#ui/kit/fields/phone.ts";
import { TabPill } from "#ui/kit/list/tab-pill.tsx";
import { agreesTo } from "#ui/kit/overlay/question.ts";
import { StatusPill } from "#ui/kit/record/status-pill.tsx";
import { type OpenPartyForm, PartyFormFrame, partyForm, usePartyForm } from "#ui/parties/party-form.tsx";
import { type PartyKind, useSaveParty } from "#ui/parties/use-save-party.ts";
import { CUSTOMER_PATHS } from "#ui/paths/customers.ts";
import { CustomerFormFields } from "./customer-form-fields.tsx";
import {
  CUSTOMER_FORM_DEFAULTS,
  type CustomerFormValues,
  checkCustomer,
  customerFormValues,
  customerFromForm,
} from "./customer-form-values.ts";

/** What the customer owes is read with them, and not told after a save. */
type SavedCustomer = Awaited<ReturnType<typeof createCustomer>> & { balanceDue?: string };

const GUIDE = "customers.customer-form";
const CUSTOMER: PartyKind<CustomerFormValues, CreateCustomer, SavedCustomer> = {
  section: "customers",
  guide: GUIDE,
  create: createCustomer,
  search: (phone) => api.customers.list({ search: phone }),
  get: api.customers.get,
  update: api.customers.update,
  defaults: CUSTOMER_FORM_DEFAULTS,
  toValues: customerFormValues,
  toInput: customerFromForm,
};

export const CustomerFormPage = partyForm(CUSTOMER_PATHS.list, FormOfCustomer);

function FormOfCustomer(opened: OpenPartyForm<SavedCustomer>) {
  const rules = fieldRules(useFieldConfig("customer").data);
  const shopTiers = usePriceTiers().data ?? [];
  const { form, record, frame } = usePartyForm(CUSTOMER, opened, {
    check: (values, stored, customer) =>
      checkCustomer(values, stored, rules, tiersFor(customer, shopTiers).length > 0),
    save: useSaveParty(CUSTOMER, opened.id),
    failure: "customers.form.loadError",
  });
  const isArchived = record.row?.status === "inactive";
  return (
    <PartyFormFrame
      frame={frame}
      status={
        <StatusPill
          tone={isArchived ? "archived" : "active"}
          label={translate(isArchived ? "common.record.archivedBadge" : "customers.form.statusActive")}
          title={translate("customers.form.statusInertHint")}
          guide={`${GUIDE}.status-badge`}
        />
      }
      tabs={(["Details", "Financials", "Loyalty"] as const).map((tab) => (
        <TabPill
          key={tab}
          active={tab === "Details"}
          inert={tab !== "Details"}
          label={translate(`customers.form.tab${tab}`)}
          onClick={() => {}}
          guide={`${GUIDE}.tab-${tab.toLowerCase()}`}
        />
      ))}
    >
      {() => (
        <CustomerFormFields
          form={form}
          rules={rules}
          tiers={tiersFor(record.row, shopTiers)}
          balanceDue={record.row?.balanceDue}
        />
      )}
    </PartyFormFrame>
  );
}

type Tier = { id: string; name: string };

/** The shop may have switched off the customer's own tier since; they keep it until it is changed. */
function tiersFor(customer: CustomerResponse | undefined, tiers: readonly Tier[]): readonly Tier[] {
  const { defaultPriceTierId: id, defaultPriceTierName: name } = customer ?? {};
  const isMissing = tiers.length > 0 && tiers.every((tier) => tier.id !== id);
  return id && name && isMissing ? [...tiers, { id, name }] : tiers;
}

/** A number has one customer. Who is refused for it hears whose it is, and an archived one can be taken back. */
async function createCustomer(
  customer: CreateCustomer,
  idempotencyKey: string,
): Promise<CustomerResponse & { isTakenBack?: true }> {
  try {
    return await api.customers.create({ ...customer, idempotencyKey });
  } catch (refusal) {
    if (!isConflict(refusal)) throw refusal;
    const owner = await ownerOf(customer.phone);
    if (!owner) throw refusal;
    const say = (text: "phoneTaken" | "phoneArchived") =>
      translate(`customers.form.${text}`, { name: owner.name });
    const isTakenBack =
      owner.status === "inactive" &&
      (await agreesTo({
        title: say("phoneArchived"),
        text: translate("customers.form.takeBackText"),
        yes: translate("customers.form.takeBack"),
        no: translate("common.cancel"),
      }));
    if (isTakenBack)
      return { ...(await api.customers.update(owner.id, { status: "active" })), isTakenBack: true };
    throw new ApiError(refusal.code, say("phoneTaken"), refusal.status);
  }
}

/** Nobody, where the refusal meant something else or the list cannot be read. */
async function ownerOf(phone: string): Promise<CustomerResponse | undefined> {
  const { items } = await api.customers.list({ search: phone }).catch(() => ({ items: [] }));
  return items.find((customer) => lastTenDigits(customer.phone) === phone);
}
