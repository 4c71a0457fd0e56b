/*
 * Lets the discount unit be chosen, either from a bare dropdown or from one set into the head of
 * the discount column. Nothing is kept here: the unit comes in as a prop and the choice goes out
 * through onUnit, so the caller has to pass the new unit back for the dropdown to show it.
 */
import type { DiscountType } from "#shared/settings/billing.ts";
import { translate } from "#ui/i18n/translate.ts";
import { SelectDropdown } from "#ui/kit/popover/select-dropdown.tsx";

interface DiscountUnitSelectProps {
  unit: DiscountType;
  /**
   * Gets "flat" only for exactly that value; whatever else the dropdown reports counts as "pct",
   * so the result is a valid DiscountType without a cast.
   */
  onUnit: (unit: DiscountType) => void;
  ariaLabel: string;
  guide: string;
  className?: string;
}

/** Percent or rupees. */
export const DiscountUnitSelect = ({
  unit,
  onUnit,
  ariaLabel,
  guide,
  className,
}: DiscountUnitSelectProps) => (
  <SelectDropdown
    ariaLabel={ariaLabel}
    value={unit}
    options={[
      { value: "pct", label: "%" },
      { value: "flat", label: "₹" },
    ]}
    onChange={(chosen) => onUnit(chosen === "flat" ? "flat" : "pct")}
    align="right"
    menuWidth={72}
    chevronSize={12}
    className={className}
    guide={guide}
  />
);

interface DiscUnitHeaderProps {
  unit: DiscountType;
  onUnit: (unit: DiscountType) => void;
  guide: string;
}

/** Heads the discount column: its unit holds for every line. */
export const DiscUnitHeader = (props: DiscUnitHeaderProps) => (
  <span className="inline-flex items-center">
    {translate("billing.pos.colDiscBare")}
    <DiscountUnitSelect
      {...props}
      ariaLabel={translate("billing.pos.discColumnUnit")}
      className="h-5 w-auto gap-0 border-transparent bg-transparent px-1 text-label font-medium text-ink-2"
    />
  </span>
);
