import { useQuery } from "@tanstack/react-query";
import type { FieldEntity } from "#shared/rules/custom-fields.ts";
import { api } from "#ui/api/endpoints.ts";

export const CUSTOM_FIELD_QUERY_KEYS = {
  entity: (entity: FieldEntity) => ["custom-fields", entity],
  list: (entity: FieldEntity, includeInactive: boolean) => ["custom-fields", entity, includeInactive],
} as const;

/** The fields that the shop added to a kind of record. */
export const useCustomFields = (entity: FieldEntity, includeInactive = false) =>
  useQuery({
    queryKey: CUSTOM_FIELD_QUERY_KEYS.list(entity, includeInactive),
    queryFn: () => api.customFields.list(entity, includeInactive),
  });
