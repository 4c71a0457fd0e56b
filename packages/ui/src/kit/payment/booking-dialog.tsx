import { type ReactNode, useRef } from "react";
import { failedWriteText } from "#ui/data/once-write.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { useKeptFocus } from "#ui/kit/button/kept-focus.ts";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { Modal, type ModalProps } from "#ui/kit/overlay/modal.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { usePressOnSave } from "#ui/kit/shortcuts/use-shortcut.ts";
import { useWhyClosedHere } from "#ui/session/places.ts";

interface BookingDialogProps {
  title: string;
  size?: ModalProps["size"];
  /** What is being booked. */
  header: ReactNode;
  /** What the booking does to the accounts. */
  posting?: string;
  submitLabel: string;
  /** Why there is nothing to book yet is said in the fields. */
  canSubmit?: boolean;
  booking: { isPending: boolean; isError: boolean; error: unknown };
  /** What of it was booked before the failure. */
  booked?: string | undefined;
  errorKey: TextKey;
  /** What the ids of its two buttons begin with, or the ids. */
  guide: string | { cancel?: string; submit: string };
  onSubmit: () => void;
  onClose: () => void;
  children: ReactNode;
}

/** Asks for the last details before money is booked. */
export function BookingDialog(props: BookingDialogProps) {
  const { title, size = "form", header, posting, submitLabel, canSubmit = true, guide, children } = props;
  const { booking, booked, errorKey, onSubmit, onClose } = props;
  const { isPending, isError, error } = booking;
  const guides: { panel?: string; cancel?: string; submit: string } =
    typeof guide === "string"
      ? { panel: guide, cancel: `${guide}-cancel`, submit: `${guide}-submit` }
      : guide;
  const whyClosed = useWhyClosedHere();
  const submitRef = useRef<HTMLButtonElement>(null);
  usePressOnSave(submitRef);
  const submitButton = useKeptFocus({ disabled: !canSubmit || whyClosed !== null, loading: isPending });
  return (
    <Modal
      holdsTyped
      size={size}
      // Closed in the middle of the booking, the dialog could not say how it went.
      onClose={() => isPending || onClose()}
      title={title}
      guide={guides.panel}
      footer={
        <>
          <Button variant="ghost" disabled={isPending} onClick={onClose} guide={guides.cancel}>
            {translate("common.cancel")}
          </Button>
          <Button
            ref={submitRef}
            data-enter-submit=""
            onClick={onSubmit}
            {...submitButton}
            guide={guides.submit}
          >
            {submitLabel}
          </Button>
        </>
      }
    >
      {/* What is changed now would not be booked. */}
      <div inert={isPending} className="grid grid-cols-1 gap-3">
        {header}
        {whyClosed && <Note tone="warning">{whyClosed}</Note>}
        {isError && (
          <Note tone="danger">
            {booked} {failedWriteText(error, errorKey)}
          </Note>
        )}
        {children}
        {posting && <p className="text-label text-ink-3">{posting}</p>}
      </div>
    </Modal>
  );
}

interface ReferenceFieldProps {
  value: string;
  onChange: (reference: string) => void;
  guide: string;
}

/** The number that the bank or the payee gave the payment. */
export const ReferenceField = ({ value, onChange, guide }: ReferenceFieldProps) => (
  <TextField
    label={translate("expenses.form.referenceNumber")}
    optionalNote={translate("common.optionalNote")}
    maxLength={80}
    value={value}
    placeholder={translate("expenses.payModal.referencePlaceholder")}
    onChange={onChange}
    guide={`${guide}-reference`}
  />
);
