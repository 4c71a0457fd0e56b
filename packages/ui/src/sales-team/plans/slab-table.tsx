/*
 * Lets somebody edit the slabs of a tiered commission plan as table rows: where a slab begins,
 * where it ends and its rate. It keeps no state of its own: the rows come in as `slabs`, an edit,
 * a removal or an added row goes out through `onChange` as a new array, and the table shows it
 * once the caller passes that array back. Where a slab begins is not typed but worked out by
 * `derivedSlabFrom`, so that cell is read-only. Once `error` is set, `slabFault` decides which
 * cells are marked.
 */
import type { CommissionMetric } from "#shared/commerce/commission-plans.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { PrefixedInput, RupeeInput } from "#ui/kit/fields/prefixed-input.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { readWholeNumber } from "#ui/kit/fields/text-readers.ts";
import {
  DEFAULT_COMMISSION_SLAB,
  derivedSlabFrom,
  MAX_COMMISSION_SLABS,
  type SlabRow,
  slabFault,
} from "./plan-form.ts";

interface SlabTableProps {
  /**
   * Held by the caller and not changed in place here. The order counts, since a slab is known by
   * its index alone.
   */
  slabs: SlabRow[];
  metric: CommissionMetric;
  /** Told once somebody tried to save; the rows say then which of them it is. */
  error: string | undefined;
  /**
   * Gets the whole list and not the changed row, ready to take the place of `slabs`.
   */
  onChange: (slabs: SlabRow[]) => void;
}

/** The rate for each part of the month's sales or bills. */
export function SlabTable({ slabs, metric, error, onChange }: SlabTableProps) {
  const isRevenue = metric === "revenue";
  // Copies the row at `index` with the changed fields laid over it and passes the other row
  // objects on as they are. The copy matters: an added row is the shared `DEFAULT_COMMISSION_SLAB`
  // object itself, so writing into a row would change the default for later rows, too.
  const changeRow = (index: number, changed: Partial<SlabRow>) =>
    onChange(slabs.map((slab, place) => (place === index ? { ...slab, ...changed } : slab)));
  const isWrong = (index: number, field: "end" | "rate") => {
    // Without `error` no row is checked, so a row that is still being filled in is not marked
    // before a save was tried.
    const fault = error ? slabFault({ tieredSlabs: slabs, tieredMetric: metric }, index) : undefined;
    // Both comparisons have to agree, so a fault marks one cell of its row. With
    // `commission.editor.rateRequired`, "rate" gives true === true and is marked, while "end"
    // gives true === false and stays plain. Any other fault turns this round and marks the end.
    return fault !== undefined && (fault === "commission.editor.rateRequired") === (field === "rate");
  };
  // The texts are the React keys of the header cells as well, so the two of a pair have to differ.
  const heads = isRevenue
    ? ([translate("commission.slab.fromRevenue"), translate("commission.slab.toRevenue")] as const)
    : ([translate("commission.slab.fromCount"), translate("commission.slab.toCount")] as const);

  return (
    <div className="flex flex-col items-start gap-2">
      <table className="-mx-2 w-[calc(100%+1rem)] table-fixed border-separate border-spacing-x-2 border-spacing-y-1">
        <thead className="text-left text-label text-ink-2">
          <tr>
            {heads.map((head) => (
              <th key={head} scope="col" className="font-medium">
                {head}
              </th>
            ))}
            <th scope="col" className="w-28 font-medium">
              {translate("commission.slab.rate")}
            </th>
            <td className="w-7" />
          </tr>
        </thead>
        <tbody>
          {slabs.map((slab, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: a slab is its place; two may say the same.
            <tr key={index}>
              <td>
                <AmountInput
                  hasSign={isRevenue}
                  readOnly
                  tabIndex={-1}
                  aria-label={translate("commission.slab.fromAria")}
                  title={translate("commission.slab.fromDerived")}
                  value={derivedSlabFrom(slabs, index)}
                />
              </td>
              <td>
                <AmountInput
                  hasSign={isRevenue}
                  invalid={isWrong(index, "end")}
                  aria-label={translate("commission.slab.toAria")}
                  placeholder={
                    index === slabs.length - 1
                      ? translate("commission.slab.unlimited")
                      : isRevenue
                        ? "50000"
                        : "50"
                  }
                  value={slab.toAmount}
                  onChange={(event) => changeRow(index, { toAmount: event.target.value })}
                />
              </td>
              <td>
                <PrefixedInput
                  prefix="%"
                  side="right"
                  inputMode="decimal"
                  className="text-right"
                  invalid={isWrong(index, "rate")}
                  aria-label={translate("commission.slab.rateAria")}
                  value={slab.ratePercent}
                  onChange={(event) => changeRow(index, { ratePercent: event.target.value })}
                />
              </td>
              <td>
                <IconButton
                  icon="close"
                  label={translate("commission.slab.remove")}
                  onClick={() => onChange(slabs.filter((_, place) => place !== index))}
                />
              </td>
            </tr>
          ))}
        </tbody>
      </table>
      {error && (
        <p role="alert" className="text-label text-danger-ink">
          {error}
        </p>
      )}
      <Button
        variant="subtle"
        icon="plus"
        disabled={slabs.length >= MAX_COMMISSION_SLABS}
        onClick={() => onChange([...slabs, DEFAULT_COMMISSION_SLAB])}
        guide="commission.commission-plans.add-slab-btn"
      >
        {translate("commission.slab.add")}
      </Button>
    </div>
  );
}

interface AmountInputProps extends Omit<React.ComponentProps<typeof TextInput>, "prefix" | "shape"> {
  /** Rupees, and not bills. */
  hasSign: boolean;
}

/**
 * What stands after the spread wins over the caller's props: `className`, and for a count `reads`
 * and `inputMode` as well. `hasSign` is taken out first, so it is not passed on to the input.
 */
const AmountInput = ({ hasSign, ...input }: AmountInputProps) =>
  hasSign ? (
    <RupeeInput {...input} className="text-right" />
  ) : (
    <TextInput {...input} reads={readWholeNumber} inputMode="numeric" className="text-right" />
  );
