/*
 * Puts a question with up to three answers: cancel, print the labels that need no new barcode, or
 * generate the missing barcodes. It keeps no state. The counts, the running flag and the error
 * come in as props, and the buttons just call back, so the parent decides what happens next and
 * when the dialog goes away. While generation runs, cancelling and printing the rest are held
 * back.
 */
import { errorText } from "#ui/api/errors.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";

const GUIDE = "inventory.labels";

interface MissingBarcodesDialogProps {
  missing: number;
  total: number;
  /** How many labels can be printed without them. */
  printableLabels: number;
  /** Why no barcodes can be made here; null when they can. */
  blockedReason: string | null;
  isGenerating: boolean;
  /**
   * Pass null, not undefined, when nothing failed: the alert is drawn for whatever is not null.
   */
  error: unknown;
  onGenerate: () => void;
  /**
   * Can be reached only while printableLabels is above 0; otherwise its button is not drawn.
   */
  onPrintRest: () => void;
  onClose: () => void;
}

/** Asks what to do about items that have no barcode to print. Draw it while it is open. */
export function MissingBarcodesDialog(props: MissingBarcodesDialogProps) {
  const { missing, total, printableLabels, blockedReason, isGenerating, error } = props;
  const { onGenerate, onPrintRest, onClose } = props;
  return (
    <Modal
      isQuestion
      title={missingTitle(missing, total)}
      onClose={() => {
        // What is being made is printed at once: it cannot be called off any more.
        if (!isGenerating) onClose();
      }}
      guide={`${GUIDE}.missing-modal`}
      footer={
        <>
          <Button variant="ghost" disabled={isGenerating} onClick={onClose}>
            {translate("common.cancel")}
          </Button>
          {printableLabels > 0 && (
            <Button
              variant="ghost"
              disabled={isGenerating}
              onClick={onPrintRest}
              guide={`${GUIDE}.missing-print-rest`}
            >
              {translate(
                printableLabels === 1
                  ? "inventory.labels.missing.printRestOne"
                  : "inventory.labels.missing.printRest",
                { n: printableLabels },
              )}
            </Button>
          )}
          <Button
            disabled={blockedReason !== null}
            title={blockedReason ?? undefined}
            loading={isGenerating}
            onClick={onGenerate}
            guide={`${GUIDE}.missing-generate`}
          >
            {translate("inventory.labels.missing.generate")}
          </Button>
        </>
      }
    >
      <p className="text-read">{translate("inventory.labels.missing.body")}</p>
      {blockedReason && <p className="mt-2 text-ink-2">{blockedReason}</p>}
      {error !== null && (
        <p role="alert" className="mt-2 text-danger-ink">
          {errorText(error)}
        </p>
      )}
    </Modal>
  );
}

/**
 * The order of the tests matters: with a total of 1 the single title wins, though missing equals
 * total there too. Of 5 items, 5 missing gives titleAll with n = 5, 1 missing gives titleOne and 3
 * missing gives title; those last two are filled with both numbers.
 */
function missingTitle(missing: number, total: number): string {
  const texts = "inventory.labels.missing";
  if (total === 1) return translate(`${texts}.titleSingle`);
  if (missing === total) return translate(`${texts}.titleAll`, { n: total });
  const title = translate(missing === 1 ? `${texts}.titleOne` : `${texts}.title`);
  return fillPlaceholders(title, { n: missing, total });
}
