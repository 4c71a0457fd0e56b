import { useQuery } from "@tanstack/react-query";
import type { CustomFieldEntity } from "#shared/rules/custom-fields.ts";
import { api } from "#ui/api/endpoints.ts";
import { FIELD_CONFIG_QUERY_KEYS } from "./field-config.ts";
import { useWrite } from "./writes.ts";

export const CUSTOM_FIELD_QUERY_KEYS = {
  entity: (entity: CustomFieldEntity) => ["custom-fields", entity],
  list: (entity: CustomFieldEntity, includeInactive: boolean) => ["custom-fields", entity, includeInactive],
} as const;

/** The fields that the shop added to a kind of record. */
export const useCustomFields = (entity: CustomFieldEntity, includeInactive = false) =>
  useQuery({
    queryKey: CUSTOM_FIELD_QUERY_KEYS.list(entity, includeInactive),
    queryFn: () => api.customFields.list(entity, includeInactive),
  });

/** A bill's form shows the fields of its lines as well. */
const changed = (entity: CustomFieldEntity) => [
  CUSTOM_FIELD_QUERY_KEYS.entity(entity),
  FIELD_CONFIG_QUERY_KEYS.config(entity === "bill_line" ? "bill" : entity),
];

type NewField = Parameters<typeof api.customFields.create>[1];
type FieldChanges = Parameters<typeof api.customFields.update>[2];

export const useCreateCustomField = (entity: CustomFieldEntity) =>
  useWrite((field: NewField) => api.customFields.create(entity, field), ...changed(entity));

export const useUpdateCustomField = (entity: CustomFieldEntity) =>
  useWrite(
    ({ id, input }: { id: string; input: FieldChanges }) => api.customFields.update(entity, id, input),
    ...changed(entity),
  );

export const useDeleteCustomField = (entity: CustomFieldEntity) =>
  useWrite((id: string) => api.customFields.delete(entity, id), ...changed(entity));
