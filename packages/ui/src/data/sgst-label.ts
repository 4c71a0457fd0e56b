import { isUnionTerritory } from "#shared/documents/gst-states.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useSettingsBundle } from "./settings.ts";

/** The state's part of the GST by its right name: a union territory has one of its own. */
export function useSgstLabel(label: string): string {
  const company = useSettingsBundle().data?.company;
  return company && isUnionTerritory(company) ? translate("billing.utgst") : label;
}
