import { type ReactNode, useId } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";

interface PropertyDialogProps {
  title: string;
  onClose: () => void;
  onSave: () => void;
  isSaving: boolean;
  saveGuide: string;
  children: ReactNode;
}

/** Adds or edits one entry. Draw it while it is open. */
export function PropertyDialog(props: PropertyDialogProps) {
  const { title, onClose, onSave, isSaving, saveGuide, children } = props;
  const formId = useId();
  return (
    <Modal
      open
      size="form"
      title={title}
      onClose={onClose}
      footer={
        <>
          <Button type="button" variant="ghost" onClick={onClose}>
            {translate("common.cancel")}
          </Button>
          <Button type="submit" form={formId} loading={isSaving} {...guideId(saveGuide)}>
            {translate("common.save")}
          </Button>
        </>
      }
    >
      <form
        id={formId}
        noValidate
        className="flex flex-col gap-3"
        onSubmit={(event) => {
          event.preventDefault();
          if (!isSaving) onSave();
        }}
      >
        {children}
      </form>
    </Modal>
  );
}
