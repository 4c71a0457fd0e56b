/*
 * Shows where the refund goes in one of three forms, chosen by the customer's terms: a fixed line
 * for cash, a three-way question when other invoices are unpaid, or a plain switch between cash
 * and credit. The order of the checks matters, since dues count only where credit is offered. The
 * choice itself lives with the caller, which passes `value` and hears of changes through
 * `onChange`.
 */
import type { ReactNode } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { SegmentedControl } from "#ui/kit/fields/segmented-control.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { formatRupees } from "#ui/lib/money-format.ts";
import type { RefundChoice } from "./refund.ts";

interface RefundMethodPickerProps {
  value: RefundChoice;
  onChange: (choice: RefundChoice) => void;
  creditOffered: boolean;
  /** What the customer owes on other invoices. */
  otherDues: string;
}

/** Where the money of a return goes. */
export function RefundMethodPicker(props: RefundMethodPickerProps) {
  const { value, onChange, creditOffered, otherDues } = props;
  const refundMethod = translate("returns.compose.refundMethod");
  const cash = translate("billing.pos.method.cash");

  // Without credit there is nothing to choose, so cash is plain text and `onChange` is never
  // called.
  if (!creditOffered) {
    return (
      <Captioned caption={refundMethod}>
        <p className="flex items-center gap-1.5" {...guideId("returns.return-composer.refund-cash")}>
          <Icon name="cash" className="text-ink-2" />
          {cash}
        </p>
      </Captioned>
    );
  }
  // `otherDues` is a decimal string, so it is made a number for this comparison only: "900.00"
  // asks the question, "0.00" falls through. The original string goes to `formatRupees`.
  if (Number(otherDues) > 0) {
    const caption = translate("returns.compose.creditAskTitle");
    return (
      <Captioned caption={caption}>
        <p className="text-label text-ink-2">
          {translate("returns.compose.creditAskBody", { amount: formatRupees(otherDues) })}
        </p>
        <SegmentedControl
          ariaLabel={caption}
          size="sm"
          value={value}
          onChange={onChange}
          options={[
            { value: "settle", label: translate("returns.compose.settleDues") },
            { value: "keep", label: translate("returns.compose.keepCredit") },
            { value: "cash", label: translate("returns.compose.refund") },
          ]}
          guide="returns.return-composer.credit-ask"
        />
      </Captioned>
    );
  }
  // The options here leave out "settle" and "keep", and those above leave out "credit". `value`
  // must therefore be a choice that fits the terms, as `refundInForce` makes it, or no segment
  // would match.
  return (
    <Captioned caption={refundMethod}>
      <SegmentedControl
        ariaLabel={refundMethod}
        size="sm"
        value={value}
        onChange={onChange}
        options={[
          { value: "cash", label: cash },
          { value: "credit", label: translate("billing.pos.method.credit") },
        ]}
        guide="returns.return-composer.refund-method"
      />
      {value === "credit" && (
        <p className="text-label text-ink-3">{translate("returns.compose.refundCreditHint")}</p>
      )}
    </Captioned>
  );
}

function Captioned({ caption, children }: { caption: string; children: ReactNode }) {
  return (
    <section className="grid justify-items-start gap-1">
      <h3 className="text-label font-medium text-ink-2">{caption}</h3>
      {children}
    </section>
  );
}
