import { useQuery } from "@tanstack/react-query";
import type { CustomFieldEntity, FieldEntity } from "#shared/rules/custom-fields.ts";
import { api } from "#ui/api/endpoints.ts";

export const CUSTOM_FIELD_QUERY_KEYS = {
  entity: (entity: CustomFieldEntity) => ["custom-fields", entity],
  list: (entity: CustomFieldEntity, includeInactive: boolean) => ["custom-fields", entity, includeInactive],
} as const;

/** The fields that the shop added to a kind of record. */
export const useCustomFields = (entity: CustomFieldEntity, includeInactive = false) =>
  useQuery({
    queryKey: CUSTOM_FIELD_QUERY_KEYS.list(entity, includeInactive),
    // The endpoint names the entities that have forms; bill lines have fields without one.
    queryFn: () => api.customFields.list(entity as FieldEntity, includeInactive),
  });
