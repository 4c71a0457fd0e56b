/*
 * Draws a controlled decimal field that checks nothing itself: the parent keeps the text and works
 * out the problem.
 */
import { TextInput } from "#ui/kit/fields/text-input.tsx";

interface QuantityFieldProps {
  label: string;
  /**
   * Text, not a number, so that a half-typed "1." is not rewritten under the user's hands.
   */
  value: string;
  /**
   * Null alone leaves the field unmarked.
   */
  problem: string | null;
  onChange: (quantity: string) => void;
  guide: string;
}

/** A quantity in a table, with what is wrong about it below. */
export function QuantityField({ label, value, problem, onChange, guide }: QuantityFieldProps) {
  return (
    <span className="flex flex-col items-end py-1">
      <TextInput
        shape="gridCell"
        className="h-7! w-24 text-right"
        aria-label={label}
        inputMode="decimal"
        invalid={problem !== null}
        value={value}
        onFocus={({ target }) => target.select()}
        onChange={({ target }) => onChange(target.value)}
        guide={guide}
      />
      {problem && <span className="text-label whitespace-normal text-danger-ink">{problem}</span>}
    </span>
  );
}
