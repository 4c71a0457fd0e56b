/*
 * Keeps which of a bill's two tabs is open and draws the pills that switch between them. The hook
 * owns the state, while the tab list holds none: it marks the tab it is given and hands clicks to
 * onTab.
 */
import { useState } from "react";
import { flushSync } from "react-dom";
import { translate } from "#ui/i18n/translate.ts";
import { TabPill } from "#ui/kit/list/tab-pill.tsx";
import { BILL_RETURNS_SECTION_ID } from "./returns.tsx";

export type DetailTab = "summary" | "activity";

export function useDetailTabs() {
  const [tab, setTab] = useState<DetailTab>("summary");
  return {
    tab,
    setTab,
    showReturns() {
      // At once: the section must stand in the page before it can be scrolled to.
      flushSync(() => setTab("summary"));
      // A bill without returns draws no such section, so the lookup may give null and the scroll
      // is then skipped.
      document
        .getElementById(BILL_RETURNS_SECTION_ID)
        ?.scrollIntoView({ behavior: "smooth", block: "start" });
    },
  };
}

interface DetailTabsProps {
  tab: DetailTab;
  onTab: (tab: DetailTab) => void;
  /** "billing.bills.expanded-tab" */
  guide: string;
}

export function DetailTabs({ tab, onTab, guide }: DetailTabsProps) {
  return (
    <div role="tablist" className="flex self-stretch">
      {(["summary", "activity"] as const).map((name) => (
        <TabPill
          key={name}
          label={translate(`billing.bills.tab_${name}`)}
          active={tab === name}
          onClick={() => onTab(name)}
          guide={`${guide}-${name}`}
        />
      ))}
    </div>
  );
}
