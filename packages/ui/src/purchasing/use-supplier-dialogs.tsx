/*
 * Lets a purchasing screen view, edit and add suppliers through a single dialog slot. The openers
 * all write one state, and modal is derived from it, so opening one dialog replaces the other and
 * closing sets the state back to null. Only an id is held for viewing; a loader reads the supplier
 * before the view is drawn.
 */
import { type ReactNode, useState } from "react";
import type { SupplierResponse } from "#shared/commerce/suppliers.ts";
import { api } from "#ui/api/endpoints.ts";
import { useRead } from "#ui/data/reads.ts";
import { translate } from "#ui/i18n/translate.ts";
import { onDemand } from "#ui/kit/overlay/on-demand.tsx";
import { UnreadProfile } from "#ui/parties/unread-profile.tsx";
import { usePermission } from "#ui/session/permissions.ts";

/**
 * Imported dynamically, which keeps the form and the view out of what this module pulls in
 * statically.
 */
const SupplierFormDialog = onDemand(
  async () => (await import("#ui/suppliers/form/supplier-form-dialog.tsx")).SupplierFormDialog,
);
const SupplierViewModal = onDemand(
  async () => (await import("#ui/suppliers/view/supplier-view-modal.tsx")).SupplierViewModal,
);

/**
 * The tag decides what else is there: an existing supplier has an id, a new one only the name to
 * start from.
 */
type Opened = { dialog: "view" | "edit"; supplierId: string } | { dialog: "new"; name: string };

interface SupplierDialogs {
  /** Each is null for those who may not. */
  viewSupplier: ((id: string) => void) | null;
  editSupplier: ((id: string) => void) | null;
  newSupplier: ((name: string) => void) | null;
  /** To draw once, where the hook is used. */
  modal: ReactNode;
}

/** Shows, edits and adds suppliers over a purchasing screen. */
export function useSupplierDialogs(onSaved?: (supplier: SupplierResponse) => void): SupplierDialogs {
  const canView = usePermission("suppliers.view");
  const canEdit = usePermission("suppliers.edit");
  const canCreate = usePermission("suppliers.create");
  const [opened, open] = useState<Opened | null>(null);
  const close = () => open(null);
  // Has a name of its own because the view uses it too. Editing from the view of supplier "s1"
  // sets the state to dialog "edit" with "s1", so the form takes the view's place without a close
  // in between.
  const editSupplier = canEdit ? (supplierId: string) => open({ dialog: "edit", supplierId }) : null;
  // One form serves both edit and new: edit passes the id and no initial values, new passes the
  // name and no id. The view can only lead on to the form if the user may edit.
  return {
    viewSupplier: canView ? (supplierId) => open({ dialog: "view", supplierId }) : null,
    editSupplier,
    newSupplier: canCreate ? (name) => open({ dialog: "new", name }) : null,
    modal:
      opened &&
      (opened.dialog === "view" ? (
        <SupplierViewLoader
          supplierId={opened.supplierId}
          onClose={close}
          onEdit={editSupplier ? () => editSupplier(opened.supplierId) : undefined}
        />
      ) : (
        <SupplierFormDialog
          supplierId={opened.dialog === "edit" ? opened.supplierId : undefined}
          initial={opened.dialog === "new" ? { name: opened.name } : undefined}
          onClose={close}
          onSaved={onSaved}
        />
      )),
  };
}

interface SupplierViewLoaderProps {
  supplierId: string;
  onClose: () => void;
  onEdit: (() => void) | undefined;
}

/** The profile of a supplier of whom only the id is known. */
function SupplierViewLoader({ supplierId, onClose, onEdit }: SupplierViewLoaderProps) {
  const { data: supplier, error, refetch } = useRead(api.suppliers.get, supplierId);
  return supplier ? (
    <SupplierViewModal supplier={supplier} onClose={onClose} onEdit={onEdit} />
  ) : (
    <UnreadProfile
      title={translate("purchasing.supplierCard.view")}
      error={error}
      refetch={refetch}
      onClose={onClose}
    />
  );
}
