/*
 * Shows what document numbers a branch code leads to, and what to do when one gets too long.
 * BranchNumberPreview builds sample numbers from the shop's numbering settings;
 * BranchNumberTooLong takes an overflow found elsewhere, explains it, and may offer a shorter
 * prefix. Taking that offer writes to the shared numbering settings at once, apart from the save
 * of the dialog around it.
 */
import { previewDocumentNumber } from "#shared/rules/number-preview.ts";
import {
  type BranchNumberMode,
  GST_DOCUMENT_NUMBER_MAX_LENGTH,
  offlineBillingAllowed,
} from "#shared/rules/numbering.ts";
import { useSaveSettings, useSettings } from "#ui/data/settings.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import { useAttempt } from "../kit/attempt.ts";
import { SettingsError } from "../kit/notice.tsx";
import { numberingDocLabel, type useBranchNumberOverflow } from "./number-overflow.ts";

interface BranchNumberPreviewProps {
  /**
   * Null previews the numbers of a branch without a code.
   */
  invoiceCode: string | null;
  numberMode: BranchNumberMode;
}

/** How the branch's first invoices would read. */
export function BranchNumberPreview({ invoiceCode, numberMode }: BranchNumberPreviewProps) {
  const { numbering } = useSettings();
  // The first number of a series. The online sample passes no counter code, and the one for a
  // counter uses A as an example.
  const sample = (counterCode: string) => (
    <span className="input-mono font-medium">
      {previewDocumentNumber(numbering, "invoice", { branchCode: invoiceCode, counterCode, seq: 1 })}
    </span>
  );
  // The counter sample is left out when the number mode does not allow offline billing.
  return (
    <div className="flex flex-col gap-1">
      <span className="text-label font-medium text-ink-2">{translate("settings.branches.preview")}</span>
      <p aria-live="polite" className="flex flex-wrap gap-x-4">
        <span>
          {translate("settings.branches.previewOnline")} {sample("")}
        </span>
        {offlineBillingAllowed(numberMode) && (
          <span>
            {translate("settings.branches.previewCounter")} {sample("A")}
          </span>
        )}
      </p>
    </div>
  );
}

/**
 * Taken from the hook's own result, so the two cannot drift apart; the hook is imported for its
 * type alone.
 */
type Overflow = NonNullable<ReturnType<typeof useBranchNumberOverflow>>;

/** Why the branch cannot be saved with its code, and the way out. */
export function BranchNumberTooLong({ overflow }: { overflow: Overflow }) {
  const { doc, suggestion } = overflow;
  const mayShorten = usePermission("settings.global");
  const save = useSaveSettings<"numbering">();
  const { failure, attempt } = useAttempt("settings.branches.saveError");
  const shortenTo = (prefix: string) =>
    save.mutateAsync({
      key: "numbering",
      // Replaces the prefix of one document type and copies the rest, as the other formats would
      // be missing from the new `formats` otherwise.
      change: ({ formats }) => ({ formats: { ...formats, [doc]: { ...formats[doc], prefix } } }),
    });

  // The button needs both a suggestion and the right to change shop-wide settings. A failed save
  // is shown below it, apart from the explanation.
  return (
    <>
      <SettingsError>{overflowText(overflow)}</SettingsError>
      {suggestion && mayShorten && (
        <Button
          variant="ghost"
          className="self-start"
          loading={save.isPending}
          onClick={() => void attempt(() => shortenTo(suggestion))}
        >
          {translate("settings.branches.useShorterPrefix", {
            doc: numberingDocLabel(doc).toLowerCase(),
            to: suggestion,
          })}
        </Button>
      )}
      {failure && <SettingsError>{failure}</SettingsError>}
    </>
  );
}

function overflowText(overflow: Overflow): string {
  const { widest, prefix, suggestion } = overflow;
  const doc = numberingDocLabel(overflow.doc);
  const problem = translate("settings.branches.previewTooLong", {
    doc,
    example: widest,
    length: widest.length,
    max: GST_DOCUMENT_NUMBER_MAX_LENGTH,
  });
  // Without a shorter prefix to suggest, the advice is about the code instead.
  const way = suggestion
    ? translate("settings.branches.previewFixPrefix", {
        doc: doc.toLowerCase(),
        from: prefix,
        to: suggestion,
      })
    : translate("settings.branches.previewFixCode");
  return `${problem} ${way}`;
}
