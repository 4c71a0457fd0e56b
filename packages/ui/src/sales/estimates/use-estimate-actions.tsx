import { Fragment, type ReactNode, useState } from "react";
import { useNavigate } from "react-router";
import type { EstimateResponse } from "#shared/commerce/estimates.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { MenuAction } from "#ui/kit/popover/menu-popover.tsx";
import { useLatest } from "#ui/lib/latest.ts";
import { BILLING_ROUTES } from "#ui/paths/billing.ts";
import { PrintDialog } from "#ui/printing/print-dialog.tsx";
import { usePrint } from "#ui/printing/use-print.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { deleteEstimate } from "./delete-estimate.tsx";
import { estimatePrintTarget, isBilled } from "./estimate.ts";
import { EstimateShareSheet } from "./share-sheet.tsx";

type ActionName = "convert" | "edit" | "share" | "print" | "downloadPdf" | "delete";

/** What may be done with an estimate; one that was billed keeps its actions, switched off. */
export type EstimateOffers = Partial<Record<ActionName, MenuAction>>;

export interface EstimateActions {
  /** `isOffline`: it is the counter's own copy, which can be billed and printed. */
  offer: (estimate: EstimateResponse, isOffline: boolean) => EstimateOffers;
  /** What the actions ask; to draw once, where the hook is used. */
  dialogs: ReactNode;
}

/** All that can be done with an estimate, for its row in the list as for its detail. */
export function useEstimateActions(onDeleted: (id: string) => void): EstimateActions {
  const navigate = useNavigate();
  const canBill = usePermission("billing.invoice.create");
  const canEstimate = usePermission("estimates.create");
  const canEdit = usePermission("estimates.edit");
  const { pdfSupported, savePdf } = usePrint();
  const [asked, setAsked] = useState<{
    question: "share" | "print";
    estimate: EstimateResponse;
  } | null>(null);
  // Another one may be open by the time that it is gone.
  const closeDeleted = useLatest(onDeleted);

  function offer(estimate: EstimateResponse, isOffline: boolean): EstimateOffers {
    const { id } = estimate;
    const inert = isBilled(estimate);
    const isLocked = inert || isOffline;
    const ask = (question: "share" | "print") => () => setAsked({ question, estimate });
    return {
      ...(canBill && {
        convert: {
          label: translate("estimates.list.convert"),
          icon: "convert",
          inert,
          onSelect: () => void navigate(BILLING_ROUTES.posConvert(id)),
        },
      }),
      // It is changed where it is made.
      ...((canBill || canEstimate) &&
        canEdit && {
          edit: {
            label: translate("estimates.list.edit"),
            icon: "edit",
            inert: isLocked,
            onSelect: () => void navigate(BILLING_ROUTES.posEditEstimate(id)),
          },
        }),
      ...(canEdit && {
        delete: {
          label: translate("estimates.list.delete"),
          icon: "trash",
          danger: true,
          inert: isLocked,
          onSelect: () => void deleteEstimate(estimate, () => closeDeleted.current(id)),
        },
      }),
      share: { label: translate("estimates.list.share"), icon: "share", onSelect: ask("share") },
      print: { label: translate("billing.bills.rowPrint"), icon: "print", onSelect: ask("print") },
      ...(pdfSupported && {
        downloadPdf: {
          label: translate("common.share.downloadPdf"),
          icon: "download",
          // The print service tells how it went.
          onSelect: () => void savePdf(estimatePrintTarget(estimate)).catch(() => {}),
        },
      }),
    };
  }

  const close = () => setAsked(null);
  const dialogs = asked && (
    <Fragment key={asked.estimate.id}>
      {asked.question === "share" && <EstimateShareSheet estimate={asked.estimate} onClose={close} />}
      {asked.question === "print" && (
        <PrintDialog doc={estimatePrintTarget(asked.estimate)} onClose={close} />
      )}
    </Fragment>
  );
  return { offer, dialogs };
}
