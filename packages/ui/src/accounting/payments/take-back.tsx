/*
 * Asks for confirmation and a reason, then voids or removes a payment. The mode picks both the
 * request and the wording, while the kind of payment picks the sentence on what follows for the
 * books.
 */
import type { PaymentRow } from "#shared/commerce/payments.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { askDeed } from "#ui/kit/overlay/deed.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";
import { removePayment, voidPayment } from "./queries.ts";

/**
 * Keyed by kind, not by mode, so voiding and removing tell of the same consequences.
 */
const CONSEQUENCES = {
  receipt: "payments.void.bodyReceipt",
  refund: "payments.void.bodyReceipt",
  collection: "payments.void.bodyCollection",
  supplier_payment: "payments.void.bodySupplier",
} as const;

/** Takes a payment back, with the reason for the books. A deleted one also leaves the lists. */
export function takeBackPayment(payment: PaymentRow, mode: "void" | "remove") {
  const { kind, number, documentNumber, partyName, amount } = payment;
  // Falls back step by step, so the question has a name to show even for a payment without a
  // number or a document.
  const name = number ?? documentNumber ?? translate(`payments.kind.${kind}`);
  return askDeed({
    title: translate(`payments.${mode}.title`),
    text: (
      <>
        <p>
          <strong className="font-semibold">{name}</strong>
          {partyName && ` · ${partyName}`} · {formatRupees(amount)}
        </p>
        <p>
          {fillPlaceholders(translate(`payments.${mode}.body`), { number: number ?? "" })}{" "}
          {translate(CONSEQUENCES[kind])}
        </p>
      </>
    ),
    confirmLabel: translate(`payments.${mode}.confirm`),
    asksReason: {
      label: translate("payments.void.reasonLabel"),
      placeholder: translate("payments.void.reasonPlaceholder"),
      guide: "payments.list.void-reason",
    },
    // Runs with the reason that was entered; the two requests take the same arguments.
    run: (reason) => (mode === "void" ? voidPayment : removePayment)(payment, reason),
    done: translate(`payments.${mode}.done`),
    guide: mode === "void" ? "payments.list.void-confirm" : "payments.list.delete-confirm",
  });
}
