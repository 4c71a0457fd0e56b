import { classList } from "#ui/kit/theme/class-list.ts";

interface FooterCountProps {
  count: number;
  label: string;
  tone?: "warning" | "danger";
}

/** " · 3 failed"; nothing for none. */
export function FooterCount({ count, label, tone }: FooterCountProps) {
  if (count === 0) return null;
  return (
    <span
      className={classList(tone === "warning" && "text-warning-ink", tone === "danger" && "text-danger-ink")}
    >
      {" "}
      · {count} {label}
    </span>
  );
}
