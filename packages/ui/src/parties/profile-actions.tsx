import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { RecordRowActions } from "#ui/kit/record/record-status.tsx";

interface PartyProfileActionsProps {
  status: "active" | "inactive";
  /** A button shows for each action that is given. */
  onRecordPayment?: (() => void) | undefined;
  onEdit?: (() => void) | undefined;
  onArchive?: (() => void) | undefined;
  onDelete?: (() => void) | undefined;
  editLabel: string;
  /** "customers.customer-modal" */
  guide: string;
  paymentGuide: string;
}

/** In the head of a customer's or supplier's profile. */
export function PartyProfileActions(props: PartyProfileActionsProps) {
  const { status, onRecordPayment, onEdit, onArchive, onDelete, editLabel, guide, paymentGuide } = props;
  return (
    <>
      {onRecordPayment && (
        <Button
          type="button"
          variant="ghost"
          leftIcon={<Icon name="recordPayment" />}
          onClick={onRecordPayment}
          {...guideId(paymentGuide)}
        >
          {translate("ledger.recordPayment")}
        </Button>
      )}
      {onEdit && (
        <Button
          type="button"
          variant="ghost"
          leftIcon={<Icon name="edit" />}
          onClick={onEdit}
          {...guideId(`${guide}.edit-btn`)}
        >
          {editLabel}
        </Button>
      )}
      <RecordRowActions status={status} onArchive={onArchive} onDelete={onDelete} guidePrefix={guide} />
    </>
  );
}
