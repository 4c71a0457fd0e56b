/*
 * Draws one printer as a table row: its name and state, how it is connected, its paper, what it is
 * used for, and its buttons. The row keeps no copy of the printer. Each select and the remove
 * button work out a complete new config from the config prop with a shared helper and pass it to
 * onChange, and the row shows the new value once the parent draws it again with that config.
 * Testing and editing are only reported upwards.
 */
import {
  assignPrinterRole,
  isEntryReady,
  isRollPaper,
  PRINTER_PAPERS,
  type PrinterConfig,
  type PrinterRow,
  printerRoleFor,
  printerRoleOf,
  removePrinterEntry,
  THERMAL_WIDTHS,
  upsertPrinterEntry,
} from "#shared/printing/config.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { useKeptFocus } from "#ui/kit/button/kept-focus.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { TableCell, TableRow } from "#ui/kit/list/table.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { SettingsSelectRow } from "../kit/controls.tsx";
import { SavedMark } from "../kit/saved.tsx";
import { RowIconButton } from "../kit/table-part.tsx";
import { textOptions } from "../kit/texts.ts";

interface PrinterTableRowProps {
  row: PrinterRow;
  /**
   * The whole config, not just this row's part, because an edit here must carry the other printers
   * along.
   */
  config: PrinterConfig;
  /**
   * Gets the full config that is to replace the current one.
   */
  onChange: (config: PrinterConfig) => void;
  onEdit: () => void;
  onTest: () => void;
  /**
   * True only while this row's own printer is being tested; the parent compares ids.
   */
  testing: boolean;
  saved: boolean;
}

export function PrinterTableRow(props: PrinterTableRowProps) {
  const { row, config, onChange, onEdit, onTest, testing, saved } = props;
  const { entry } = row;
  const isNetwork = entry.connection === "network";
  // A network printer is not called missing even when row.installed is false. Any other entry that
  // is not installed gets the warning badge and faded text, and its test button is disabled.
  const isMissing = !isNetwork && !row.installed;
  // The role this kind of printer could take, whereas printerRoleOf in the select below reads the
  // one it has been given. With a role the select offers "none" and that role; without one, "none"
  // is the sole choice.
  const role = printerRoleFor(entry);
  // Disabled and loading go through useKeptFocus, and its result is spread onto the test button. A
  // printer that is missing or whose entry is not ready cannot be tested.
  const testButton = useKeptFocus({ disabled: isMissing || !isEntryReady(entry), loading: testing });

  // The options follow the connection: a network printer chooses among THERMAL_WIDTHS, others
  // among PRINTER_PAPERS. In the use select "none" stands for no role and is turned into null
  // before assignPrinterRole sees it. Editing is for network printers, and removal for entries
  // that are not installed, so an installed printer has neither button.
  return (
    <TableRow named={entry.label} className={classList(isMissing && "text-ink-off")}>
      <TableCell className="w-full max-w-0 min-w-32">
        <span className="flex items-center gap-2">
          <span className="truncate font-medium" title={entry.label}>
            {entry.label}
          </span>
          {isMissing && <ToneBadge tone="warning">{translate("settings.printer.notFound")}</ToneBadge>}
          {row.osDefault && <ToneBadge>{translate("settings.printer.osDefault")}</ToneBadge>}
          {/* Where there is room: the columns must not move under the mouse. */}
          {saved && <SavedMark />}
        </span>
        <span className="input-mono block truncate text-label text-ink-3">
          {isNetwork ? `${entry.host}:${entry.port}` : entry.device}
          {isRollPaper(entry.paper) && ` · ${translate("settings.printer.lettersOfRoll")}`}
        </span>
      </TableCell>
      <TableCell>{translate(`settings.printer.connectionOption.${entry.connection}`)}</TableCell>
      <TableCell>
        <SettingsSelectRow
          size="small"
          ariaLabel={translate("settings.printer.col.paper")}
          value={entry.paper}
          options={textOptions(isNetwork ? THERMAL_WIDTHS : PRINTER_PAPERS, "settings.printer.paperOption.")}
          onChange={(paper) => onChange(upsertPrinterEntry(config, { ...entry, paper }))}
          guide="settings.printer.paper"
        />
      </TableCell>
      <TableCell>
        <SettingsSelectRow
          size="small"
          ariaLabel={translate("settings.printer.col.useFor")}
          value={printerRoleOf(config, entry.id) ?? "none"}
          options={textOptions(role ? ["none", role] : ["none"], "settings.printer.useOption.")}
          onChange={(use) => onChange(assignPrinterRole(config, entry, use === "none" ? null : role))}
          guide="settings.printer.use-for"
        />
      </TableCell>
      <TableCell>
        <span className="flex items-center justify-end gap-1">
          <Button variant="ghost" size="sm" {...testButton} onClick={onTest} guide="settings.printer.test">
            {translate("settings.printer.test")}
          </Button>
          {isNetwork && (
            <RowIconButton
              icon="edit"
              label={translate("common.edit")}
              onClick={onEdit}
              guide="settings.printer.edit"
            />
          )}
          {!row.installed && (
            <RowIconButton
              icon="trash"
              label={translate("common.remove")}
              onClick={() => onChange(removePrinterEntry(config, entry.id))}
              guide="settings.printer.remove"
            />
          )}
        </span>
      </TableCell>
    </TableRow>
  );
}
