/*
 * Puts the open printer question on screen and settles it. The printers come from a query and the
 * question from the prompt store; closing, cancelling or confirming calls `answer`, which hands a
 * printer name or null to the promise that `ask` returned. A list still loading shows a spinner, a
 * filled one a radio group, and an empty one either a plain message or, where the asker passed
 * ways out, a dialog that offers them. Only the name picked by hand is local state; the printer in
 * effect is worked out anew at each render.
 */
import { type FormEvent, useId, useLayoutEffect, useState } from "react";
import type { SystemPrinter } from "#shared/printing/config.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Spinner } from "#ui/kit/button/spinner.tsx";
import { CheckboxInput } from "#ui/kit/fields/checkbox-input.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { holdUnseenKeys } from "#ui/kit/overlay/unseen-keys.ts";
import { useSystemPrinters } from "./printer-config.ts";
import { setWithoutPrinter, usePrinterPromptStore, type WaysOut } from "./printer-prompt.ts";

/** Asks for the printer of a sheet document, in place of the system's own dialog. */
export function PrinterPickerDialog() {
  // The submit button stands in the modal's footer, outside the form, so this id is what ties the
  // two together. Without it neither the button nor Enter on a radio would reach `confirm` by way
  // of that button.
  const formId = useId();
  const { answer, remember, setRemember, waysOut } = usePrinterPromptStore();
  // Holds the name and not the printer object, because a refetch may bring new objects for the
  // same printers.
  const [picked, setPicked] = useState<string>();
  const { data: printers } = useSystemPrinters();
  // The system's default printer is chosen beforehand, else the first in the list. Both are
  // undefined while the list loads and when it is empty.
  const first = printers?.find(({ isDefault }) => isDefault) ?? printers?.[0];
  // A picked name that a later list no longer has falls back to `first`: with "B" picked and only
  // "A" left, "A" is selected. The result is always an element of `printers` itself, which
  // `PrinterList` relies on.
  const selected = printers?.find(({ name }) => name === picked) ?? first;

  const confirm = (event: FormEvent) => {
    // Keeps the browser from submitting the form by itself, which would load the page anew.
    event.preventDefault();
    if (selected) answer(selected.name);
  };

  // An empty array is truthy, so this waits for the list to arrive and does not flash up during
  // loading. A listing that fails also ends here, as `useSystemPrinters` turns the failure into an
  // empty list.
  if (printers && !selected && waysOut) return <NoPrinter waysOut={waysOut} onClose={() => answer(null)} />;
  return (
    <Modal
      onClose={() => answer(null)}
      size="sm"
      guide="printing.modal.picker"
      title={translate("printing.picker.title")}
      footer={
        <>
          <Button variant="ghost" onClick={() => answer(null)} guide="printing.picker.cancel">
            {translate("common.cancel")}
          </Button>
          <Button type="submit" form={formId} disabled={!selected} guide="printing.picker.confirm">
            {translate("words.print")}
          </Button>
        </>
      }
    >
      {!printers && <Spinner className="mx-auto my-6" />}
      {printers && !selected && <p className="text-read">{translate("printing.picker.none")}</p>}
      {printers && selected && (
        <form id={formId} onSubmit={confirm} className="flex flex-col gap-3">
          <p className="text-read">{translate("printing.picker.body")}</p>
          <PrinterList printers={printers} selected={selected} onSelect={setPicked} />
          <CheckboxInput
            label={translate("printing.picker.remember")}
            checked={remember}
            onChange={(event) => setRemember(event.target.checked)}
            guide="printing.picker.remember"
          />
        </form>
      )}
    </Modal>
  );
}

/** Shows the ways on, so that the next bill does not end here again. */
function NoPrinter({ waysOut, onClose }: { waysOut: WaysOut; onClose: () => void }) {
  // It takes the place of the list that was waited for: Enter was meant to print.
  useLayoutEffect(holdUnseenKeys, []);
  const goOn = () => {
    // The asker gets the same null as for a cancel; only this stored mark tells the two apart. It
    // is written first, so whoever goes on after the answer already reads it.
    setWithoutPrinter(true);
    onClose();
  };
  // The PDF and add buttons call the asker's functions directly and do not call `onClose`, so
  // closing the question is left to those functions.
  return (
    <Modal
      onClose={onClose}
      guide="printing.modal.picker"
      title={translate("printing.picker.title")}
      footer={
        <>
          <Button variant="ghost" className="mr-auto" onClick={goOn} guide="printing.picker.without-btn">
            {translate("printing.picker.without")}
          </Button>
          {waysOut.savePdf && (
            <Button variant="subtle" onClick={waysOut.savePdf} guide="printing.picker.pdf-btn">
              {translate("printing.downloadPdf")}
            </Button>
          )}
          <Button onClick={waysOut.addPrinter} guide="printing.picker.add-btn">
            {translate("printing.picker.add")}
          </Button>
        </>
      }
    >
      <p className="text-read">{translate("printing.picker.none")}</p>
      <p className="mt-2 text-ink-2">{translate("printing.picker.withoutNote")}</p>
    </Modal>
  );
}

interface PrinterListProps {
  printers: readonly SystemPrinter[];
  /**
   * Must be one of the objects in `printers`, since it is compared by identity; with an equal copy
   * no radio would be checked or focused.
   */
  selected: SystemPrinter;
  /**
   * Gets `name`, which is also the list key, so names have to be unique. `displayName` is only for
   * reading.
   */
  onSelect: (name: string) => void;
}

function PrinterList({ printers, selected, onSelect }: PrinterListProps) {
  // Radios with one shared name form a single group for the arrow keys, and a generated name keeps
  // it apart from other groups on the page.
  const group = useId();
  return (
    <div
      role="radiogroup"
      aria-label={translate("printing.picker.title")}
      className="max-h-60 overflow-y-auto"
    >
      {printers.map((printer) => (
        <label
          key={printer.name}
          className="menu-row relative has-checked:bg-accent-soft has-checked:font-medium has-focus-visible:outline-2 has-focus-visible:-outline-offset-2 has-focus-visible:outline-focus"
        >
          <input
            type="radio"
            name={group}
            className="sr-only"
            // biome-ignore lint/a11y/noAutofocus: the arrow keys go on from the printer that is selected, and Enter prints.
            autoFocus={printer === selected}
            checked={printer === selected}
            onChange={() => onSelect(printer.name)}
          />
          <span className="min-w-0 flex-1 truncate">{printer.displayName}</span>
          {printer.isDefault && (
            <span className="text-label font-normal text-ink-3">
              {translate("printing.picker.systemDefault")}
            </span>
          )}
        </label>
      ))}
    </div>
  );
}
