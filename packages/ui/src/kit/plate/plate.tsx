import { classList } from "#ui/kit/theme/class-list.ts";

interface PlateRow {
  label: string;
  amount: string;
}

interface PlateProps {
  label: string;
  /** A formatted amount without its rupee sign: "1,24,500.00". */
  amount: string;
  /** A short remark at the right of the label. */
  note?: string;
  /** What is left to settle, in the colour of its state. With nothing left, null keeps its room, unless all is on one line. */
  rest?: (PlateRow & { tone: "due" | "ok"; note?: string | null }) | null;
  /** The same figure as another paper has it. */
  also?: PlateRow | undefined;
  /** On one line, where there is less height. */
  inline?: boolean;
  className?: string;
}

/** From ten lakh up the figure is set smaller, so that it always fits a narrow rail. */
const LONG_AMOUNT = "10,00,000.00".length;

/** The one figure that people came for. At most one on a screen. */
export function Plate({ label, amount, note, rest, also, inline = false, className }: PlateProps) {
  const [rupees, paise] = amount.split(".");
  return (
    <div
      className={classList(
        "plate",
        amount.length >= LONG_AMOUNT && "plate-long",
        inline && "plate-inline",
        className,
      )}
    >
      <div className="flex justify-between gap-2 text-label text-plate-ink-2">
        <span>{label}</span>
        <span>{note}</span>
      </div>
      <div className="flex items-baseline justify-end text-total font-semibold">
        <span className="mr-1 text-figure leading-none font-medium text-plate-ink-2">₹</span>
        {rupees}
        {paise !== undefined && <span className="text-figure leading-none">.{paise}</span>}
      </div>
      {/* Spoken as it changes: the money that goes back over the counter. */}
      <div role="status" className="contents">
        {rest === null && !inline && (
          <div aria-hidden className="invisible mt-1 w-full border-t pt-1 text-figure">
            0
          </div>
        )}
        {rest && (
          <SecondFigure {...rest} className={rest.tone === "due" ? "text-plate-due" : "text-plate-ok"} />
        )}
      </div>
      {also && <SecondFigure {...also} />}
    </div>
  );
}

interface SecondFigureProps extends PlateRow {
  /** What else to know of it. */
  note?: string | null;
  className?: string;
}

const SecondFigure = ({ label, amount, note, className }: SecondFigureProps) => (
  <div className="mt-1 flex w-full items-baseline justify-between gap-2 border-t border-plate-line pt-1">
    <span className="text-label text-plate-ink-2">
      {label}
      {note && <span className="block text-plate-ink">{note}</span>}
    </span>
    <span className={classList("text-figure font-semibold", className)}>{amount}</span>
  </div>
);
