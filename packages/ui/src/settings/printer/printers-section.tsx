/*
 * Lists the printers of the system together with those in the config, and lets the user refresh,
 * test, change, add and remove them. The rows are merged anew on each render, so they follow both
 * the system's list and the config. Edits from a row or from the network printer dialog run
 * through one change function, which flashes the saved mark on the printer concerned once the
 * parent reports the config as kept. A test page goes straight to the platform and leaves the
 * config alone.
 */
import { useState } from "react";
import { mergeInstalledPrinters, type PrinterConfig, type PrinterEntry } from "#shared/printing/config.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Spinner } from "#ui/kit/button/spinner.tsx";
import { Table, TableBody, TableHead, TableHeadCell } from "#ui/kit/list/table.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { usePlatform } from "#ui/platform/context.tsx";
import { printerErrorText } from "#ui/printing/errors.ts";
import { useSystemPrinters } from "#ui/printing/printer-config.ts";
import { useSavedFlash } from "../kit/saved.tsx";
import { SettingsSection } from "../kit/section.tsx";
import { withNetworkPrinter } from "./network-printer.ts";
import { NetworkPrinterDialog } from "./network-printer-dialog.tsx";
import { PrinterTableRow } from "./printer-table-row.tsx";

interface PrintersSectionProps {
  config: PrinterConfig;
  /**
   * Must resolve to true only if the config was kept, as the saved mark depends on it.
   */
  onChange: (config: PrinterConfig) => Promise<boolean>;
}

/**
 * Each name ends a translation key, so "paper" is headed by "settings.printer.col.paper". The
 * order must match the cells of PrinterTableRow, whose fifth cell, the buttons, gets an empty
 * heading.
 */
const COLUMNS = ["printer", "connection", "paper", "useFor"] as const;

export function PrintersSection({ config, onChange }: PrintersSectionProps) {
  const installed = useSystemPrinters();
  // Null keeps the dialog closed, "new" opens it blank, and an entry opens it on that printer.
  const [edited, setEdited] = useState<PrinterEntry | "new" | null>(null);
  const [saved, flash] = useSavedFlash();
  const [testing, test] = usePrinterTest();
  // With no system list to hand the merge runs on an empty one, so if reading the list fails, what
  // the config yields can still be shown.
  const rows = mergeInstalledPrinters(config, installed.data ?? []);

  // Flashes by printer id, so the mark appears in the row that was changed and not in the others.
  const change = (id: string, changed: PrinterConfig) => onChange(changed).then((kept) => kept && flash(id));

  // Spinner, empty note and table exclude one another. The spinner also replaces the table during
  // a refresh, as isFetching is true for later readings as well as the first.
  return (
    <SettingsSection layout="stacked" title="settings.printer.printersSection" desc="settings.printer.intro">
      <div className="flex justify-end gap-2 pt-2 pb-2">
        <Button
          variant="ghost"
          disabled={installed.isFetching}
          onClick={() => installed.refetch()}
          guide="settings.printer.refresh"
        >
          {translate("settings.printer.refresh")}
        </Button>
        <Button variant="ghost" onClick={() => setEdited("new")} guide="settings.printer.add-network">
          {translate("settings.printer.addNetwork")}
        </Button>
      </div>
      {installed.isFetching && <Spinner className="my-4" />}
      {!installed.isFetching && rows.length === 0 && (
        <p className="py-4 text-ink-2">{translate("settings.printer.noPrinters")}</p>
      )}
      {!installed.isFetching && rows.length > 0 && (
        <Table rows="tall">
          <TableHead>
            <tr>
              {COLUMNS.map((column) => (
                <TableHeadCell key={column}>{translate(`settings.printer.col.${column}`)}</TableHeadCell>
              ))}
              <TableHeadCell />
            </tr>
          </TableHead>
          <TableBody>
            {rows.map((row) => (
              <PrinterTableRow
                key={row.entry.id}
                row={row}
                config={config}
                onChange={(changed) => change(row.entry.id, changed)}
                onEdit={() => setEdited(row.entry)}
                testing={testing === row.entry.id}
                onTest={() => test(row.entry)}
                saved={saved === row.entry.id}
              />
            ))}
          </TableBody>
        </Table>
      )}
      {edited && (
        <NetworkPrinterDialog
          edited={edited === "new" ? null : edited}
          onClose={() => setEdited(null)}
          onSave={(entry) => {
            // Not awaited: the dialog closes at once, and the outcome shows later as the saved
            // mark in the printer's row.
            void change(entry.id, withNetworkPrinter(config, entry));
            setEdited(null);
          }}
        />
      )}
    </SettingsSection>
  );
}

/** The id of the printer that is being tested, and what sends a test page. */
function usePrinterTest() {
  const { print } = usePlatform();
  const showToast = useToast();
  // Holds a single id. If printer B is tested while A is still busy, the mark moves to B, and when
  // A ends it finds B's id here and leaves it.
  const [testing, setTesting] = useState<string | null>(null);

  // Does not reject when printing fails: the error becomes a toast, so a click handler can call it
  // without a catch.
  async function test(entry: PrinterEntry): Promise<void> {
    setTesting(entry.id);
    try {
      await print.test(entry);
      const message = translate("settings.printer.testSent", { printer: entry.label });
      showToast({ tone: "success", message });
    } catch (error) {
      showToast({ tone: "error", message: printerErrorText(error) });
    } finally {
      // Ends no test but its own.
      setTesting((now) => (now === entry.id ? null : now));
    }
  }
  return [testing, test] as const;
}
