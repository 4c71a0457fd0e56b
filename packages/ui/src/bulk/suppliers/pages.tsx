import { Navigate } from "react-router";
import { CreateSupplierSchema } from "#shared/commerce/suppliers.ts";
import { api } from "#ui/api/endpoints.ts";
import { useFieldConfig } from "#ui/data/field-config.ts";
import { useFreshRows } from "#ui/data/fresh-record.ts";
import { useSupplierRowUpdater } from "#ui/data/suppliers.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { SUPPLIER_ROUTES } from "#ui/paths/suppliers.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { BulkAddGrid } from "../add-grid.tsx";
import { BulkEditGrid } from "../edit-grid.tsx";
import { useHandedIds } from "../handed-ids.ts";
import { GridLoading } from "../loading.tsx";
import { judgedBy } from "../rows.ts";
import {
  SUPPLIER_BULK_DEFAULT_COLUMNS,
  SUPPLIER_BULK_EDIT_EXCLUDED_COLUMNS,
  supplierImportDescriptor,
} from "./columns.ts";
import { supplierCreatePayload, supplierRowValues, supplierUpdatePayload } from "./payloads.ts";

const judgeSupplier = judgedBy(CreateSupplierSchema, supplierCreatePayload);

export const SupplierImportPage = () => <SupplierAddGrid titleKey="suppliers.import.title" />;
export const SupplierBulkAddPage = () => <SupplierAddGrid titleKey="suppliers.bulk.addTitle" />;

function SupplierAddGrid({ titleKey }: { titleKey: TextKey }) {
  const { data: config } = useFieldConfig("supplier");
  return (
    <BulkAddGrid
      descriptor={supplierImportDescriptor}
      config={config}
      titleKey={titleKey}
      guidePrefix="suppliers.import"
      columnsListId="suppliers-bulk-add"
      defaultVisible={SUPPLIER_BULK_DEFAULT_COLUMNS}
      canManage={usePermission("suppliers.create")}
      toPayload={supplierCreatePayload}
      judge={judgeSupplier}
      create={(supplier) => api.suppliers.create(supplier)}
      list={api.suppliers.list}
      mark={({ phone }) => phone}
      mayRepeat
    />
  );
}

export function SupplierBulkEditPage() {
  const ids = useHandedIds("supplierIds");
  const { data: config } = useFieldConfig("supplier");
  const { row: suppliers, error, retry } = useFreshRows(ids, api.suppliers.get);
  const { updateRow, settle } = useSupplierRowUpdater();
  const canManage = usePermission("suppliers.edit");
  if (ids.length === 0) return <Navigate to={SUPPLIER_ROUTES.list} replace />;
  if (!suppliers) {
    return (
      <GridLoading
        titleKey="suppliers.bulk.editTitle"
        backKey={supplierImportDescriptor.backKey}
        backRoute={supplierImportDescriptor.backRoute}
        guide="suppliers.bulk-edit"
        failure={error !== null && "suppliers.list.loadError"}
        onRetry={retry}
      />
    );
  }
  return (
    <BulkEditGrid
      records={suppliers}
      descriptor={supplierImportDescriptor}
      config={config}
      excludedColumns={SUPPLIER_BULK_EDIT_EXCLUDED_COLUMNS}
      defaultVisible={SUPPLIER_BULK_DEFAULT_COLUMNS}
      columnsListId="suppliers-bulk-edit"
      guidePrefix="suppliers.bulk-edit"
      titleKey="suppliers.bulk.editTitle"
      canManage={canManage}
      toRowValues={supplierRowValues}
      toUpdatePayload={supplierUpdatePayload}
      update={updateRow}
      read={api.suppliers.get}
      settle={settle}
    />
  );
}
