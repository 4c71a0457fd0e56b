/*
 * Provides the common frame for a record's details: a header with title and actions, a row of tabs
 * and a scrolling body. It keeps no state, so the caller holds the current tab and supplies the
 * contents to match. The notices for tabs without contents are here too, so that they can cancel
 * the padding that this frame puts around its body.
 */
import type { ComponentProps, ReactNode } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { TabPill } from "#ui/kit/list/tab-pill.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { RecordTabs } from "#ui/kit/record/profile.tsx";
import { CategoryTile } from "../category-mark.tsx";

/**
 * Generic over the tab ids, so that a caller's `tab` and `onTab` are held to the same set of ids
 * as its list of tabs.
 */
interface RecordTab<Tab extends string> {
  id: Tab;
  label: string;
  /** Still to come: what it shows says so. */
  isToCome?: boolean;
}

interface RecordModalProps<Tab extends string> {
  title: string;
  /**
   * Null or empty leaves the line out of the header.
   */
  subtitle: string | null;
  categoryColor: string;
  /**
   * Sits in the header before the close button and doesn't shrink; a long title is truncated to
   * make room.
   */
  actions: ReactNode;
  tabs: readonly RecordTab<Tab>[];
  tab: Tab;
  onTab: (tab: Tab) => void;
  onClose: () => void;
  /** On to the next row of the list behind, or back to the one before. */
  onStep: (by: 1 | -1) => void;
  /** "expenses.expense-modal" */
  guide: string;
  children: ReactNode;
}

/** An expense or a schedule over the list that it was opened from. */
export function RecordModal<Tab extends string>(props: RecordModalProps<Tab>) {
  const { title, subtitle, categoryColor, actions, tabs, tab, onTab, onClose, onStep, guide, children } =
    props;
  // The panel has a fixed size that gives way to small windows: at 16 px to the rem it is 820 by
  // 556 px, and in a window 500 px high it is 468 px high. The header keeps its height and only
  // the body scrolls, for which it needs `min-h-0`, as a flex item otherwise won't shrink below
  // its contents.
  return (
    <Modal
      bare
      onClose={onClose}
      ariaLabel={title}
      panelClassName="flex h-[min(34.75rem,calc(100vh-2rem))] w-[min(51.25rem,calc(100vw-2rem))] flex-col"
    >
      <header className="flex flex-none items-center gap-3 px-4 pt-3 pb-2">
        <CategoryTile color={categoryColor} size="head" />
        <div className="min-w-0 flex-1">
          <h2 className="truncate text-title font-semibold" title={title}>
            {title}
          </h2>
          {subtitle && (
            <p className="truncate text-ink-2" title={subtitle}>
              {subtitle}
            </p>
          )}
        </div>
        <div className="flex flex-none items-center gap-2">{actions}</div>
        <IconButton
          icon="close"
          label={translate("common.close")}
          onClick={onClose}
          guide={`${guide}.close-btn`}
        />
      </header>
      <RecordTabs onStep={onStep}>
        {tabs.map(({ id, label, isToCome }) => (
          <span key={id} role="presentation" className={isToCome && tab !== id ? "flex opacity-60" : "flex"}>
            <TabPill
              label={label}
              active={tab === id}
              onClick={() => onTab(id)}
              guide={`${guide}.tabs-${id}`}
            />
          </span>
        ))}
      </RecordTabs>
      <div className="flex min-h-0 flex-1 flex-col gap-4 overflow-y-auto p-4">{children}</div>
    </Modal>
  );
}

/** The two tabs that both kinds of record will have. */
export const toComeTabs = () =>
  [
    { id: "attachments", label: translate("expenses.modal.attachments"), isToCome: true },
    { id: "activity", label: translate("expenses.modal.activity"), isToCome: true },
  ] as const;

/** At the place of the tab's other contents, and not within them. */
export const TabNotice = (props: ComponentProps<typeof ListNotice>) => (
  <div className="-mx-4 -my-4">
    <ListNotice {...props} />
  </div>
);

/**
 * The tab's id is part of both text keys, as in "attachmentsUnavailableTitle", so renaming an id
 * means renaming its texts.
 */
export const ToComeNotice = ({ tab }: { tab: "attachments" | "activity" }) => (
  <TabNotice
    icon={tab === "attachments" ? "attachment" : "clockHand"}
    title={translate(`expenses.modal.${tab}UnavailableTitle`)}
    hint={translate(`expenses.modal.${tab}UnavailableBody`)}
  />
);
