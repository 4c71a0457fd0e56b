/*
 * Describes the columns of the payments table and runs the question asked before a payment is
 * taken back. The columns get each row's menu from a function passed in, so this code knows
 * nothing of rights. `takeBackPayment` gathers a reason and hands it with the row to the void or
 * the remove request.
 */
import type { PaymentRow } from "#shared/commerce/payments.ts";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import type { Column } from "#ui/kit/list/columns.tsx";
import { SEEN_ON_ROW } from "#ui/kit/list/row-actions-cell.tsx";
import { askDeed } from "#ui/kit/overlay/deed.tsx";
import type { MenuEntry } from "#ui/kit/popover/menu-popover.tsx";
import { RowMenu } from "#ui/kit/popover/row-menu.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { formatRupees } from "#ui/lib/money-format.ts";
import { paymentMethodName } from "#ui/lib/payment-method-name.ts";
import { removePayment, voidPayment } from "./queries.ts";

/**
 * A receipt without a document is money held on account; any other kind without one shows a dash.
 * The same text serves as cell and as title.
 */
const againstOf = ({ documentNumber, kind }: PaymentRow) =>
  documentNumber ?? (kind === "receipt" ? translate("payments.onAccount") : "-");

export const paymentColumns = (
  menuOf: (payment: PaymentRow) => readonly MenuEntry[],
): Column<PaymentRow>[] => [
  {
    label: translate("words.date"),
    width: 100,
    look: "text-ink-2",
    cell: (payment) => formatDayMonthYear(payment.date),
  },
  {
    label: translate("payments.colNumber"),
    width: 102,
    look: "input-mono font-medium",
    // The title stays empty where the cell falls back to a dash.
    title: (payment) => payment.number,
    cell: (payment) => payment.number ?? "-",
  },
  {
    label: translate("payments.colParty"),
    width: 118,
    title: (payment) => payment.partyName,
    cell: (payment) => payment.partyName ?? translate("words.walkIn"),
  },
  {
    label: translate("words.type"),
    width: 140,
    // Voided outranks edited: a payment that was edited and later voided carries only the voided
    // badge.
    cell: ({ kind, status, edited }) => (
      <span className="flex gap-1.5">
        <ToneBadge>{translate(`payments.kind.${kind}`)}</ToneBadge>
        {status === "voided" && <ToneBadge tone="error">{translate("words.voided")}</ToneBadge>}
        {edited && status !== "voided" && (
          <ToneBadge tone="warning">{translate("payments.editedBadge")}</ToneBadge>
        )}
      </span>
    ),
  },
  {
    label: translate("payments.colAgainst"),
    width: 104,
    // Monospace is for real document numbers; the fallback words and the dash are shown muted.
    look: ({ documentNumber }) => (documentNumber ? "input-mono" : "text-ink-3"),
    title: againstOf,
    cell: againstOf,
  },
  {
    label: translate("payments.colMethod"),
    width: 76,
    look: "text-ink-2",
    cell: (payment) => paymentMethodName(payment.method),
  },
  {
    label: translate("words.amount"),
    width: 100,
    isAmount: true,
    look: ({ status }) => classList("font-semibold", status === "voided" && "line-through"),
    // The sign comes from `direction`, not from the amount: "in" puts a plus in front, anything
    // else a true minus sign rather than a hyphen. A voided row keeps its sign and is struck
    // through.
    cell: ({ direction, amount }) => `${direction === "in" ? "+" : "−"}${formatRupees(amount)}`,
  },
  {
    label: "",
    width: 52,
    isAmount: true,
    hasButtons: true,
    // The menu is built first, because a row with no entries must not get a button. The cell is
    // then `false`, which React renders as nothing.
    cell: (payment) => {
      const menu = menuOf(payment);
      return (
        menu.length > 0 && (
          <span className={SEEN_ON_ROW}>
            <RowMenu items={menu} guide="payments.list.row-more" />
          </span>
        )
      );
    },
  },
];

/**
 * What taking back does to the books, by kind of payment. Voiding and deleting share these texts,
 * and the lookup by `kind` fails to compile if a kind has no entry.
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
  // Names the payment by the best it has: its own number, else that of its document, else the word
  // for its kind.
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
          {translate(`payments.${mode}.body`, { number: number ?? "" })} {translate(CONSEQUENCES[kind])}
        </p>
      </>
    ),
    confirmLabel: translate(`payments.${mode}.confirm`),
    asksReason: {
      label: translate("words.reason"),
      placeholder: translate("payments.void.reasonPlaceholder"),
      guide: "payments.list.void-reason",
    },
    // Both functions take the row and the reason, so the mode only has to choose between them.
    run: (reason) => (mode === "void" ? voidPayment : removePayment)(payment, reason),
    done: translate(`payments.${mode}.done`),
    guide: mode === "void" ? "payments.list.void-confirm" : "payments.list.delete-confirm",
  });
}
