import { translate } from "#ui/i18n/translate.ts";
import { TabPill } from "#ui/kit/list/tab-pill.tsx";

export type DetailTab = "summary" | "activity";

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
