/*
 * The common frame of dialogs that book money, plus a field for the payment's reference. The frame
 * keeps no state: the caller supplies the fields as children, starts the booking in onSubmit and
 * passes its progress back in. Nothing here closes the dialog after a success, so the caller has
 * to. A failure appears above the fields, which stay in place for another try.
 */
import type { ReactNode } from "react";
import { errorText } from "#ui/api/errors.ts";
import { guideId } from "#ui/guides/registry.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";

interface BookingDialogProps {
  title: string;
  /** What is being booked. */
  header: ReactNode;
  /** What the booking does to the accounts. */
  posting: string;
  submitLabel: string;
  /**
   * While isPending holds, cancelling and closing are blocked and the submit button shows that it
   * is loading. The error is read only when isError is set.
   */
  booking: { isPending: boolean; isError: boolean; error: unknown };
  /**
   * Text key handed to errorText along with the error of a failed booking.
   */
  errorKey: TextKey;
  /**
   * Base for the ids of the parts: "-cancel" and "-submit" are appended to it.
   */
  guide: string;
  onSubmit: () => void;
  onClose: () => void;
  children: ReactNode;
}

/** Asks for the last details before money is booked. */
export function BookingDialog(props: BookingDialogProps) {
  const { title, header, posting, submitLabel, booking, errorKey, guide, onSubmit, onClose, children } =
    props;
  return (
    <Modal
      open
      size="form"
      // Closed in the middle of the booking, the dialog could not say how it went.
      onClose={() => booking.isPending || onClose()}
      title={title}
      guide={guide}
      footer={
        <>
          <Button
            type="button"
            variant="ghost"
            disabled={booking.isPending}
            onClick={onClose}
            {...guideId(`${guide}-cancel`)}
          >
            {translate("common.cancel")}
          </Button>
          <Button
            type="button"
            data-enter-submit=""
            loading={booking.isPending}
            onClick={onSubmit}
            {...guideId(`${guide}-submit`)}
          >
            {submitLabel}
          </Button>
        </>
      }
    >
      <div className="grid grid-cols-1 gap-3">
        {header}
        {booking.isError && <Note tone="danger">{errorText(booking.error, errorKey)}</Note>}
        {children}
        <p className="text-label text-ink-3">{posting}</p>
      </div>
    </Modal>
  );
}

interface ReferenceFieldProps {
  value: string;
  /**
   * Receives the bare text, not the event; the caller must store it and pass it back as value, or
   * typing has no effect.
   */
  onChange: (reference: string) => void;
  guide: string;
}

/** The number that the bank or the payee gave the payment. */
export const ReferenceField = ({ value, onChange, guide }: ReferenceFieldProps) => (
  <FormField
    label={translate("expenses.form.referenceNumber")}
    optionalNote={translate("common.optionalNote")}
  >
    {(field) => (
      <TextInput
        {...field}
        value={value}
        placeholder={translate("expenses.payModal.referencePlaceholder")}
        onChange={(event) => onChange(event.target.value)}
        {...guideId(`${guide}-reference`)}
      />
    )}
  </FormField>
);
