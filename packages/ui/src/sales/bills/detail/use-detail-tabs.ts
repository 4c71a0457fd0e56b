import { useState } from "react";
import { flushSync } from "react-dom";
import type { DetailTab } from "#ui/kit/record/detail-tabs.tsx";
import { BILL_RETURNS_SECTION_ID } from "./returns.tsx";

export function useDetailTabs() {
  const [tab, setTab] = useState<DetailTab>("summary");
  return {
    tab,
    setTab,
    showReturns() {
      // At once: the section must stand in the page before it can be scrolled to.
      flushSync(() => setTab("summary"));
      document
        .getElementById(BILL_RETURNS_SECTION_ID)
        ?.scrollIntoView({ behavior: "smooth", block: "start" });
    },
  };
}
