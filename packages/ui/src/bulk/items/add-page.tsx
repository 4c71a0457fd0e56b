import { useMemo } from "react";
import { useNavigate } from "react-router";
import { api } from "#ui/api/endpoints.ts";
import { useItemFieldConfig } from "#ui/data/field-config.ts";
import { useItemPhotoUpload } from "#ui/data/item-photos.ts";
import { useCreateItem } from "#ui/data/item-writes.ts";
import { useUnitIdByCode } from "#ui/data/properties.ts";
import { ITEM_ROUTES } from "#ui/paths/items.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { BulkAddGrid } from "../add-grid.tsx";
import { type GridFieldConfig, NO_FIELD_CONFIG } from "../columns.ts";
import { GridLoading } from "../loading.tsx";
import {
  ITEM_ALWAYS_ON_COLUMNS,
  ITEM_BULK_ADD_DEFAULT_COLUMNS,
  ITEM_BULK_ADD_LIST_ID,
  itemBulkDescriptor,
} from "./columns.ts";
import { itemCreatePayload } from "./payloads.ts";
import { useCreateItemReferences, useItemReferences } from "./references.ts";

export function ItemBulkAddPage() {
  const navigate = useNavigate();
  const { data: config = NO_FIELD_CONFIG, isPending } = useItemFieldConfig();
  if (!isPending) return <ItemBulkAddScreen config={config} />;
  return (
    <GridLoading
      titleKey="inventory.bulk.title"
      backKey="inventory.bulk.back"
      guide="inventory.bulk-add"
      onBack={() => void navigate(ITEM_ROUTES.list)}
    />
  );
}

function ItemBulkAddScreen({ config }: { config: GridFieldConfig }) {
  const descriptor = useMemo(() => itemBulkDescriptor(config), [config]);
  const defaultUnitId = useUnitIdByCode("pcs");
  const { mutateAsync: create } = useCreateItem();
  const { attach } = useItemPhotoUpload();
  return (
    <BulkAddGrid
      descriptor={descriptor}
      config={config}
      titleKey="inventory.bulk.title"
      backKey="inventory.bulk.back"
      backRoute={ITEM_ROUTES.list}
      guidePrefix="inventory.bulk-add"
      columnsListId={ITEM_BULK_ADD_LIST_ID}
      defaultVisible={ITEM_BULK_ADD_DEFAULT_COLUMNS}
      alwaysOnColumns={ITEM_ALWAYS_ON_COLUMNS}
      references={useItemReferences()}
      canManage={usePermission("inventory.item.manage")}
      toPayload={(row) => itemCreatePayload(row, defaultUnitId, config.customFields)}
      create={(item) => create(item)}
      search={({ name }) => api.items.list({ search: name, sort: "recent" })}
      attachImage={({ id }, photo) => attach(id, photo)}
      onCreateReferences={useCreateItemReferences()}
    />
  );
}
