/*
 * Decides what may be done with a bill and carries it out. The hook's offer builds the actions of
 * one bill from its status and amounts, the user's permissions, the billing policy and the
 * settings. Some actions navigate, some open a deed from take-back, and three add a question to
 * the asked state, from which the hook builds its dialogs. Questions are tied to the address at
 * which they were asked, so a later navigation can end them.
 */
import { useQueryClient } from "@tanstack/react-query";
import { Fragment, type ReactNode, useState } from "react";
import { useLocation, useNavigate } from "react-router";
import type { BillItemResponse } from "#shared/commerce/bill-lines.ts";
import { toPaiseSigned } from "#shared/money/paise.ts";
import { billPrintRef } from "#ui/data/bill-texts.ts";
import { billEditAllowed, useBillingPolicy } from "#ui/data/billing-policy.ts";
import type { ListedBill } from "#ui/data/bills.ts";
import { useSettings } from "#ui/data/settings.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import type { MenuAction } from "#ui/kit/popover/menu-popover.tsx";
import { useLatest } from "#ui/lib/latest.ts";
import { BILLING_ROUTES, billEditPath } from "#ui/paths/billing.ts";
import { RETURN_ROUTES } from "#ui/paths/sales.ts";
import { RecordPaymentModal } from "#ui/payment-dialogs/record-payment-modal.tsx";
import { PrintDialog } from "#ui/printing/print-dialog.tsx";
import { usePrint } from "#ui/printing/use-print.ts";
import { useEditionCapability } from "#ui/session/modules.ts";
import { usePermissionChecker } from "#ui/session/permissions.ts";
import { useWayToSetting } from "#ui/session/use-way-to-setting.ts";
import { BillShareDialog } from "#ui/sharing/bill-share-dialog.tsx";
import { deleteDraft, restoreBill, voidBill } from "./take-back.tsx";

/** A bill of a list, or a whole one. */
export type AnyBill = ListedBill & { items?: readonly BillItemResponse[] };

type ActionName =
  | "recordPayment"
  | "startReturn"
  | "print"
  | "share"
  | "edit"
  | "duplicate"
  | "downloadPdf"
  | "deleteDraft"
  | "void"
  | "restore";

/** What may be done with a bill now; an action that does not apply to it is left out. */
export type OfferedActions = Partial<Record<ActionName, MenuAction>>;

/**
 * The actions whose dialogs this hook draws itself; void, restore and deleteDraft open theirs
 * through take-back.
 */
type Question = "recordPayment" | "share" | "print";

interface Asked {
  /**
   * Made of the question and the bill's id, as in "print b7". It identifies the entry in the list
   * and is also its React key.
   */
  name: string;
  question: Question;
  bill: AnyBill;
  /**
   * The location key at the time of asking, or the one it was carried over to when a bill was
   * closed.
   */
  key: string;
}

export interface BillActions {
  offer: (bill: AnyBill) => OfferedActions;
  /** What the actions ask; to draw once, where the hook is used. */
  dialogs: ReactNode;
}

/**
 * All that can be done with a bill, for its row in the list as for its detail. `onDeleted` closes what still shows a
 * draft that is gone.
 */
