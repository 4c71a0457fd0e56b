/*
 * Counts the rows whose name has the issue `shared-name` and, as long as there are some, shows a
 * warning with their number. Whoever may change the global settings also gets a switch that saves
 * `allowDuplicateItemNames` as true in the inventory settings. The rows come in as props and
 * aren't changed here.
 */
import { errorText } from "#ui/api/errors.ts";
import { useSaveSettings } from "#ui/data/settings.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToggleSwitch } from "#ui/kit/fields/toggle-switch.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import type { BulkGridRow } from "../rows.ts";

/** Sizes of one thing that have its name: the shop may be told to take them, here and now. */
export function SharedNames({ rows }: { rows: readonly BulkGridRow[] }) {
  const toast = useToast();
  const mayChange = usePermission("settings.global");
  const { mutate, isPending } = useSaveSettings<"inventory">();
  const n = rows.filter(({ issues }) => issues?.name === "shared-name").length;
  // Stands after the hooks, since React needs them to run in the same order on every render.
  if (n === 0) return null;
  // `checked` follows the pending save, not the setting, so after a failed save the switch is off
  // again and can be tried once more.
  const allow = () =>
    mutate(
      { key: "inventory", change: () => ({ allowDuplicateItemNames: true }) },
      {
        onSuccess: () => toast({ tone: "success", message: translate("inventory.bulk.sharedNames.saved") }),
        onError: (error) => toast({ tone: "error", message: errorText(error) }),
      },
    );
  return (
    <Note tone="warning" className="m-2">
      <span className="flex flex-wrap items-center gap-2">
        {translate("inventory.bulk.sharedNames.text", { n })}
        {mayChange && (
          <ToggleSwitch
            checked={isPending}
            onChange={allow}
            label={translate("settings.inventory.allowDuplicateNames")}
          />
        )}
      </span>
    </Note>
  );
}
