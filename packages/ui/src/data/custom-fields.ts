import type { CustomFieldEntity } from "#shared/rules/custom-fields.ts";
import { api } from "#ui/api/endpoints.ts";
import { useRead } from "./reads.ts";
import { useWrite } from "./writes.ts";

/** The fields that the shop added to a kind of record. */
export const useCustomFields = (entity: CustomFieldEntity, includeInactive = false) =>
  useRead(api.customFields.list, entity, includeInactive);

type NewField = Parameters<typeof api.customFields.create>[1];
type FieldChanges = Parameters<typeof api.customFields.update>[2];

export const useCreateCustomField = (entity: CustomFieldEntity) =>
  useWrite((field: NewField) => api.customFields.create(entity, field), "settings");

export const useUpdateCustomField = (entity: CustomFieldEntity) =>
  useWrite(
    ({ id, input }: { id: string; input: FieldChanges }) => api.customFields.update(entity, id, input),
    "settings",
  );

export const useDeleteCustomField = (entity: CustomFieldEntity) =>
  useWrite((id: string) => api.customFields.delete(entity, id), "settings");
