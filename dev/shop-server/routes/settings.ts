import { z } from "zod";
import { DEFAULT_HIDDEN_PURCHASE_RECEIPT_FIELDS } from "#shared/commerce/goods-receipts.ts";
import {
  CustomFieldDefResponseSchema,
  CustomFieldInputSchema,
  CustomFieldUpdateSchema,
  FieldEntitySchema,
  type FieldFormConfig,
  FieldSettingResponseSchema,
} from "#shared/rules/custom-fields.ts";
import { STARTABLE_DOCUMENTS, StartNumberingSeriesSchema } from "#shared/rules/numbering.ts";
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
import { seriesState, startSeries } from "../trade/numbers.ts";

const isSection = (key: string): key is SettingsSection => Object.hasOwn(SETTINGS_SCHEMAS, key);

const bundle = (call: Call): SettingsBundle => ({
  ...call.settings,
  company: { ...call.settings.company, ...companyAt(call.shop, call.branchId) },
});

/** Screens send a whole section or only the fields they change. */
function writeSection(call: Call): SettingsBundle {
  const key = call.param("section");
  if (!isSection(key)) throw notFound(`The settings section ${key}`);
  const { value } = call.read(z.object({ value: z.record(z.string(), z.unknown()) }));
  const { settings } = call.shop;
  const known = settings.all().find((row) => row.key === key);
  const merged = { ...(key === "security" && SETTINGS_DEFAULTS.security), ...Object(known?.value), ...value };
  settings.put({ id: known?.id ?? crypto.randomUUID(), key, value: checked(SETTINGS_SCHEMAS[key], merged) });
  if (key === "company") registerCompany(call);
  return bundle(call);
}

/** The company screen shows the main branch's registration, so what it saves is written there too. */
function registerCompany(call: Call): void {
  const { gstin, gstRegistrationType, gstFrom, state } = call.settings.company;
  const registration = call.shop.registrations.get(call.shop.branches.get(call.branchId)?.registrationId);
  if (!registration) return;
  call.shop.registrations.put({
    ...registration,
    gstin: gstin || null,
    scheme: gstin ? (gstRegistrationType ?? "regular") : "unregistered",
    gstFrom: gstFrom || null,
    state: state || null,
  });
  for (const branch of call.shop.branches.all()) call.shop.branches.touch(branch.id);
}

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
  const entity = call.param("entity");
  const atFirst = { fields: [], hidden: HIDDEN_AT_FIRST[entity] ?? [], hiddenSections: [] };
  return FieldSettingResponseSchema.parse(call.shop.fieldSettings.get(entity) ?? atFirst);
}

function customFields(call: Call, entity: string) {
  const withInactive = call.query.includeInactive === "true";
  const own = call.shop.customFields.all().filter((field) => field.entity === entity);
  return sortedBy(
    own.filter((field) => withInactive || field.isActive),
    (field) => field.sortOrder,
  );
}

function formConfig(call: Call): FieldFormConfig {
  const entity = FieldEntitySchema.parse(call.param("entity"));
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
  route("PUT /settings/{section}", "settings.global", writeSection),
  route("GET /settings/numbering/series", "shop", seriesList),
  route("POST /settings/numbering/series/start", "settings.global", (call) => {
    const { docType, startAt } = call.read(StartNumberingSeriesSchema);
    startSeries(call, docType, startAt);
    return seriesList(call);
  }),

  route(`GET ${FIELDS}`, "shop", fieldSetting),
  route(`GET ${FIELDS}/form-config`, "shop", formConfig),
  route(`PUT ${FIELDS}`, "settings.global", (call) => {
    call.shop.fieldSettings.put({ id: call.param("entity"), ...call.read(FieldSettingResponseSchema) });
    return fieldSetting(call);
  }),
  route(`GET ${FIELDS}/custom-fields`, "shop", (call) => customFields(call, call.param("entity"))),
  route(`POST ${FIELDS}/custom-fields`, "settings.global", (call) => {
    const entity = call.param("entity");
    const input = call.read(CustomFieldInputSchema);
    const isTaken = call.shop.customFields
      .all()
      .some((field) => field.entity === entity && field.key === input.key);
    if (isTaken) throw conflict("A field with this key already exists");
    const known = { isActive: true, sortOrder: 0, ...input, entity };
    return call.shop.customFields.put(newRecord(CustomFieldDefResponseSchema, known, call.time));
  }),
  route(`PATCH ${FIELDS}/custom-fields/{id}`, "settings.global", (call) => {
    const known = call.shop.customFields.find(call.param("id"));
    return call.shop.customFields.put(
      newRecord(CustomFieldDefResponseSchema, { ...known, ...call.read(CustomFieldUpdateSchema) }, call.time),
    );
  }),
  route(`DELETE ${FIELDS}/custom-fields/{id}`, "settings.global", (call) => {
    call.shop.customFields.remove(call.shop.customFields.find(call.param("id")).id);
    return { ok: true };
  }),
];
