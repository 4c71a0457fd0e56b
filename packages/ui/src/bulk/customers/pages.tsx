/*
 * Binds the shared bulk grids to customers, as pages for importing, adding and editing. Adding and
 * importing are one grid under two titles; it turns each row into a create payload, judges it by
 * the schema and sends it with an idempotency key. Editing starts from ids that a list handed over
 * and sends the changed columns of each row.
 */
import { CreateCustomerSchema } from "#shared/commerce/customers.ts";
import { api } from "#ui/api/endpoints.ts";
import { useCustomerRowUpdater } from "#ui/data/customers.ts";
import { useFieldConfig } from "#ui/data/field-config.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { BulkAddGrid } from "../add-grid.tsx";
import { BulkEditPage } from "../edit-grid.tsx";
import { judgedBy } from "../rows.ts";
import {
  CUSTOMER_BULK_DEFAULT_COLUMNS,
  CUSTOMER_BULK_EDIT_EXCLUDED_COLUMNS,
  customerImportDescriptor,
} from "./columns.ts";
import { customerCreatePayload, customerRowValues, customerUpdatePayload } from "./payloads.ts";

/**
 * Built once outside the components, so its identity stays the same over renders. It judges the
 * very payload that is sent, as both come from `customerCreatePayload`.
 */
const judgeCustomer = judgedBy(CreateCustomerSchema, customerCreatePayload);

export const CustomerImportPage = () => <CustomerAddGrid titleKey="customers.import.title" />;
export const CustomerBulkAddPage = () => <CustomerAddGrid titleKey="customers.list.addBulk" />;

/**
 * Both pages pass the same `columnsListId` and descriptor, so a change here reaches import and
 * bulk adding together.
 */
function CustomerAddGrid({ titleKey }: { titleKey: TextKey }) {
  const { data: config } = useFieldConfig("customer");
  return (
    <BulkAddGrid
      descriptor={customerImportDescriptor}
      config={config}
      titleKey={titleKey}
      guidePrefix="customers.import"
      columnsListId="customers-bulk-add"
      defaultVisible={CUSTOMER_BULK_DEFAULT_COLUMNS}
      canManage={usePermission("customers.create")}
      toPayload={customerCreatePayload}
      judge={judgeCustomer}
      create={(customer, idempotencyKey) => api.customers.create({ ...customer, idempotencyKey })}
      list={api.customers.list}
      mark={({ phone }) => phone ?? null}
      shownAs={customerRowValues}
      canEdit={usePermission("customers.edit")}
    />
  );
}

/**
 * `handedAs` has to equal the name in the descriptor's `bulkEdit`, or the ids are not found and
 * the page goes back to the list.
 */
export function CustomerBulkEditPage() {
  const { data: config } = useFieldConfig("customer");
  // `updateRow` runs once for each row that is sent, `readAgain` once after the whole run.
  const { updateRow, readAgain } = useCustomerRowUpdater();
  return (
    <BulkEditPage
      handedAs="customerIds"
      loadError="customers.list.loadError"
      descriptor={customerImportDescriptor}
      config={config}
      excludedColumns={CUSTOMER_BULK_EDIT_EXCLUDED_COLUMNS}
      defaultVisible={CUSTOMER_BULK_DEFAULT_COLUMNS}
      columnsListId="customers-bulk-edit"
      guidePrefix="customers.bulk-edit"
      titleKey="customers.bulk.editTitle"
      canManage={usePermission("customers.edit")}
      toRowValues={customerRowValues}
      toUpdatePayload={customerUpdatePayload}
      update={updateRow}
      read={api.customers.get}
      onSaved={readAgain}
    />
  );
}
