/*
 * Draws the coloured dot of a severity and the link from an insight to the page its action names.
 */
import { useNavigate } from "react-router";
import type { Insight, InsightSeverity } from "#shared/reports/insights.ts";
import { TextLink } from "#ui/figures/card-section.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { insightActionLabel } from "./wording.ts";

const SEVERITY_COLORS: Readonly<Record<InsightSeverity, string>> = {
  attention: "bg-danger-ink",
  watch: "bg-warning-ink",
  opportunity: "bg-accent",
  good: "bg-success-ink",
};

export const SeverityDot = ({ severity }: { severity: InsightSeverity }) => (
  <span className={classList("size-2 flex-none rounded-full", SEVERITY_COLORS[severity])} />
);

/** Leads to where something can be done about it. */
export function InsightActionLink({ insight, guide }: { insight: Insight; guide?: string }) {
  const navigate = useNavigate();
  // An action key without a wording still gets a label, spelled out from the key itself, so the
  // link remains. An insight without an action or a target gets no link.
  const label = insightActionLabel(insight);
  const to = insight.action?.to;
  if (!label || !to) return null;
  return <TextLink chevron label={label} onOpen={() => void navigate(to)} guide={guide} />;
}
