/*
 * Asks in two steps within one modal what a payment is for: first a choice of cards, then a
 * searchable list. Both steps are drawn from one table, whose entries pair a kind with its icon,
 * its direction of money and its list component. A kind given by the caller skips the first step.
 * The chosen entry and the search text are kept in the dialog, and a picked row is passed on
 * through onPick.
 */
import { useState } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ChoiceCard } from "#ui/kit/button/choice-card.tsx";
import { focusFirstField } from "#ui/kit/fields/focus-first.ts";
import { soughtText } from "#ui/kit/fields/phone.ts";
import { ListSearchBox } from "#ui/kit/list/list-search-box.tsx";
import { useSought } from "#ui/kit/list/list-state.ts";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import {
  CustomerPickList,
  InvoicePickList,
  type PaymentTarget,
  PurchasePickList,
  SupplierPickList,
} from "./pick-lists.tsx";

/**
 * The literal types matter: the allowed values of the kind prop and the translation keys are built
 * from them. A further kind also needs its title and its hint under payments.new.
 */
const KINDS = [
  {
    kind: "invoice",
    icon: "receipt",
    isReceived: true,
    searchLabel: "payments.new.searchInvoice",
    List: InvoicePickList,
  },
  {
    kind: "purchase",
    icon: "purchase",
    isReceived: false,
    searchLabel: "payments.new.searchPurchase",
    List: PurchasePickList,
  },
  {
    kind: "customer",
    icon: "customers",
    isReceived: true,
    searchLabel: "payments.new.searchCustomer",
    List: CustomerPickList,
  },
  {
    kind: "supplier",
    icon: "supplier",
    isReceived: false,
    searchLabel: "payments.new.searchSupplier",
    List: SupplierPickList,
  },
] as const;

interface NewPaymentDialogProps {
  /**
   * A flag left out counts as false and hides its cards. The flags filter the first step only; a
   * kind given by the caller opens its list whatever they say.
   */
  canReceive?: boolean;
  canPay?: boolean;
  /** What the money is for, where that is known, and what is then done. */
  kind?: (typeof KINDS)[number]["kind"];
  title?: string;
  onClose: () => void;
  /**
   * The dialog does not close itself after a pick, so the caller has to close it or move on.
   */
  onPick: (target: PaymentTarget) => void;
}

/** Asks what the money is for: first the kind, then which one. */
export function NewPaymentDialog(props: NewPaymentDialogProps) {
  const { canReceive, canPay, kind, onClose, onPick } = props;
  // The kind prop is read for the first render only; changing it later does not switch the list.
  const [chosen, choose] = useState(KINDS.find((one) => one.kind === kind) ?? null);
  const [search, setSearch] = useState("");
  // The list searches by this text, which can lag behind the box; while the two differ the list is
  // inert.
  const sought = useSought(search);
  const title = props.title ?? translate(chosen ? `payments.new.${chosen.kind}` : "payments.new.title");
  return (
    <Modal onClose={onClose} size="md" title={title} guide="payments.new.modal">
      {!chosen && (
        <>
          <p className="pb-3 text-read">{translate("payments.new.subtitle")}</p>
          <div ref={focusFirstField} className="grid grid-cols-2 gap-2">
            {KINDS.filter(({ isReceived }) => (isReceived ? canReceive : canPay)).map((one) => (
              <ChoiceCard
                key={one.kind}
                icon={one.icon}
                title={translate(`payments.new.${one.kind}`)}
                desc={translate(`payments.new.${one.kind}Hint`)}
                onClick={() => choose(one)}
                guide={`payments.new.${one.kind}`}
              />
            ))}
          </div>
        </>
      )}
      {chosen && (
        <>
          <div className="flex items-center gap-2 pb-2">
            {!kind && (
              <Button
                variant="subtle"
                icon="back"
                onClick={() => {
                  choose(null);
                  // The text was typed for one kind and would otherwise filter the list of the
                  // next.
                  setSearch("");
                }}
                guide="payments.new.back"
              >
                {translate("common.back")}
              </Button>
            )}
            <span ref={focusFirstField} className="flex-1 *:w-full">
              <ListSearchBox
                value={search}
                onChange={setSearch}
                label={translate(chosen.searchLabel)}
                guide="payments.new.search"
              />
            </span>
          </div>
          {/* Until the rows answer what is typed, Enter must choose none of them. */}
          <div className="max-h-85 min-h-40 overflow-y-auto" inert={sought !== soughtText(search)}>
            <chosen.List search={sought} onPick={onPick} />
          </div>
        </>
      )}
    </Modal>
  );
}
