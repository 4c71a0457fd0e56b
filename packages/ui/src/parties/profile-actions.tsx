/*
 * Draws the buttons in the head of a party's profile. PartyProfileActions shows a payment and an
 * edit button where their handlers are given, and passes archiving and deleting on to
 * RecordRowActions along with the status. No permission is asked here: a caller withholds an
 * action by leaving out its handler.
 */
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import type { IconName } from "#ui/kit/icons/icon.tsx";
import { RecordRowActions } from "#ui/kit/record/record-status.tsx";

/** A button shows for each that is given. */
export interface ProfileActions {
  onRecordPayment?: (() => void) | undefined;
  onEdit?: (() => void) | undefined;
  onArchive?: (() => void) | undefined;
  onDelete?: (() => void) | undefined;
}

interface PartyProfileActionsProps extends ProfileActions {
  status: "active" | "inactive";
  paymentLabel?: string;
  editLabel: string;
  /** "customers.customer-modal" */
  guide: string;
  /**
   * Given whole, whereas the edit button's name is built from `guide`: "customers.customer-modal"
   * becomes "customers.customer-modal.edit-btn".
   */
  paymentGuide: string;
}

/** In the head of the profile of a customer, supplier or salesperson. */
export function PartyProfileActions(props: PartyProfileActionsProps) {
  const { status, onRecordPayment, onEdit, onArchive, onDelete, editLabel, guide, paymentGuide } = props;
  // The default also applies to a label passed as undefined, and is translated at render, not once
  // when the module loads.
  const { paymentLabel = translate("ledger.recordPayment") } = props;
  return (
    <>
      {onRecordPayment && (
        <ProfileAction icon="recordPayment" onClick={onRecordPayment} guide={paymentGuide}>
          {paymentLabel}
        </ProfileAction>
      )}
      {onEdit && (
        <ProfileAction icon="edit" onClick={onEdit} guide={`${guide}.edit-btn`}>
          {editLabel}
        </ProfileAction>
      )}
      <RecordRowActions status={status} onArchive={onArchive} onDelete={onDelete} guidePrefix={guide} />
    </>
  );
}

interface ProfileActionProps {
  icon: IconName;
  onClick: () => void;
  guide: string;
  children: string;
}

const ProfileAction = ({ icon, onClick, guide, children }: ProfileActionProps) => (
  <Button variant="ghost" icon={icon} onClick={onClick} guide={guide}>
    {children}
  </Button>
);
