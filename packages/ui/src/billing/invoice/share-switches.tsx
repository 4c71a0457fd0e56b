/*
 * Draws the two switches, WhatsApp and email, that say whether an invoice goes to the customer
 * once it is saved. No state is kept here: each choice comes in through props, and a flip goes
 * back out through that choice's own callback. The rule for when a switch stands on is exported,
 * so other code can apply the same one.
 */
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToggleSwitch } from "#ui/kit/fields/toggle-switch.tsx";
import { Icon, type IconName } from "#ui/kit/icons/icon.tsx";

/** One way to send the invoice once it is saved. */
interface ShareChoice {
  shown: boolean;
  /** Whether the customer can be reached that way. */
  possible: boolean;
  /**
   * What was asked for, kept apart from whether it can be done. With `wanted` true and `possible`
   * false the switch shows off, and it comes on by itself once `possible` turns true.
   */
  wanted: boolean;
  onWanted: (wanted: boolean) => void;
}

export const isShared = ({ shown, possible, wanted }: ShareChoice) => shown && possible && wanted;

interface InvoiceShareSwitchesProps {
  /** It is sent from its own list. */
  isEstimate: boolean;
  whatsapp: ShareChoice;
  email: ShareChoice;
}

/**
 * `isEstimate` only picks the reason in the hint; it disables nothing. The hint appears only while
 * `possible` is false.
 */
export const InvoiceShareSwitches = ({ isEstimate, whatsapp, email }: InvoiceShareSwitchesProps) => (
  <div className="flex gap-4 border-t border-line pt-2">
    <InvoiceShareToggle
      choice={whatsapp}
      icon="whatsapp"
      label={translate("billing.invoice.whatsapp")}
      hint={translate(isEstimate ? "billing.pos.estimateNoShare" : "billing.pos.whatsappNeedsPhone")}
      guide="billing.invoice.send-whatsapp"
    />
    <InvoiceShareToggle
      choice={email}
      icon="email"
      label={translate("billing.invoice.email")}
      hint={translate(isEstimate ? "billing.pos.estimateNoShare" : "billing.invoice.emailNeedsAddress")}
      guide="billing.invoice.send-email"
    />
  </div>
);

interface InvoiceShareToggleProps {
  choice: ShareChoice;
  icon: IconName;
  label: string;
  /** Why it cannot be switched on. */
  hint: string;
  guide: string;
}

const InvoiceShareToggle = ({ choice, icon, label, hint, guide }: InvoiceShareToggleProps) =>
  choice.shown && (
    <span title={choice.possible ? undefined : hint}>
      <ToggleSwitch
        label={
          <span className="flex items-center gap-1.5">
            <Icon name={icon} />
            {label}
          </span>
        }
        checked={isShared(choice)}
        disabled={!choice.possible}
        onChange={choice.onWanted}
        {...guideId(guide)}
      />
    </span>
  );
