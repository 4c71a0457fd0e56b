import { useNavigate } from "react-router";
import { translate } from "#ui/i18n/translate.ts";
import { usePassingFocus } from "#ui/kit/button/kept-focus.ts";
import { LinkButton } from "#ui/kit/button/link-button.tsx";
import { SETTINGS_PATHS } from "#ui/paths/settings.ts";
import { useGstStart, useRatesGrid, useUnchosenRates } from "./gst-start.ts";

/** Says that bills carry no GST yet, and later whose rates are still to be chosen. Over a bill only the first. */
export function GstStartLine({ onBill = false }: { onBill?: boolean }) {
  const navigate = useNavigate();
  const { asksGstin, asksRatesOf, isUnregistered, ratesAreRight } = useGstStart();
  const unregistered = usePassingFocus(isUnregistered);
  if (asksRatesOf && !onBill) return <RatesLine unchosen={asksRatesOf} onRight={ratesAreRight} />;
  if (!asksGstin) return null;
  const setting = { panel: "company", label: translate("settings.company.gstin") };
  return (
    <p className="text-ink-2">
      {translate("settings.company.noGst.text")}{" "}
      <LinkButton onClick={() => void navigate(SETTINGS_PATHS.panel("company"), { state: { setting } })}>
        {translate("settings.company.noGst.enter")}
      </LinkButton>
      {" · "}
      <LinkButton {...unregistered}>{translate("settings.company.noGst.unregistered")}</LinkButton>
    </p>
  );
}

interface RatesLineProps {
  unchosen: Parameters<typeof useUnchosenRates>[0];
  onRight: () => void;
}

function RatesLine({ unchosen, onRight }: RatesLineProps) {
  const items = useUnchosenRates(unchosen) ?? [];
  const n = items.length;
  const openGrid = useRatesGrid();
  const right = usePassingFocus(onRight);
  if (n === 0) return null;
  return (
    <p className="text-ink-2">
      <LinkButton onClick={() => void openGrid(items)}>
        {translate(`settings.company.firstGstin.${n === 1 ? "one" : "many"}`, { n })}
      </LinkButton>
      {" · "}
      <LinkButton {...right}>{translate("settings.company.firstGstin.right")}</LinkButton>
    </p>
  );
}
