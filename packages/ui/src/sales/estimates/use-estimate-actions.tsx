/*
 * Gives the list and the detail of estimates one set of actions, and draws the dialogs that some
 * of them need. `offer` builds the actions of an estimate from the user's permissions, the
 * estimate's state and whether it is an offline copy. Convert and edit navigate to the billing
 * screen, share and print set the state that `dialogs` is drawn from, and delete asks for
 * confirmation by itself. A caller has to render `dialogs`, or share and print would show nothing.
 */
import { Fragment, type ReactNode, useState } from "react";
import { useNavigate } from "react-router";
import type { EstimateResponse } from "#shared/commerce/estimates.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { api } from "#ui/api/endpoints.ts";
import { isBilled } from "#ui/data/estimates.ts";
import { useRead } from "#ui/data/reads.ts";
import { translate } from "#ui/i18n/translate.ts";
import { askDeed } from "#ui/kit/overlay/deed.tsx";
import type { MenuAction } from "#ui/kit/popover/menu-popover.tsx";
import { useLatest } from "#ui/lib/latest.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { BILLING_ROUTES } from "#ui/paths/billing.ts";
import { PrintDialog } from "#ui/printing/print-dialog.tsx";
import { usePrint } from "#ui/printing/use-print.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { DocumentShareDialog } from "#ui/sharing/document-share-dialog.tsx";
import { estimatePrintTarget, formatDateOrDash } from "./estimate.ts";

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
  // Question and estimate are kept as one value, so at most one of the two dialogs is open and it
  // cannot be paired with the wrong estimate. Null means that none is.
  const [asked, setAsked] = useState<{
    question: "share" | "print";
    estimate: EstimateResponse;
  } | null>(null);
  // Another one may be open by the time that it is gone.
  const closeDeleted = useLatest(onDeleted);

  // A missing permission leaves an action out, while the estimate's state merely switches it off.
  // A user with `estimates.edit` alone gets delete, share and print, but no convert, and no edit
  // either, because that also needs the right to bill or to make estimates.
  function offer(estimate: EstimateResponse, isOffline: boolean): EstimateOffers {
    const { id } = estimate;
    const inert = isBilled(estimate);
    // Edit and delete use this, convert uses `inert` alone. An unbilled estimate that is offline
    // can therefore be converted, but not edited or deleted; once billed, all three are off.
    const isLocked = inert || isOffline;
    // Returns the handler instead of setting the state, as `ask("share")` is called while the menu
    // is being built.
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
            label: translate("common.edit"),
            icon: "edit",
            inert: isLocked,
            onSelect: () => void navigate(BILLING_ROUTES.posEditEstimate(id)),
          },
        }),
      ...(canEdit && {
        delete: {
          label: translate("common.delete"),
          icon: "trash",
          danger: true,
          inert: isLocked,
          // `current` is read inside the callback, so after the delete has succeeded. Reading it
          // here already would hold on to the handler of the render that built the menu.
          onSelect: () => void deleteEstimate(estimate, () => closeDeleted.current(id)),
        },
      }),
      share: { label: translate("words.share"), icon: "share", onSelect: ask("share") },
      print: { label: translate("words.print"), icon: "print", onSelect: ask("print") },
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
  // The key makes a question about another estimate mount a new dialog, so that nothing typed or
  // loaded for the last one is carried over.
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

/**
 * The confirmation names the estimate by number, customer and total, so that the user can tell
 * which one is about to go. A missing or empty customer name is shown as a walk-in.
 */
function deleteEstimate(estimate: EstimateResponse, onDeleted: () => void) {
  const { id, estimateNumber, customerName, total } = estimate;
  return askDeed({
    title: translate("estimates.list.deleteTitle"),
    text: (
      <>
        <p>
          <b className="font-semibold">{estimateNumber}</b> ·{" "}
          {customerName || translate("estimates.list.walkin")} · {formatRupees(total)}
        </p>
        <p>{translate("estimates.list.deleteBody")}</p>
      </>
    ),
    // `onDeleted` is chained to the request: if the delete fails it does not run, and the
    // rejection goes on to `askDeed`.
    run: () => api.estimates.delete(id).then(onDeleted),
    done: translate("estimates.list.deleted"),
    guide: "estimates.estimate-list.delete-confirm",
    dialogGuide: "estimates.estimate-list.delete-modal",
  });
}

function EstimateShareSheet({ estimate, onClose }: { estimate: EstimateResponse; onClose: () => void }) {
  const { id, estimateNumber, validUntil } = estimate;
  // The sheet is mounted only when sharing has been asked for, so building the menus of a whole
  // list reads no links.
  const { data: link } = useRead(api.sharing.estimate, id);
  // Follows the link: undefined before it is read, then one line for its expiry and one for its
  // revision.
  const facts = link && [
    `${translate("estimates.share.expiresOn")} ${formatDayMonthYear(link.expiresAt)}`,
    `${translate("estimates.share.revisedOn")} ${formatDayMonthYear(link.revisedAt)}`,
  ];
  return (
    <DocumentShareDialog
      kind="estimate"
      document={estimate}
      reference={estimateNumber}
      title={`${translate("estimates.share.title")} ${estimateNumber}`}
      walkIn={translate("estimates.list.walkin")}
      link={link}
      linkFacts={facts ?? []}
      print={estimatePrintTarget(estimate)}
      guide="estimates.estimate-list.share-sheet"
      onClose={onClose}
      {...(validUntil && {
        statusLabel: `${translate("estimates.share.validUntil")} ${formatDateOrDash(validUntil)}`,
      })}
    />
  );
}
