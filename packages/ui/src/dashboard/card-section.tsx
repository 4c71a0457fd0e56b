import type { ReactNode } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";

interface CardSectionProps {
  title: string;
  /** Small, beside the title. */
  meta?: ReactNode;
  control?: ReactNode;
  /** Leads to the whole of it. */
  link?: ReactNode;
  guide?: string;
  /** For rows and tables, which have edges of their own. */
  flush?: boolean;
  children: ReactNode;
}

/** One subject of a dashboard or an insight page. Whoever places them draws the lines between them. */
export function CardSection({ title, meta, control, link, guide, flush, children }: CardSectionProps) {
  return (
    <section className="min-w-0" {...(guide && guideId(guide))}>
      <header className="flex min-h-10 flex-wrap items-center gap-x-3 gap-y-1 px-4 py-1.5">
        <h2 className="max-w-full truncate text-read font-semibold" title={title}>
          {title}
        </h2>
        {meta && <span className="min-w-0 truncate pt-px text-label text-ink-3">{meta}</span>}
        <span className="ml-auto flex flex-wrap items-center gap-3">
          {control}
          {link}
        </span>
      </header>
      <div className={classList(!flush && "px-4 pb-4")}>{children}</div>
    </section>
  );
}

/** Parts a section from what follows it; a table at its end needs no line of its own. */
export const SectionRow = ({ children }: { children: ReactNode }) => (
  <div className="min-w-0 break-inside-avoid border-b border-line [&_tr:last-child>td]:border-b-0">
    {children}
  </div>
);

interface TextLinkProps {
  label: string;
  onOpen: () => void;
  guide?: string;
}

/** "Details →" */
export const TextLink = ({ label, onOpen, guide }: TextLinkProps) => (
  <button
    type="button"
    className="flex flex-none items-center gap-1 rounded-(--radius-sm) text-label font-medium text-accent-ink hover:underline"
    onClick={onOpen}
    {...(guide && guideId(guide))}
  >
    {label.replace(/ →$/, "")}
    <Icon name="chevronRight" size={12} />
  </button>
);

export const DetailsLink = (props: { onOpen: () => void; guide: string }) => (
  <TextLink {...props} label={translate("analytics.details")} />
);

/** What a section says when it has nothing to show. */
export const SectionNote = ({ children, failed }: { children: ReactNode; failed?: boolean }) => (
  <p
    role={failed ? "alert" : undefined}
    className={classList("py-1", failed ? "text-danger-ink" : "text-ink-3")}
  >
    {children}
  </p>
);
