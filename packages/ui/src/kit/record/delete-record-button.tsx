import { useState } from "react";
import { errorText } from "#ui/api/errors.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ConfirmDialog } from "#ui/kit/overlay/confirm-dialog.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { usePermission } from "#ui/session/permissions.ts";

interface DeleteRecordButtonProps {
  section: "customers" | "suppliers" | "salespersons";
  /** "customers.customer-form" */
  guide: string;
  id: string;
  remove: {
    isPending: boolean;
    mutate: (id: string, then: { onSuccess: () => void; onError: (error: Error) => void }) => void;
  };
  disabled: boolean;
  onDeleted: () => void;
}

/** In the head of a record's form, for those who may: asks, deletes and says how it went. */
export function DeleteRecordButton(props: DeleteRecordButtonProps) {
  const { section, guide, id, remove, disabled, onDeleted } = props;
  const toast = useToast();
  const canDelete = usePermission(`${section}.edit`);
  const [asks, setAsks] = useState(false);

  const confirm = () =>
    remove.mutate(id, {
      onSuccess: () => {
        setAsks(false);
        toast({ tone: "success", message: translate(`${section}.form.deleted`) });
        onDeleted();
      },
      onError: (error) => toast({ tone: "error", message: errorText(error) }),
    });

  if (!canDelete) return null;
  return (
    <>
      <Button
        type="button"
        variant="danger"
        disabled={disabled}
        onClick={() => setAsks(true)}
        {...guideId(`${guide}.delete-btn`)}
      >
        {translate("common.delete")}
      </Button>
      <ConfirmDialog
        open={asks}
        onClose={() => setAsks(false)}
        onConfirm={confirm}
        title={translate(`${section}.form.deleteTitle`)}
        confirmLabel={translate("common.delete")}
        loading={remove.isPending}
        guide={`${guide}.confirm-delete-btn`}
      >
        {translate(`${section}.form.deleteBody`)}
      </ConfirmDialog>
    </>
  );
}
