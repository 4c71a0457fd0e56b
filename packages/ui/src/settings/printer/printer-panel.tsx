/*
 * Draws the settings panel for one counter's printers, or a notice where the platform cannot
 * print. CounterPrinters waits for the config from usePrinters, then hands the same object to the
 * printer table and to the toggles below it. An edit travels back up as a whole new config into
 * change, which puts it in the query cache, sends it to the platform and resolves to whether it
 * was kept. Only a kept change makes the saved mark flash.
 */
import { useQueryClient } from "@tanstack/react-query";
import type { PrinterConfig } from "#shared/printing/config.ts";
import { translate } from "#ui/i18n/translate.ts";
import { RowsPending } from "#ui/kit/list/rows-pending.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { usePlatform } from "#ui/platform/context.tsx";
import { PRINT_QUERY_KEYS } from "#ui/printing/keys.ts";
import { usePrinterConfig } from "#ui/printing/printer-config.ts";
import { SettingsNotice } from "../kit/notice.tsx";
import { SettingsContent, ThisCounterOnly, TitledPanelFrame } from "../kit/panel.tsx";
import { SettingsToggleRow } from "../kit/rows.tsx";
import { useSavedFlash } from "../kit/saved.tsx";
import { SettingsSection } from "../kit/section.tsx";
import { PrintersSection } from "./printers-section.tsx";

/** The printers of this one counter. Every change is kept at once. */
export function PrinterSettingsPanel() {
  const title = translate("settings.nav.printer");
  return (
    <TitledPanelFrame title={title} actions={<ThisCounterOnly />}>
      {usePlatform().print.supported ? (
        <CounterPrinters />
      ) : (
        <SettingsNotice title={title} note={translate("settings.printer.desktopOnly")} />
      )}
    </TitledPanelFrame>
  );
}

function CounterPrinters() {
  // change takes a full config, so nothing here may call it before config has been read.
  const { config, error, refetch, change } = usePrinters();
  const [saved, flash] = useSavedFlash();
  // Without them, a change would keep nothing but itself.
  if (!config)
    return <RowsPending error={error} refetch={refetch} title={translate("settings.printer.notRead")} />;

  // Spreads the one changed field over the config of this render, so the printers and the other
  // toggle go along unchanged. The flash key is the field's name: { pageSilent: true } gives
  // "pageSilent", which the matching row compares with saved.
  const changeAfterInvoice = (changed: { autoPrintOnFinalize: boolean } | { pageSilent: boolean }) =>
    change({ ...config, ...changed }).then((kept) => kept && flash(Object.keys(changed).join()));
  return (
    <SettingsContent>
      <PrintersSection config={config} onChange={change} />
      <SettingsSection title="settings.printer.afterInvoiceSection">
        <SettingsToggleRow
          label="settings.printer.autoPrint"
          checked={config.autoPrintOnFinalize}
          onChange={(autoPrintOnFinalize) => changeAfterInvoice({ autoPrintOnFinalize })}
          saved={saved === "autoPrintOnFinalize"}
        />
        <SettingsToggleRow
          label="settings.printer.pageSilent"
          checked={config.pageSilent}
          onChange={(pageSilent) => changeAfterInvoice({ pageSilent })}
          saved={saved === "pageSilent"}
          guide="settings.printer.page-silent"
        />
        <SettingsToggleRow label="settings.printer.drawer" checked={false} inert comingSoon />
      </SettingsSection>
    </SettingsContent>
  );
}

/** This counter's printers, and how to change them: a change shows at once and is kept by the main process. */
function usePrinters() {
  const { print } = usePlatform();
  const queryClient = useQueryClient();
  const showToast = useToast();
  const { data: config, error, refetch } = usePrinterConfig();
  const queryKey = PRINT_QUERY_KEYS.printerConfig;

  // Resolves to false on a refused write instead of rejecting, so callers need no catch of their
  // own and can chain on the result.
  async function change(changed: PrinterConfig): Promise<boolean> {
    queryClient.setQueryData(queryKey, changed);
    try {
      await print.setConfig(changed);
      return true;
    } catch {
      showToast({ tone: "error", message: translate("settings.printer.notSaved") });
      // The cache still holds the change that was not kept, so the config is marked stale and read
      // again. The wait lets an active reading finish before the caller hears false.
      await queryClient.invalidateQueries({ queryKey });
      return false;
    }
  }
  return { config, error, refetch, change };
}
