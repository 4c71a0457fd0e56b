import { Children, type ComponentProps, createContext, type ReactNode, useContext } from "react";
import { classList } from "#ui/kit/theme/class-list.ts";
import { DetailFacts, type Facts } from "./detail-line.tsx";

export const SECTION_DENSITIES = {
  compact: { section: "py-3", gap: "gap-2" },
  default: { section: "py-4", gap: "gap-3" },
};
type SectionDensity = keyof typeof SECTION_DENSITIES;

/** The density of the section around a grid of fields. */
export const SectionDensityContext = createContext<SectionDensity>("compact");

/** The scrolling body of a form page: its sections, one below the other. */
export function FormBody({ className, ...rest }: ComponentProps<"div">) {
  return (
    <div {...rest} className={classList("flex min-h-0 flex-1 flex-col overflow-y-auto px-4", className)} />
  );
}

interface SectionCardProps {
  title: string;
  subtitle?: string;
  action?: ReactNode;
  inert?: boolean;
  density?: SectionDensity;
  children?: ReactNode;
}

/** A section of a form: its title at the left of the fields, or above them where there is no room beside. */
export function SectionCard(props: SectionCardProps) {
  const { title, subtitle, action, inert = false, density = "compact", children } = props;
  const { section, gap } = SECTION_DENSITIES[density];
  return (
    <section
      aria-disabled={inert || undefined}
      className={classList(
        "flex w-full max-w-[58rem] flex-none flex-wrap gap-x-4 gap-y-2 border-b border-line last:border-b-0",
        section,
        inert && "opacity-40",
      )}
    >
      <header className="flex flex-[1_0_11rem] flex-wrap content-start items-start justify-between gap-x-2 gap-y-1">
        <h2 className="text-read font-semibold">{title}</h2>
        {action}
        {subtitle && <p className="w-full text-label text-ink-3">{subtitle}</p>}
      </header>
      {Children.toArray(children).length > 0 && (
        <div className={classList("flex min-w-0 flex-[999_1_var(--fields,28rem)] flex-col", gap)}>
          <SectionDensityContext value={density}>{children}</SectionDensityContext>
        </div>
      )}
    </section>
  );
}

const COLUMNS = {
  1: "grid-cols-1",
  2: "grid-cols-1 sm:grid-cols-2",
  3: "grid-cols-1 sm:grid-cols-3",
  4: "grid-cols-2 sm:grid-cols-4",
};

export function FieldGrid({ cols = 1, children }: { cols?: keyof typeof COLUMNS; children?: ReactNode }) {
  const density = useContext(SectionDensityContext);
  // The shop may have switched off all that stands in it.
  return (
    <div
      className={classList("grid items-start empty:hidden", COLUMNS[cols], SECTION_DENSITIES[density].gap)}
    >
      {children}
    </div>
  );
}

interface DetailBlockProps {
  label: string;
  facts?: Facts;
  /** What else belongs there. */
  children?: ReactNode;
}

/** A group of a record view. */
export function DetailBlock({ label, facts = [], children }: DetailBlockProps) {
  return (
    <section className="mb-4.5 last:mb-0">
      <h3 className="mb-1 font-semibold">{label}</h3>
      <DetailFacts of={facts} />
      {children}
    </section>
  );
}
