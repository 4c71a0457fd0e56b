import { useMutation, useQuery, useQueryClient } from "@tanstack/react-query";
import type { FieldEntity, FieldSettingResponse } from "#shared/rules/custom-fields.ts";
import { api } from "#ui/api/endpoints.ts";
import { withSetChanges } from "#ui/kit/record/changes.ts";
import { readOf, useRead } from "./reads.ts";

/** Which fields a form of this kind asks for, hides or adds. */
export const useFieldConfig = (entity: FieldEntity) => useRead(api.fields.config, entity);

export const useItemFieldConfig = () => useFieldConfig("item");

/** The setting as the shop saved it. */
export const useFieldSetting = (entity: FieldEntity) =>
  useQuery({ ...readOf(api.fields.get, entity), select: withLists });

/** Settings saved long ago lack some of the lists. */
function withLists(setting: Partial<FieldSettingResponse>) {
  const { fields = [], hidden = [], hiddenSections = [] } = setting;
  return { ...setting, fields, hidden, hiddenSections };
}

export function useSaveFieldSetting(entity: FieldEntity) {
  const queryClient = useQueryClient();
  return useMutation({
    mutationFn: async ({ before, now }: { before: FieldSettingResponse; now: FieldSettingResponse }) => {
      const stored = withLists(await api.fields.get(entity));
      const merged = (list: keyof FieldSettingResponse) =>
        withSetChanges(stored[list], before[list], now[list]);
      const hidden = merged("hidden");
      return api.fields.set(entity, {
        // Hidden by one and required by another: what is hidden cannot be asked for.
        fields: merged("fields").filter((field) => !hidden.includes(field)),
        hidden,
        hiddenSections: merged("hiddenSections"),
      });
    },
    onSuccess: (saved) => {
      queryClient.setQueryData(readOf(api.fields.get, entity).queryKey, saved);
      void queryClient.invalidateQueries(readOf(api.fields.config, entity));
    },
  });
}
