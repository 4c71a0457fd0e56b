/*
 * Adds a further invoice series to a branch, or renames one when a series is passed in. The typed
 * prefix is cleaned on each change, tested against the pattern, then compared with the numbers
 * already in use and checked against the format; a fault from the last two shows under the field
 * at once. A missing name or malformed prefix is reported after the first attempt to save. A
 * faultless form goes out through the create or the update mutation.
 */
import { useState } from "react";
import type { Branch } from "#shared/commerce/branches.ts";
import {
  INVOICE_SERIES_NAME_MAX_LENGTH,
  INVOICE_SERIES_PREFIX_MAX_LENGTH,
  INVOICE_SERIES_PREFIX_PATTERN,
  type InvoiceSeries,
} from "#shared/commerce/invoice-series.ts";
import { shopTime } from "#shared/rules/business-date.ts";
import { numberShowsYear } from "#shared/rules/number-preview.ts";
import { formatDocumentNumber, type NumberingSettings, seriesPeriodKey } from "#shared/rules/numbering.ts";
import { newTwinNumbers } from "#shared/rules/twin-numbers.ts";
import { useCreateInvoiceSeries, useUpdateInvoiceSeries } from "#ui/data/invoice-series.ts";
import { translate } from "#ui/i18n/translate.ts";
import { CheckboxInput } from "#ui/kit/fields/checkbox-input.tsx";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { turned } from "#ui/kit/record/changes.ts";
import { longestCode } from "../devices/queries.ts";
import { WriteDialog } from "../kit/write-dialog.tsx";
import { checkSeriesPrefix } from "./checks.ts";
import { useInvoiceNumbering } from "./invoice-numbering.ts";

/** The first number of a series, in the invoice's own format. */
const firstSeriesNumber = (
  { formats, separator, ...numbering }: NumberingSettings,
  prefix: string,
  branchCode: string | null,
) =>
  formatDocumentNumber({
    ...formats.invoice,
    prefix,
    branchCode,
    counterCode: "",
    periodKey: seriesPeriodKey(numbering.reset, shopTime(), prefix, numberShowsYear(numbering)),
    seq: 1,
    separator,
    forceSeparator: true,
  });

interface InvoiceSeriesModalProps {
  branch: Pick<Branch, "id" | "invoiceCode" | "numberMode">;
  /** Null adds a new one. */
  series: InvoiceSeries | null;
  numbering: NumberingSettings;
  onClose: () => void;
}

export function InvoiceSeriesModal({ branch, series, numbering, onClose }: InvoiceSeriesModalProps) {
  const create = useCreateInvoiceSeries();
  const update = useUpdateInvoiceSeries();
  // The starting values are read on mount alone, so the dialog has to be mounted anew for another
  // series.
  const [prefix, setPrefix] = useState(series?.prefix ?? "");
  const [typedName, setName] = useState(series?.name ?? "");
  const [isDefault, setDefault] = useState(false);
  // Holds back the messages about missing or malformed input, so a freshly opened form doesn't
  // start out with errors.
  const [tried, setTried] = useState(false);
  // The field keeps the raw text so that a space can be typed between words. The trimmed name is
  // what gets checked and sent, so a name of nothing but spaces counts as empty.
  const name = typedName.trim();
  const hasGoodPrefix = INVOICE_SERIES_PREFIX_PATTERN.test(prefix);
  const now = useInvoiceNumbering();
  // As they were on opening: the new one is listed before the dialog has closed, and would be its own twin.
  const [others] = useState(now.series);
  const added = { branchId: branch.id, prefix };
  const twins = newTwinNumbers({ ...now, series: others }, { series: [...others, added] });
  const counterCodeLength = longestCode(now.counterCodes);
  // A rename can't change the prefix, so it has no prefix fault, and a malformed prefix is left to
  // the pattern message. A twin is reported ahead of what checkSeriesPrefix finds.
  const prefixFault =
    series || !hasGoodPrefix
      ? null
      : twins
        ? translate("settings.numbering.prefixTwin", { start: twins })
        : checkSeriesPrefix(numbering, prefix, { ...branch, counterCodeLength });

  return (
    <WriteDialog
      title={translate(series ? "invoiceSeries.renameTitle" : "invoiceSeries.addTitle")}
      onClose={onClose}
      write={() => {
        // Set before the checks, because a refused save must still reveal the messages.
        setTried(true);
        // Leaves without sending a request. The pattern counts for new series alone, so an
        // existing one can be renamed whatever its prefix looks like.
        if (name === "" || (!series && !hasGoodPrefix) || prefixFault) return;
        return series
          ? update.mutateAsync({ id: series.id, input: turned(series, { name }) })
          : create.mutateAsync({ branchId: branch.id, prefix, name, isDefault });
      }}
      failed="invoiceSeries.saveError"
      guide="settings.numbering.series-modal"
      saveGuide="settings.numbering.series-save"
    >
      <TextField
        label={translate("invoiceSeries.colPrefix")}
        hint={translate("invoiceSeries.prefixHint")}
        error={
          prefixFault ??
          (tried && !series && !hasGoodPrefix ? translate("invoiceSeries.prefixInvalid") : undefined)
        }
        mono
        value={prefix}
        disabled={series !== null}
        onChange={(text) => setPrefix(typedPrefix(text))}
        guide="settings.numbering.series-prefix"
      />
      <TextField
        label={translate("words.name")}
        error={tried && name === "" ? translate("invoiceSeries.nameRequired") : undefined}
        value={typedName}
        maxLength={INVOICE_SERIES_NAME_MAX_LENGTH}
        placeholder={translate("invoiceSeries.namePlaceholder")}
        onChange={setName}
        guide="settings.numbering.series-name"
      />
      {!series && (
        <CheckboxInput
          label={translate("invoiceSeries.makeItDefault")}
          checked={isDefault}
          onChange={(event) => setDefault(event.target.checked)}
        />
      )}
      {hasGoodPrefix && (
        <p className="text-ink-2">
          {translate("invoiceSeries.preview", {
            example: firstSeriesNumber(numbering, prefix, branch.invoiceCode),
          })}
        </p>
      )}
    </WriteDialog>
  );
}

/**
 * Cleans before it cuts, so dropped signs don't use up the length. Typing "e-lx9" gives E, E, EL,
 * ELX and, with the 9 cut off, ELX again, as the page test expects.
 */
const typedPrefix = (text: string) =>
  text
    .toUpperCase()
    .replace(/[^A-Z0-9]/g, "")
    .slice(0, INVOICE_SERIES_PREFIX_MAX_LENGTH);
