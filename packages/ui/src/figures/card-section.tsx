import { createContext, type ReactNode, useContext } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";

interface CardSectionProps {
  title: string;
  /** Small, under the title. */
  meta?: ReactNode;
  control?: ReactNode;
  /** Leads to the whole of it. */
  link?: ReactNode;
  guide?: string;
  /** For rows and tables, which have edges of their own. */
  flush?: boolean;
  children: ReactNode;
}

/** By it a link says what it leads to, also to those who hear the links alone. */
const SectionTitle = createContext("");

/** One subject of a dashboard or an insight page. Whoever places them draws the lines between them. */
export function CardSection({ title, meta, control, link, guide, flush, children }: CardSectionProps) {
  return (
    <section className="min-w-0" {...guideId(guide)}>
      <header className="flex min-h-10 flex-wrap items-center gap-x-3 gap-y-1 px-4 py-1.5">
        <div className="max-w-full min-w-0">
          <h2 className="truncate text-read font-semibold" title={title}>
            {title}
          </h2>
          {meta && <div className="text-label text-ink-3">{meta}</div>}
        </div>
        <span className="ml-auto flex flex-wrap items-center gap-3">
          {control}
          <SectionTitle value={title}>{link}</SectionTitle>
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
  /** For words that don't say by themselves that they lead on. */
  chevron?: boolean;
  onOpen: () => void;
  guide?: string;
}

/** "Details →" */
export const TextLink = ({ label, chevron = false, onOpen, guide }: TextLinkProps) => (
  <PlainButton
    aria-label={`${label} ${useContext(SectionTitle)}`.trim()}
    className="flex flex-none items-center gap-1 rounded-(--radius-sm) text-label font-medium text-accent-ink hover:underline"
    onClick={onOpen}
    guide={guide}
  >
    {label}
    {chevron && <Icon name="chevronRight" size={12} />}
  </PlainButton>
);

export const DetailsLink = (props: { onOpen: () => void; guide: string }) => (
  <TextLink {...props} label={translate("analytics.details")} />
);

interface SectionNoteProps {
  failed?: boolean;
  /** In a section of that kind. */
  flush?: boolean;
  children: ReactNode;
}

/** What a section says when it has nothing to show. */
export const SectionNote = ({ failed, flush, children }: SectionNoteProps) => (
  <p
    role={failed ? "alert" : undefined}
    className={classList(flush ? "px-4 pt-1 pb-5" : "py-1", failed ? "text-danger-ink" : "text-ink-3")}
  >
    {children}
  </p>
);
