import { useCustomerView } from "#ui/data/customers.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { NeedsConnection } from "#ui/kit/theme/connection.tsx";
import { CustomerDetailsGrid } from "./customer-details-grid.tsx";

interface CustomerViewByIdProps {
  id: string;
  onClose: () => void;
  onEdit?: (() => void) | undefined;
}

/** Who a customer is, also while the server is away. */
export function CustomerViewById({ id, onClose, onEdit }: CustomerViewByIdProps) {
  const { data: read } = useCustomerView(id);
  if (!read) return null;
  return (
    <Modal
      open
      size="lg"
      onClose={onClose}
      title={read.data.name}
      footer={
        onEdit && (
          <NeedsConnection active={read.stale}>
            <Button
              type="button"
              variant="ghost"
              leftIcon={<Icon name="edit" />}
              onClick={onEdit}
              {...guideId("customers.customer-modal.edit-btn")}
            >
              {translate("customers.viewModal.editCustomer")}
            </Button>
          </NeedsConnection>
        )
      }
    >
      <CustomerDetailsGrid customer={read.data} offline={read.stale} />
    </Modal>
  );
}
