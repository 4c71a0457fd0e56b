/*
 * Reads and writes the shop's settings: whole sections, numbering series and, for each kind of
 * form, its field rules and custom fields. A section write is merged over what is stored and
 * validated in full before it is put, so a refusal on the way leaves the stored row alone. The
 * company section is tied to the GST registration of the branch: companyAt is laid over it on
 * reading, and registerCompany carries a save back. Saving field rules answers through
 * fieldSetting, so the screen gets the same view as from a read.
 */
import { isDeepStrictEqual } from "node:util";
import { z } from "zod";
import { ExpenseFieldsSettingSchema } from "#shared/accounting/expenses.ts";
import { BillFieldsSettingSchema } from "#shared/commerce/bills.ts";
import { Gstin, type GstRegistration } from "#shared/commerce/branches.ts";
import { CustomerFieldsSettingSchema } from "#shared/commerce/customers.ts";
import {
  DEFAULT_HIDDEN_PURCHASE_RECEIPT_FIELDS,
  PurchaseReceiptFieldsSettingSchema,
} from "#shared/commerce/deliveries.ts";
import { ItemFieldsSettingSchema } from "#shared/commerce/items.ts";
import { PurchaseOrderFieldsSettingSchema } from "#shared/commerce/purchase-orders.ts";
import { SalespersonFieldsSettingSchema } from "#shared/commerce/salespersons.ts";
import { SupplierFieldsSettingSchema } from "#shared/commerce/suppliers.ts";
import { gstStateName } from "#shared/documents/gst-states.ts";
import {
  CUSTOM_FIELD_ENTITIES,
  CustomFieldDefResponseSchema,
  CustomFieldInputSchema,
  CustomFieldUpdateSchema,
  type FieldEntity,
  FieldEntitySchema,
  type FieldFormConfig,
  type FieldSettingResponse,
  FieldSettingResponseSchema,
} from "#shared/rules/custom-fields.ts";
import {
  numberingSettingsFrom,
  STARTABLE_DOCUMENTS,
  StartNumberingSeriesSchema,
} from "#shared/rules/numbering.ts";
import {
  SETTINGS_DEFAULTS,
  SETTINGS_SCHEMAS,
  type SettingsBundle,
  type SettingsSection,
} from "#shared/settings/registry.ts";
import { type Call, checked } from "../call.ts";
import { newRecord, sortedBy } from "../engine.ts";
import { conflict, notFound } from "../refusal.ts";
import { route } from "../router.ts";
import { companyAt } from "../trade/document.ts";
import { sharedName } from "../trade/item-names.ts";
import { seriesState, startSeries } from "../trade/numbers.ts";
import { refuseTwinNumbers } from "../trade/twin-numbers.ts";

/**
 * Only the schemas' own keys count. With a plain `in` test, an inherited name such as "toString"
 * would pass as a section.
 */
const isSection = (key: string): key is SettingsSection => Object.hasOwn(SETTINGS_SCHEMAS, key);

/**
 * The registration details of the current branch win over whatever the stored company section
 * says.
 */
const bundle = (call: Call): SettingsBundle => ({
  ...call.settings,
  company: { ...call.settings.company, ...companyAt(call.shop, call.branchId) },
});

/** Screens send a whole section or only the fields they change. */
function writeSection(call: Call): SettingsBundle {
  const key = call.param("section");
  if (!isSection(key)) throw notFound(`The settings section ${key}`);
  // Who may sign in and how is part of looking after people.
  if (!(key === "security" && call.may("users.manage"))) call.refuseWithout("settings.global");
  const { value } = call.read(z.object({ value: z.record(z.string(), z.unknown()) }));
  // An empty number passes unchecked, since that is how a registration is cleared. Otherwise the
  // checked form replaces what was typed before the merge.
  if (key === "company" && value.gstin) value.gstin = checked(Gstin, value.gstin);
  // Has to come before the put: refuseSharedNames compares with the setting still in force.
  if (key === "inventory" && value.allowDuplicateItemNames === false) refuseSharedNames(call);
  const { settings } = call.shop;
  const known = settings.all().find((row) => row.key === key);
  // Later spreads win: defaults (for security only), then the stored section, then the branch's
  // registration (for company only), then the fields just sent. With {a: 1, b: 2} stored and {b:
  // 3} sent, the result is {a: 1, b: 3}. A section never saved before starts from an empty object,
  // as Object(undefined) is {}.
  const merged = {
    ...(key === "security" && SETTINGS_DEFAULTS.security),
    ...Object(known?.value),
    // The registration may have been changed beside it.
    ...(key === "company" && companyAt(call.shop, call.branchId)),
    ...value,
  };
  // The whole merged section is validated, not just the sent fields, so a partial change must also
  // fit what was already there.
  const stored = checked(SETTINGS_SCHEMAS[key], merged);
  if (key === "accounting") refuseOtherRouting(call, known?.value, stored);
  if (key === "numbering")
    refuseTwinNumbers(call, { prefix: numberingSettingsFrom(stored).formats.invoice.prefix });
  // Reusing the known id replaces the section's row; a fresh id each time would leave several rows
  // with the same key.
  settings.put({ id: known?.id ?? crypto.randomUUID(), key, value: stored });
  // Follows the put because registerCompany takes its values from call.settings rather than from
  // an argument. If the outcome is unregistered, the number is cleared in the stored section too,
  // matching the null in the registration.
  if (key === "company" && registerCompany(call)?.scheme === "unregistered") {
    const company = settings.all().find((row) => row.key === key);
    if (company) settings.change(company.id, { value: { ...Object(company.value), gstin: "" } });
  }
  return bundle(call);
}

