import { classList } from "#ui/kit/theme/class-list.ts";

interface BrandLogoProps {
  /** With a title the mark is a named picture; without one it is decoration. */
  title?: string;
  /** Sets the height; the width follows. */
  className?: string;
}

export function BrandLogo({ title, className }: BrandLogoProps) {
  return (
    <svg
      viewBox="0 0 20 20"
      className={classList("inline-block shrink-0", className)}
      role={title ? "img" : "presentation"}
      aria-label={title}
      aria-hidden={title ? undefined : true}
    >
      <rect width="20" height="20" rx="4" className="fill-ink" />
      <path d="M5 6h10M10 6v8.5" fill="none" strokeWidth="2.5" className="stroke-surface" />
    </svg>
  );
}
