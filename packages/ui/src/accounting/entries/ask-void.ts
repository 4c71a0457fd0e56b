import { translate } from "#ui/i18n/translate.ts";
import { askDeed } from "#ui/kit/overlay/deed.tsx";

interface VoidedPaper {
  number: string;
  /** What it does to the books. */
  text: string;
  run: (reason: string) => Promise<unknown>;
  /** "accounting.voucher" */
  guide: string;
}

/** Voids a voucher or a settlement, with the reason for the books. */
export const askVoid = ({ number, text, run, guide }: VoidedPaper) =>
  askDeed({
    title: `${translate("accounting.voucher.voidTitle")} ${number}`,
    text,
    confirmLabel: translate("accounting.voucher.voidAction"),
    asksReason: { label: translate("accounting.voucher.voidReason"), guide: `${guide}.void-reason` },
    run,
    guide: `${guide}.void-confirm`,
    dialogGuide: `${guide}.void-modal`,
  });
