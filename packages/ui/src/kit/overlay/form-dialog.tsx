import { type ReactNode, useId, useRef } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { useKeptFocus } from "#ui/kit/button/kept-focus.ts";
import { ErrorLine } from "#ui/kit/fields/error-text.tsx";
import { Modal, type ModalProps } from "#ui/kit/overlay/modal.tsx";
import { useShortcut } from "#ui/kit/shortcuts/use-shortcut.ts";

interface FormDialogProps extends Pick<ModalProps, "size" | "guide" | "onClose"> {
  title: string;
  onSave: () => void;
  saveLabel?: string;
  saveGuide?: string;
  cancelLabel?: string;
  cancelGuide?: string;
  canSave?: boolean;
  saving?: boolean;
  /** At the left end of its footer. */
  aside?: ReactNode;
  /** Why the last save was refused. */
  failure?: string | null;
  children: ReactNode;
}

/** A few fields with Save and Cancel; Enter and the key for Save save. Draw it while it is open. */
export function FormDialog(props: FormDialogProps) {
  const { title, onClose, onSave, canSave = true, saving = false, failure, size = "form", guide } = props;
  const { saveLabel = translate("common.save"), cancelLabel = translate("common.cancel") } = props;
  const { saveGuide, cancelGuide, aside, children } = props;
  const formId = useId();
  const formRef = useRef<HTMLFormElement>(null);
  useShortcut("save", () => formRef.current?.requestSubmit(), { ownerRef: formRef });
  const saveButton = useKeptFocus({ disabled: !canSave, loading: saving });
  return (
    <Modal
      holdsTyped
      size={size}
      title={title}
      onClose={onClose}
      guide={guide}
      footer={
        <>
          {aside}
          <Button variant="ghost" onClick={onClose} guide={cancelGuide}>
            {cancelLabel}
          </Button>
          <Button type="submit" form={formId} {...saveButton} guide={saveGuide}>
            {saveLabel}
          </Button>
        </>
      }
    >
      <form
        ref={formRef}
        id={formId}
        noValidate
        // What is typed after Save would be gone with the dialog.
        inert={saving}
        className="flex flex-col gap-3"
        onSubmit={(event) => {
          event.preventDefault();
          if (canSave && !saving) onSave();
        }}
      >
        {children}
        <ErrorLine error={failure} />
      </form>
    </Modal>
  );
}