/** Where the money of a branch goes is settled by whoever works there. */
function refuseOtherRouting(call: Call, ...settings: readonly unknown[]): void {
  // A value that is missing or doesn't parse counts as having no routing, so a first save compares
  // against an empty set.
  const [before = {}, after = {}] = settings.map(
    (value) => SETTINGS_SCHEMAS.accounting.safeParse(value).data?.moneyRouting?.branches,
  );
  // Joining both key sets also catches branches whose routing was added or dropped. Only changed
  // branches are checked: if A differs and B is equal on both sides, refuseOtherBranch is called
  // for A alone, and B may be sent along unchanged.
  for (const id of Object.keys({ ...before, ...after }))
    if (!isDeepStrictEqual(before[id], after[id])) call.refuseOtherBranch(id);
}

function refuseSharedNames({ shop, settings }: Call): void {
  // If duplicates are already forbidden there is nothing to switch off, and the search for shared
  // names is skipped.
  if (!settings.inventory.allowDuplicateItemNames) return;
  const shared = sharedName(shop);
  if (shared) throw conflict(`Two items are called “${shared}”. Give each its own name first.`);
}

/** The company screen shows the main branch's registration, so what it saves is written there too. */
function registerCompany(call: Call): GstRegistration | undefined {
  const { gstin, gstRegistrationType, gstFrom, state, compositionRate } = call.settings.company;
  // A branch without a registration ends here: undefined comes back and only the settings row has
  // been saved.
  const registration = call.shop.registrations.get(call.shop.branches.get(call.branchId)?.registrationId);
  if (!registration) return undefined;
  for (const branch of call.shop.branches.all()) call.shop.branches.touch(branch.id);
  // The screen goes on saying "unregistered" while the first number is typed.
  const isNew = gstin !== registration.gstin;
  const named = gstRegistrationType ?? "regular";
  // Three cases: no number means "unregistered" whatever type was named; a changed number sent
  // with "unregistered" becomes "regular"; an unchanged number sent with "unregistered" is a real
  // deregistration, and the number is dropped below.
  const scheme = !gstin ? "unregistered" : isNew && named === "unregistered" ? "regular" : named;
  // Spreading the old registration first keeps its id and the fields this screen doesn't handle.
  // Empty values are stored as null, and a missing state is derived from the number.
  return call.shop.registrations.put({
    ...registration,
    scheme,
    gstin: (scheme !== "unregistered" && gstin) || null,
    gstFrom: gstFrom || null,
    state: state || gstStateName(gstin ?? null),
    compositionRate: compositionRate || null,
  });
}

/** What each form may ask for and leave out. */
const FIELD_SETTINGS: Record<FieldEntity, z.ZodType<FieldSettingResponse>> = {
  item: ItemFieldsSettingSchema,
  supplier: SupplierFieldsSettingSchema,
  customer: CustomerFieldsSettingSchema,
  purchase_order: PurchaseOrderFieldsSettingSchema,
  purchase_receipt: PurchaseReceiptFieldsSettingSchema,
  expense: ExpenseFieldsSettingSchema,
  salesperson: SalespersonFieldsSettingSchema,
  bill: BillFieldsSettingSchema,
};

/**
 * Refuses an unknown entity before it is used as a key into the tables below.
 */
const entityOf = (call: Call) => checked(FieldEntitySchema, call.param("entity"));

/**
 * Reported to the form apart from the configurable required fields. Entities not listed here get
 * an empty list.
 */
