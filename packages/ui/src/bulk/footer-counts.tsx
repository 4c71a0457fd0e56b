/*
 * Shows one count in a grid's footer, after a separating dot, as plain text or as a button that
 * leads to the rows it counts.
 */
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";

interface FooterCountProps {
  count: number;
  label: string;
  tone?: "warning" | "danger";
  /** Leads to the first of them. */
  onShow?: () => void;
}

/** " · 3 failed"; nothing for none. */
export function FooterCount({ count, label, tone, onShow }: FooterCountProps) {
  // Callers can therefore list all their counts without checking for zero first.
  if (count === 0) return null;
  return (
    <span
      className={classList(tone === "warning" && "text-warning-ink", tone === "danger" && "text-danger-ink")}
    >
      {" "}
      ·{" "}
      {onShow ? (
        <PlainButton className="underline" onClick={onShow}>
          {count} {label}
        </PlainButton>
      ) : (
        `${count} ${label}`
      )}
    </span>
  );
}
