/*
 * Asks for the name, address, port and paper width of a network printer, to add one or edit one.
 * The fields are kept as typed, and each render tries to build a printer entry from them. Saving
 * is possible only while that succeeds, and it hands the finished entry to the caller, which does
 * the storing.
 */
import { useState } from "react";
import {
  DEFAULT_PRINTER_PORT,
  isRollPaper,
  type PrinterEntry,
  THERMAL_WIDTHS,
} from "#shared/printing/config.ts";
import { translate } from "#ui/i18n/translate.ts";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { SegmentedControl } from "#ui/kit/fields/segmented-control.tsx";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { FormDialog } from "#ui/kit/overlay/form-dialog.tsx";
import { textOptions } from "../kit/texts.ts";
import { type NetworkPrinterForm, networkPrinterFrom } from "./network-printer.ts";

interface NetworkPrinterDialogProps {
  /** Null adds a new one. */
  edited: PrinterEntry | null;
  onSave: (entry: PrinterEntry) => void;
  onClose: () => void;
}

export function NetworkPrinterDialog({ edited, onSave, onClose }: NetworkPrinterDialogProps) {
  // Made once, on mount. Generated during each render, the id of a new printer would change with
  // every keystroke; an edited printer keeps its own, so saving can replace it.
  const [id] = useState(() => edited?.id ?? `net:${crypto.randomUUID()}`);
  // The port is held as text so that it can be empty or half typed. A printer whose paper is not a
  // roll width starts at "80mm", as only roll widths are offered here.
  const [form, setForm] = useState<NetworkPrinterForm>({
    label: edited?.label ?? "",
    host: edited?.host ?? "",
    port: String(edited?.port ?? DEFAULT_PRINTER_PORT),
    paper: edited && isRollPaper(edited.paper) ? edited.paper : "80mm",
  });
  // Merges over the form of the current render, so one call has to carry all fields that change
  // together.
  const set = (changed: Partial<NetworkPrinterForm>) => setForm({ ...form, ...changed });
  // Null while the input makes no valid entry. A port with anything but digits counts as 0 before
  // the schema sees it.
  const entry = networkPrinterFrom(form, id);
  const paperLabel = translate("settings.printer.paperRoll");

  return (
    <FormDialog
      title={translate(edited ? "settings.printer.editNetwork" : "settings.printer.addNetwork")}
      onClose={onClose}
      onSave={() => entry && onSave(entry)}
      canSave={entry !== null}
      guide="settings.printer.network-modal"
    >
      <TextField
        label={translate("settings.printer.name")}
        value={form.label}
        maxLength={80}
        placeholder={translate("settings.printer.namePlaceholder")}
        onChange={(text) => set({ label: text })}
      />
      <div className="flex gap-3">
        <TextField
          label={translate("settings.printer.host")}
          hint={translate("settings.printer.hostHint")}
          className="flex-1"
          mono
          value={form.host}
          placeholder={translate("settings.printer.hostPlaceholder")}
          onChange={(text) => set({ host: text })}
          guide="settings.printer.host"
        />
        <TextField
          label={translate("settings.printer.port")}
          className="w-20"
          mono
          inputMode="numeric"
          value={form.port}
          onChange={(text) => set({ port: text })}
          guide="settings.printer.port"
        />
      </div>
      <FormField label={paperLabel}>
        {() => (
          <SegmentedControl
            ariaLabel={paperLabel}
            value={form.paper}
            options={textOptions(THERMAL_WIDTHS, "settings.printer.paperOption.")}
            onChange={(paper) => set({ paper })}
          />
        )}
      </FormField>
    </FormDialog>
  );
}
