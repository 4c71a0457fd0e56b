import { useNavigate } from "react-router";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { PopoverPanel } from "#ui/kit/popover/popover-panel.tsx";
import { usePopover } from "#ui/kit/popover/use-popover.ts";
import { BILLING_SCREEN_PATHS } from "../opening/new-bill.ts";
import type { BillingScreen } from "../sale/open-bill.ts";
import { openBills } from "../sale/store.ts";

const BILLING_MODES = [
  { id: "quick", label: "billing.tabs.modeQuick" },
  { id: "pos", label: "billing.tabs.modePos" },
  { id: "invoice", label: "billing.tabs.modeInvoice" },
] as const satisfies readonly { id: BillingScreen; label: string }[];

export interface BillingModeSwitchProps {
  mode: BillingScreen;
  /** The bill on the screen, which goes along. */
  billId: string;
}

/** Takes the open bill to another billing screen. */
export function BillingModeSwitch({ mode, billId }: BillingModeSwitchProps) {
  const navigate = useNavigate();
  const popover = usePopover();
  const title = translate("billing.tabs.switchType");
  const current = BILLING_MODES.find(({ id }) => id === mode);

  function choose(id: BillingScreen) {
    popover.close();
    if (id === mode) return;
    openBills.move(billId, id);
    void navigate(BILLING_SCREEN_PATHS[id], { replace: true });
  }

  return (
    <>
      <Button
        {...popover.button}
        variant="subtle"
        title={title}
        icon="billingSwitch"
        guide="billing.tabs.mode-btn"
      >
        {current && translate(current.label)}
      </Button>
      <PopoverPanel
        {...popover.panel}
        label={title}
        guide="billing.tabs.mode-menu"
        width={148}
        className="p-1"
      >
        {BILLING_MODES.map(({ id, label }) => (
          <button
            key={id}
            type="button"
            aria-current={id === mode || undefined}
            data-start={id === mode ? "" : undefined}
            className="menu-row"
            onClick={() => choose(id)}
            {...guideId(`billing.tabs.mode-${id}`)}
          >
            <span className="flex-1">{translate(label)}</span>
            {id === mode && <Icon name="check" className="text-accent-ink" />}
          </button>
        ))}
      </PopoverPanel>
    </>
  );
}
