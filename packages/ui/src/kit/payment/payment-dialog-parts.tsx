import { type ReactNode, useState } from "react";
import { Button } from "#ui/kit/button/button.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";

interface PaymentAmountHeaderProps {
  label?: string;
  title: string;
  subtitle?: string | undefined;
  /** The title is a number of a document. */
  mono?: boolean;
  /** Formatted. */
  amount: string;
  caption: string;
  /** Nothing is due: the amount is the party's own. */
  isInFavour?: boolean | undefined;
}

/** What a payment is for, and what is due. */
export function PaymentAmountHeader(props: PaymentAmountHeaderProps) {
  const { label, title, subtitle, mono = false, amount, caption, isInFavour = false } = props;
  return (
    <header className="flex items-start justify-between gap-4 border-b border-line pb-3">
      <div className="min-w-0">
        {label && <p className="text-label text-ink-3">{label}</p>}
        <p className={classList("truncate font-semibold", mono ? "input-mono text-title" : "text-read")}>
          {title}
        </p>
        {subtitle && <p className="truncate text-ink-2">{subtitle}</p>}
      </div>
      <div className="flex-none text-right">
        <p
          className={classList(
            "text-figure font-semibold",
            isInFavour ? "text-success-ink" : "text-warning-ink",
          )}
        >
          {amount}
        </p>
        <p className="text-label text-ink-3">{caption}</p>
      </div>
    </header>
  );
}

/** A field that few need: it takes the place of its button and stays. */
export function RevealFieldToggle(props: { label: string; guide: string; children: ReactNode }) {
  const { label, guide, children } = props;
  const [isRevealed, setIsRevealed] = useState(false);
  if (isRevealed) return children;
  return (
    <Button
      variant="subtle"
      className="justify-self-start text-accent-ink"
      icon="plus"
      onClick={() => setIsRevealed(true)}
      guide={guide}
    >
      {label}
    </Button>
  );
}