export function useBillActions(onDeleted: (id: string) => void): BillActions {
  const navigate = useNavigate();
  const toast = useToast();
  const queryClient = useQueryClient();
  const may = usePermissionChecker();
  const policy = useBillingPolicy();
  const wayToSetting = useWayToSetting();
  // True only when the settings forbid editing issued bills although this user has the permission
  // for it. An issued bill that cannot be edited then offers a way to the setting in place of the
  // edit action.
  const isEditingOff = !useSettings().billing.allowInvoiceEditing && may("billing.invoice.edit_issued");
  const allowEditing = isEditingOff ? wayToSetting : null;
  const canShare = useEditionCapability("publicSharing");
  const { pdfSupported, savePdf } = usePrint();
  // React Router gives each navigation a key of its own, so a key that differs from the one in a
  // question shows that the user has moved on since.
  const { key, search } = useLocation();
  // One that was left while its answer is on its way stays behind the next: it still has to say how it went.
  const [asked, setAsked] = useState<readonly Asked[]>([]);
  // Read through current when the deletion has ended, so that the callback of the latest render is
  // called and not the one from the time of the click.
  const closeDeleted = useLatest(onDeleted);

  function offer(bill: AnyBill): OfferedActions {
    const { id, status } = bill;
    // Returns a handler, so building the actions during a render changes no state.
    const ask = (question: Question) => () => {
      const name = `${question} ${id}`;
      // Asking the same again replaces the old entry and puts it last, so no two entries share a
      // name. Questions of another kind or about another bill stay.
      setAsked((others) => [...others.filter((other) => other.name !== name), { name, question, bill, key }]);
    };
    const go = (path: string) => () => void navigate(path);
    const startReturn = go(RETURN_ROUTES.newFor(id));
    const isIssued = status === "finalized";
    const isLive = status !== "voided";
    // Compared in paise, not as text: with 400.00 paid of 1000.00 something is owed, with 1000.00
    // nothing is. A bill with pendingSync never counts as owed, so no payment is offered for it.
    const isOwed = !bill.pendingSync && toPaiseSigned(bill.amountPaid) < toPaiseSigned(bill.total);
    const canCreate = may("billing.invoice.create");
    const canVoid = may("billing.invoice.void");

    // An action that does not apply becomes false here and is dropped at the end; the Record type
    // demands an entry for each name. Some stay but are marked inert, such as share on a draft.
    // For duplicate, a bill without an items field is not taken for an empty one, as undefined is
    // not 0.
    const all: Record<ActionName, MenuAction | false> = {
      recordPayment: isIssued &&
        isOwed &&
        may("billing.payment.record") && {
          label: translate("words.recordPayment"),
          icon: "recordPayment",
          onSelect: ask("recordPayment"),
        },
      startReturn: isIssued &&
        may("returns.create") && {
          label: translate("billing.bills.startReturn"),
          icon: "salesReturn",
          onSelect: startReturn,
        },
      print: isLive && {
        label: translate("words.print"),
        icon: "print",
        onSelect: ask("print"),
      },
      share: isLive &&
        canShare && {
          label: translate("words.share"),
          icon: "share",
          inert: !isIssued,
          onSelect: ask("share"),
        },
      edit:
        canCreate &&
        (billEditAllowed(policy, status)
          ? { label: translate("common.edit"), icon: "edit", onSelect: go(billEditPath(bill)) }
          : isIssued &&
            allowEditing !== null && {
              label: translate("common.allowEditing"),
              icon: "edit",
              // Leads to the setting instead of the bill, since editing is what the setting
              // forbids.
              onSelect: () => allowEditing("billing", translate("settings.billing.allowInvoiceEditing")),
            }),
      duplicate: {
        label: translate("common.rowDuplicate"),
        icon: "duplicate",
        inert: !canCreate || bill.items?.length === 0,
        onSelect: go(BILLING_ROUTES.posDuplicate(id)),
      },
      downloadPdf: isLive &&
        pdfSupported && {
          label: translate("common.share.downloadPdf"),
          icon: "download",
          // The print service tells how it went.
          onSelect: () => void savePdf(billPrintRef(bill)).catch(() => {}),
        },
      deleteDraft: status === "draft" &&
        canCreate && {
          label: translate("billing.draft.deleteAction"),
          icon: "trash",
          danger: true,
          onSelect: () => void deleteDraft(bill, () => closeDeleted.current(id)),
        },
      void: isIssued &&
        canVoid && {
          label: translate("billing.bills.voidAction"),
          icon: "ban",
          danger: true,
          // The object may refer to itself here because the handler runs only after it is
          // complete. The return is passed on only if it is itself offered for this bill.
          onSelect: () => void voidBill(queryClient, bill, all.startReturn ? startReturn : undefined),
        },
      restore: status === "voided" &&
        canVoid && {
          label: translate("billing.bills.restoreAction"),
          icon: "restore",
          onSelect: () => void restoreBill(queryClient, bill),
        },
    };
    // Leaves a key only where the action applies, so callers can test for its presence.
    return Object.fromEntries(Object.entries(all).filter(([, action]) => action));
  }

  function dialogFor({ name, question, bill }: Asked) {
    // Filters the current list by name, so a dialog that closes late takes away only its own
    // entry.
    const close = () => setAsked((all) => all.filter((other) => other.name !== name));
    // Closes the question and reports success together. Only recordPayment uses it; share and
    // print are just closed.
    const done = (message: string) => {
      close();
      toast({ tone: "success", message });
    };
    const answer = { onClose: close };
    switch (question) {
      case "recordPayment":
        return (
          <RecordPaymentModal
            bill={bill}
            {...answer}
            onDone={() => done(translate("billing.bills.paymentRecorded"))}
          />
        );
      case "share":
        return <BillShareDialog bill={bill} {...answer} />;
      case "print":
        return <PrintDialog doc={billPrintRef(bill)} {...answer} />;
    }
  }

  // A link to another bill ends what was asked about the one before: money must not be taken for the wrong one. Closing a
  // bill, which empties the address a moment later, ends nothing.
  if (asked.some((one) => one.key !== key))
    setAsked(search === "" ? asked.map((one) => ({ ...one, key })) : []);
  // Setting state during the render makes React render this component again at once. By then each
  // entry has the current key or the list is empty, so the test above fails and there is no loop.
  // Keys by name keep a dialog mounted while others come and go.
  return { offer, dialogs: asked.map((one) => <Fragment key={one.name}>{dialogFor(one)}</Fragment>) };
}