const CORE_FIELDS: Partial<Record<string, string[]>> = {
  item: ["name", "sellingPrice", "unitId"],
  customer: ["name", "phone"],
  supplier: ["name"],
  salesperson: ["name", "phone"],
};

/** Not asked for until the shop wants them. */
const HIDDEN_AT_FIRST: Partial<Record<string, readonly string[]>> = {
  purchase_receipt: DEFAULT_HIDDEN_PURCHASE_RECEIPT_FIELDS,
};

function fieldSetting(call: Call) {
  const entity = entityOf(call);
  const atFirst = { fields: [], hidden: HIDDEN_AT_FIRST[entity] ?? [], hiddenSections: [] };
  // A saved row replaces the starting values outright, so fields hidden at first don't come back
  // once the shop has saved its own choice.
  return FieldSettingResponseSchema.parse(call.shop.fieldSettings.get(entity) ?? atFirst);
}

function customFields(call: Call, entity: string) {
  // Only the literal text "true" includes inactive fields; any other value, or none, leaves them
  // out.
  const withInactive = call.query.includeInactive === "true";
  const own = call.shop.customFields.all().filter((field) => field.entity === entity);
  return sortedBy(
    own.filter((field) => withInactive || field.isActive),
    (field) => field.sortOrder,
  );
}

function formConfig(call: Call): FieldFormConfig {
  const entity = entityOf(call);
  const { fields, hidden, hiddenSections } = fieldSetting(call);
  return {
    entity,
    requiredFields: fields,
    coreRequiredFields: CORE_FIELDS[entity] ?? [],
    hiddenFields: hidden,
    hiddenSections,
    customFields: customFields(call, entity),
  };
}

const seriesList = (call: Call) => ({
  branchId: call.branchId,
  items: STARTABLE_DOCUMENTS.map((docType) => seriesState(call, docType)),
});

const FIELDS = "/settings/fields/{entity}";

export const settingsRoutes = [
  route("GET /settings", "shop", bundle),
  route("PUT /settings/{section}", "shop", writeSection),
  route("GET /settings/numbering/series", "shop", seriesList),
  route("POST /settings/numbering/series/start", "settings.global", (call) => {
    const { docType, startAt } = call.read(StartNumberingSeriesSchema);
    startSeries(call, docType, startAt);
    return seriesList(call);
  }),

  route(`GET ${FIELDS}`, "shop", fieldSetting),
  route(`GET ${FIELDS}/form-config`, "shop", formConfig),
  route(`PUT ${FIELDS}`, "settings.global", (call) => {
    const entity = entityOf(call);
    // The entity doubles as the row's id, so each form has one row and a save overwrites it.
    call.shop.fieldSettings.put({ id: entity, ...call.read(FIELD_SETTINGS[entity]) });
    return fieldSetting(call);
  }),
  route(`GET ${FIELDS}/custom-fields`, "shop", (call) => customFields(call, call.param("entity"))),
  route(`POST ${FIELDS}/custom-fields`, "settings.global", (call) => {
    const entity = checked(z.enum(CUSTOM_FIELD_ENTITIES), call.param("entity"));
    const input = call.read(CustomFieldInputSchema);
    // Keys need to be unique within one entity only, so items and customers may both have a
    // "color". Inactive fields still hold on to their key.
    const isTaken = call.shop.customFields
      .all()
      .some((field) => field.entity === entity && field.key === input.key);
    if (isTaken) throw conflict("A field with this key already exists");
    // The order matters: the input may override the two defaults, but the entity comes last so
    // that the path decides it and not the body.
    const known = { isActive: true, sortOrder: 0, ...input, entity };
    return call.shop.customFields.put(newRecord(CustomFieldDefResponseSchema, known, call.time));
  }),
  route(`PATCH ${FIELDS}/custom-fields/{id}`, "settings.global", (call) => {
    const known = call.shop.customFields.find(call.param("id"));
    // Sent fields override the stored ones, and the merged whole goes through the response schema
    // again.
    return call.shop.customFields.put(
      newRecord(CustomFieldDefResponseSchema, { ...known, ...call.read(CustomFieldUpdateSchema) }, call.time),
    );
  }),
  route(`DELETE ${FIELDS}/custom-fields/{id}`, "settings.global", (call) => {
    // Takes the definition away altogether, whereas a field with isActive false can still be
    // listed with includeInactive.
    call.shop.customFields.remove(call.shop.customFields.find(call.param("id")).id);
    return { ok: true };
  }),
];
