import { isUnionTerritory } from "#shared/documents/gst-states.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useSettings } from "./settings.ts";

/** The state's part of the GST by its right name: a union territory has one of its own. */
export function useSgstLabel(label: string): string {
  return isUnionTerritory(useSettings().company) ? translate("billing.utgst") : label;
}
