import { useMemo } from "react";
import { Navigate, useNavigate } from "react-router";
import { CreateCustomerSchema } from "#shared/commerce/customers.ts";
import { api } from "#ui/api/endpoints.ts";
import { useCustomerRowUpdater, useCustomersByIds } from "#ui/data/customers.ts";
import { useFieldConfig } from "#ui/data/field-config.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { CUSTOMER_PATHS } from "#ui/paths/customers.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { BulkAddGrid } from "../add-grid.tsx";
import { BulkEditGrid } from "../edit-grid.tsx";
import { useHandedIds } from "../handed-ids.ts";
import { GridLoading } from "../loading.tsx";
import { judgedBy } from "../rows.ts";
import {
  CUSTOMER_BULK_DEFAULT_COLUMNS,
  CUSTOMER_BULK_EDIT_EXCLUDED_COLUMNS,
  CUSTOMER_GRID_COLUMNS,
  CUSTOMER_REQUIRED_KEYS,
  customerImportDescriptor,
} from "./columns.ts";
import { customerCreatePayload, customerRowValues, customerUpdatePayload } from "./payloads.ts";

const judgeCustomer = judgedBy(CreateCustomerSchema, customerCreatePayload);

export const CustomerImportPage = () => <CustomerAddGrid titleKey="customers.import.title" />;
export const CustomerBulkAddPage = () => <CustomerAddGrid titleKey="customers.bulk.addTitle" />;

function CustomerAddGrid({ titleKey }: { titleKey: TextKey }) {
  const { data: config } = useFieldConfig("customer");
  const descriptor = useMemo(() => customerImportDescriptor(config), [config]);
  return (
    <BulkAddGrid
      descriptor={descriptor}
      config={config}
      titleKey={titleKey}
      backKey="customers.import.back"
      backRoute={CUSTOMER_PATHS.list}
      guidePrefix="customers.import"
      columnsListId="customers-bulk-add"
      defaultVisible={CUSTOMER_BULK_DEFAULT_COLUMNS}
      alwaysOnColumns={CUSTOMER_REQUIRED_KEYS}
      canManage={usePermission("customers.create")}
      toPayload={customerCreatePayload}
      judge={judgeCustomer}
      create={(customer, idempotencyKey) => api.customers.create({ ...customer, idempotencyKey })}
      list={api.customers.list}
      mark={({ phone }) => phone ?? null}
    />
  );
}

export function CustomerBulkEditPage() {
  const navigate = useNavigate();
  const ids = useHandedIds("customerIds");
  const { data: config } = useFieldConfig("customer");
  const { row: customers, error, retry } = useCustomersByIds(ids);
  const { updateRow, settle } = useCustomerRowUpdater();
  const canManage = usePermission("customers.edit");
  if (ids.length === 0) return <Navigate to={CUSTOMER_PATHS.list} replace />;
  if (!customers?.length) {
    return (
      <GridLoading
        titleKey="customers.bulk.editTitle"
        backKey="customers.import.back"
        guide="customers.bulk-edit"
        failure={error !== null && "customers.list.loadError"}
        onRetry={retry}
        onBack={() => void navigate(CUSTOMER_PATHS.list)}
      />
    );
  }
  return (
    <BulkEditGrid
      records={customers}
      columns={CUSTOMER_GRID_COLUMNS}
      identityKey="name"
      config={config}
      excludedColumns={CUSTOMER_BULK_EDIT_EXCLUDED_COLUMNS}
      alwaysOnColumns={CUSTOMER_REQUIRED_KEYS}
      defaultVisible={CUSTOMER_BULK_DEFAULT_COLUMNS}
      columnsListId="customers-bulk-edit"
      guidePrefix="customers.bulk-edit"
      titleKey="customers.bulk.editTitle"
      backKey="customers.import.back"
      backRoute={CUSTOMER_PATHS.list}
      rowNounOneKey="customers.bulk.rowOne"
      rowNounManyKey="customers.bulk.rowMany"
      identityPlaceholderKey="customers.import.namePlaceholder"
      canManage={canManage}
      toRowValues={customerRowValues}
      toUpdatePayload={customerUpdatePayload}
      update={updateRow}
      settle={settle}
    />
  );
}
