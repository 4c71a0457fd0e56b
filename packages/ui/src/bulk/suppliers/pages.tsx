/*
 * Fits the shared add and edit grids to suppliers: which columns and permissions apply, how a row
 * becomes a request and how a stored supplier becomes a row again. Import and bulk add are one
 * grid under two titles, so they also share the column choice kept under one list id. Editing
 * keeps a choice of its own and leaves some columns out.
 */
import { CreateSupplierSchema } from "#shared/commerce/suppliers.ts";
import { api } from "#ui/api/endpoints.ts";
import { useFieldConfig } from "#ui/data/field-config.ts";
import { useSupplierRowUpdater } from "#ui/data/suppliers.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { BulkAddGrid } from "../add-grid.tsx";
import { BulkEditPage } from "../edit-grid.tsx";
import { judgedBy } from "../rows.ts";
import {
  SUPPLIER_BULK_DEFAULT_COLUMNS,
  SUPPLIER_BULK_EDIT_EXCLUDED_COLUMNS,
  supplierImportDescriptor,
} from "./columns.ts";
import { supplierCreatePayload, supplierRowValues, supplierUpdatePayload } from "./payloads.ts";

/**
 * Made once, outside the components: useRows judges the open rows again whenever it gets another
 * judge function, and one made while rendering would be another each time.
 */
const judgeSupplier = judgedBy(CreateSupplierSchema, supplierCreatePayload);

export const SupplierImportPage = () => <SupplierAddGrid titleKey="suppliers.import.title" />;
export const SupplierBulkAddPage = () => <SupplierAddGrid titleKey="suppliers.list.addBulk" />;

function SupplierAddGrid({ titleKey }: { titleKey: TextKey }) {
  const { data: config } = useFieldConfig("supplier");
  // Stored suppliers are known again by their phone. As mayRepeat is set, useSaveNewRows asks
  // before it leaves out rows whose phone the shop has already.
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
      shownAs={supplierRowValues}
      canEdit={usePermission("suppliers.edit")}
    />
  );
}

export function SupplierBulkEditPage() {
  const { data: config } = useFieldConfig("supplier");
  const { updateRow, readAgain } = useSupplierRowUpdater();
  return (
    <BulkEditPage
      handedAs="supplierIds"
      loadError="suppliers.list.loadError"
      descriptor={supplierImportDescriptor}
      config={config}
      excludedColumns={SUPPLIER_BULK_EDIT_EXCLUDED_COLUMNS}
      defaultVisible={SUPPLIER_BULK_DEFAULT_COLUMNS}
      columnsListId="suppliers-bulk-edit"
      guidePrefix="suppliers.bulk-edit"
      titleKey="suppliers.bulk.editTitle"
      canManage={usePermission("suppliers.edit")}
      toRowValues={supplierRowValues}
      toUpdatePayload={supplierUpdatePayload}
      update={updateRow}
      read={api.suppliers.get}
      onSaved={readAgain}
    />
  );
}
