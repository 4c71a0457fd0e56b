/*
 * Calls for how a shop is set up: branches, GST registrations, settings, numbering series and form
 * fields. Several writes answer with the whole new state, a bundle or a list, which the caller can
 * put in place of what it held. The changes to a branch and to sharing name no answer type, so
 * those need a fresh `list`.
 */
import type {
  Branch,
  BranchList,
  CreateBranchSchema,
  CreateGstRegistrationSchema,
  UpdateBranchSchema,
  UpdateBranchSharingSchema,
  UpdateGstRegistrationSchema,
} from "#shared/commerce/branches.ts";
import type {
  CustomFieldDefResponse,
  CustomFieldEntity,
  CustomFieldInputSchema,
  CustomFieldUpdateSchema,
  FieldEntity,
  FieldFormConfig,
  FieldSettingResponse,
} from "#shared/rules/custom-fields.ts";
import type { NumberingSeriesList, StartNumberingSeriesSchema } from "#shared/rules/numbering.ts";
import type { GstRegistration } from "#shared/rules/tax-policy.ts";
import type { SettingsBundle, SettingsSection } from "#shared/settings/registry.ts";
import { get, patch, path, post, put, remove, type Sent } from "../calls.ts";
import { apiRequest } from "../client.ts";

export const branches = {
  list: () => get<BranchList>(path`/branches`),
  create: (branch: Sent<typeof CreateBranchSchema>) => post<Branch>(path`/branches`, branch),
  update: (id: string, changes: Sent<typeof UpdateBranchSchema>) => patch(path`/branches/${id}`, changes),
  updateSharing: (sharing: Sent<typeof UpdateBranchSharingSchema>) => put(path`/branches/sharing`, sharing),
};

export const gstRegistrations = {
  create: (registration: Sent<typeof CreateGstRegistrationSchema>) =>
    post<GstRegistration>(path`/gst-registrations`, registration),
  update: (id: string, changes: Sent<typeof UpdateGstRegistrationSchema>) =>
    patch<GstRegistration>(path`/gst-registrations/${id}`, changes),
};

/**
 * `get` and `getToChange` read the same address for different branches. A form that ends in
 * `update` has to start from `getToChange`; filled from `get`, it could save one branch's values
 * into another. In `update`, Section ties the value to its section, so the compiler refuses a
 * value shaped for a different one.
 */
export const settings = {
  get: () => get<SettingsBundle>(path`/settings`),
  /** As the branch has them that a write goes to, whichever one is in view. */
  getToChange: () => apiRequest<SettingsBundle>("GET", path`/settings`, undefined, "PUT"),
  /** Answers with the whole new bundle. */
  update: <Section extends SettingsSection>(section: Section, value: SettingsBundle[Section]) =>
    put<SettingsBundle>(path`/settings/${section}`, { value }),
  numberingSeries: () => get<NumberingSeriesList>(path`/settings/numbering/series`),
  // Answers with the full list of series, not only the one started, in the type `numberingSeries`
  // reads.
  startNumberingSeries: (start: Sent<typeof StartNumberingSeriesSchema>) =>
    post<NumberingSeriesList>(path`/settings/numbering/series/start`, start),
};

export const customFields = {
  // The flag is passed on only when it is true: `list(entity)` hands over null as filters, and
  // `list(entity, true)` hands over { includeInactive: true }.
  list: (entity: CustomFieldEntity, includeInactive = false) =>
    get<CustomFieldDefResponse[]>(
      path`/settings/fields/${entity}/custom-fields`,
      includeInactive ? { includeInactive } : null,
    ),
  create: (entity: CustomFieldEntity, field: Sent<typeof CustomFieldInputSchema>) =>
    post<CustomFieldDefResponse>(path`/settings/fields/${entity}/custom-fields`, field),
  update: (entity: CustomFieldEntity, fieldId: string, changes: Sent<typeof CustomFieldUpdateSchema>) =>
    patch<CustomFieldDefResponse>(path`/settings/fields/${entity}/custom-fields/${fieldId}`, changes),
  delete: (entity: CustomFieldEntity, fieldId: string) =>
    remove(path`/settings/fields/${entity}/custom-fields/${fieldId}`),
};

export const fields = {
  config: (entity: FieldEntity) => get<FieldFormConfig>(path`/settings/fields/${entity}/form-config`),
  get: (entity: FieldEntity) => get<FieldSettingResponse>(path`/settings/fields/${entity}`),
  // Takes the same type that `get` returns, so read the setting first, change what is needed and
  // pass the whole object back.
  set: (entity: FieldEntity, setting: FieldSettingResponse) =>
    put<FieldSettingResponse>(path`/settings/fields/${entity}`, setting),
};
