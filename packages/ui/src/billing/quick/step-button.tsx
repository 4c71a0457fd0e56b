import { translate } from "#ui/i18n/translate.ts";
import { steppedQuantity } from "./quantities.ts";

interface StepButtonProps {
  by: 1 | -1;
  /** What is counted. */
  of: string;
  quantity: string;
  onQty: (quantity: string) => void;
  tabIndex?: number;
}

/** One more, or one less, of an item in the cart. */
export const StepButton = ({ by, of, quantity, onQty, tabIndex }: StepButtonProps) => (
  <button
    type="button"
    tabIndex={tabIndex}
    className="step-button"
    aria-label={`${translate(by > 0 ? "billing.quickPos.increase" : "billing.quickPos.decrease")} - ${of}`}
    onClick={() => onQty(steppedQuantity(quantity, by))}
  >
    {by > 0 ? "+" : "−"}
  </button>
);
