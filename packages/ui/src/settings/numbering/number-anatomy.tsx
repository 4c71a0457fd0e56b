/*
 * Shows the next invoice number split into labelled parts, then the number a till would print,
 * then a meter of how long the numbers can get. The parts and the spoken label are built from the
 * same context, so a screen reader hears one whole number where others see pieces. With a branch,
 * its name, code and number mode shape the card; without one, the settings alone do.
 */
import type { Branch } from "#shared/commerce/branches.ts";
import { numberPreviewTokens } from "#shared/commerce/number-tokens.ts";
import { previewDocumentNumber, widestInvoiceNumber } from "#shared/rules/number-preview.ts";
import {
  GST_DOCUMENT_NUMBER_MAX_LENGTH,
  type NumberingSettings,
  offlineBillingAllowed,
} from "#shared/rules/numbering.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { SectionCard } from "#ui/kit/record/sections.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";

interface NumberAnatomyProps {
  settings: NumberingSettings;
  seq: number;
  /**
   * The length of the counter code is added for the widest number, which has to leave room for it.
   * Null means no single branch is looked at, and the till line then shows in its offline wording.
   */
  branch: (Branch & { counterCodeLength: number }) | null;
}

/** The next invoice number, taken apart. */
export function NumberAnatomy({ settings, seq, branch }: NumberAnatomyProps) {
  // Holds no counter code, so the large number is the one without a till. The till line adds code
  // "A" and starts again at 1, whatever seq is.
  const context = { seq, branchCode: branch?.invoiceCode ?? null };
  // The kind of each token serves as its React key, so a kind may occur just once in a number.
  const { tokens, separator } = numberPreviewTokens(settings, "invoice", context);
  const title = branch
    ? translate("settings.numbering.nextInvoiceAt", { branch: branch.name })
    : translate("settings.numbering.nextInvoice");
  return (
    <SectionCard title={title} density="default">
      <div className="flex max-w-180 flex-col gap-4" {...guideId("settings.numbering.anatomy")}>
        <div
          role="img"
          aria-label={previewDocumentNumber(settings, "invoice", context)}
          className="flex items-start gap-1"
        >
          {tokens.map(({ kind, text }, index) => (
            <div key={kind} className="flex gap-1">
              {index > 0 && separator && <span className="text-figure text-ink-3">{separator}</span>}
              <span className="flex flex-col items-center">
                <span
                  className={classList(
                    "input-mono text-figure font-semibold",
                    kind === "seq" && "text-accent-ink",
                  )}
                >
                  {text}
                </span>
                <span className="text-label text-ink-3">{translate(`settings.numbering.token.${kind}`)}</span>
              </span>
            </div>
          ))}
        </div>
        {(!branch || offlineBillingAllowed(branch.numberMode)) && (
          <p className="text-ink-2">
            {translate(
              branch?.numberMode === "counter_always"
                ? "settings.numbering.tillAlways"
                : "settings.numbering.tillOffline",
            )}{" "}
            <span className="input-mono font-medium text-ink">
              {previewDocumentNumber(settings, "invoice", { ...context, seq: 1, counterCode: "A" })}
            </span>
          </p>
        )}
        <LengthMeter widest={widestInvoiceNumber(settings, branch ?? undefined)} />
      </div>
    </SectionCard>
  );
}

/**
 * Share of the limit above which the bar turns to the warning colour.
 */
const NEARLY_FULL = 0.85;

function LengthMeter({ widest }: { widest: string }) {
  const limit = GST_DOCUMENT_NUMBER_MAX_LENGTH;
  // Can exceed 1, as nothing stops a format from being too long while it is edited. With a limit
  // of 16, 13 characters give 0.81 and stay green, 14 give 0.875 and warn, and 17 give 1.06, which
  // turns the bar red and is capped at full width.
  const share = widest.length / limit;
  const tone = share > 1 ? "bg-danger" : share > NEARLY_FULL ? "bg-warning-ink" : "bg-success-ink";
  return (
    <div className="flex w-70 flex-col gap-1">
      <span className="flex justify-between">
        <span className="font-medium">{translate("settings.numbering.lengthLabel")}</span>
        <span>
          {widest.length}/{limit}
        </span>
      </span>
      <div className="h-1 overflow-hidden rounded-(--radius-sm) bg-press">
        <div className={classList("h-full", tone)} style={{ width: `${Math.min(share, 1) * 100}%` }} />
      </div>
      <p className="w-max text-label text-ink-3">
        {translate("settings.numbering.lengthHint", { example: widest })}
      </p>
    </div>
  );
}
