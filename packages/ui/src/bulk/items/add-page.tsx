/*
 * Shows the page on which many new items are entered in a grid. The page waits for field settings
 * and reference lists, then hands them to a screen that sets up the shared grid for items. One
 * function, standardOf, tells what a row gets where it says nothing, and it serves the grid, the
 * judging of rows and the payload alike, so that all three agree. A note above the rows counts
 * names that are shared and offers to allow them in the settings.
 */
import { useCallback, useMemo } from "react";
import { api } from "#ui/api/endpoints.ts";
import { errorText } from "#ui/api/errors.ts";
import { useItemFieldConfig } from "#ui/data/field-config.ts";
import { useItemPhotoUpload } from "#ui/data/item-photos.ts";
import { useCategories, useUnits } from "#ui/data/properties.ts";
import { useSaveSettings, useSettings } from "#ui/data/settings.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToggleSwitch } from "#ui/kit/fields/toggle-switch.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { useEditionCapability } from "#ui/session/modules.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { BulkAddGrid } from "../add-grid.tsx";
import { type GridFieldConfig, NO_FIELD_CONFIG, type ReferenceOptions } from "../columns.ts";
import { GridLoading } from "../loading.tsx";
import { type BulkGridRow, withNameJudged, withPriceJudged } from "../rows.ts";
import {
  ITEM_BULK_ADD_DEFAULT_COLUMNS,
  ITEM_BULK_ADD_LIST_ID,
  itemBulkDescriptor,
  itemBulkWithoutPhotos,
} from "./columns.ts";
import { itemCreatePayload, listedItemValues, newItemStandard } from "./payloads.ts";
import { mayCostThat } from "./price-question.ts";
import { useCreateItemReferences, useItemReferences } from "./references.ts";

export function ItemBulkAddPage() {
  // The config has a default and is thus never missing, so isPending must hold the grid back:
  // otherwise it would open with the default before the shop's own fields are known.
  const { data: config = NO_FIELD_CONFIG, isPending } = useItemFieldConfig();
  const { references, hasFailed, retry } = useItemReferences();
  if (!isPending && references) return <ItemBulkAddScreen config={config} references={references} />;
  return (
    <GridLoading
      titleKey="inventory.list.bulkAdd"
      descriptor={itemBulkDescriptor}
      guide="inventory.bulk-add"
      failure={hasFailed && "inventory.bulk.listsFailed"}
      onRetry={retry}
    />
  );
}

interface ItemBulkAddScreenProps {
  config: GridFieldConfig;
  references: ReferenceOptions;
}

function ItemBulkAddScreen({ config, references }: ItemBulkAddScreenProps) {
  const settings = useSettings().inventory;
  const { data: units } = useUnits();
  const { data: categories } = useCategories();
  // Units and categories may still be loading and count as empty until then; the standard is made
  // again when they arrive. The memo keeps one function between renders, on which the identity of
  // judge depends.
  const standardOf = useMemo(
    () => newItemStandard(settings, units ?? [], categories ?? []),
    [settings, units, categories],
  );
  // A setting that is absent counts as not allowed.
  const { allowDuplicateItemNames: mayShareNames = false } = settings;
  // The price is judged first, and the name is judged on the row that comes out of it. The
  // callback changes only with the standard or the setting.
  const judge = useCallback(
    (row: BulkGridRow) => withNameJudged(withPriceJudged(row, standardOf), mayShareNames),
    [standardOf, mayShareNames],
  );
  const canManage = usePermission("inventory.item.manage");
  const { attach } = useItemPhotoUpload();
  // Photos need both the capability of the edition and a field that the shop has not hidden.
  // Failing either, the grid gets the descriptor without an image column, and an import with that
  // descriptor does not wait for photos.
  const hasPhotos = useEditionCapability("cloudFiles") && !config.hiddenFields.includes("imageKey");
  // Barcodes tell items of one name apart only when both sides have one: 111 against 222 is
  // another item, 111 against an empty barcode is not. The same permission decides about managing
  // and editing here.
  return (
    <BulkAddGrid
      descriptor={hasPhotos ? itemBulkDescriptor : itemBulkWithoutPhotos}
      config={config}
      titleKey="inventory.list.bulkAdd"
      guidePrefix="inventory.bulk-add"
      columnsListId={ITEM_BULK_ADD_LIST_ID}
      defaultVisible={ITEM_BULK_ADD_DEFAULT_COLUMNS}
      references={references}
      canManage={canManage}
      standardOf={standardOf}
      judge={judge}
      notice={(rows) => <SharedNames rows={rows} />}
      toPayload={(row) => itemCreatePayload(row, standardOf, config.customFields)}
      create={(item) => api.items.create(item)}
      list={api.items.list}
      mark={({ name }) => name}
      mayAdd={mayCostThat}
      mayRepeat={mayShareNames}
      isOther={(item, { barcode }) => Boolean(barcode && item.barcode && barcode !== item.barcode)}
      shownAs={(item) => listedItemValues(item, config.customFields)}
      canEdit={canManage}
      attachImage={attach}
      onCreateReferences={useCreateItemReferences()}
    />
  );
}

/** Sizes of one thing that have its name: the shop may be told to take them, here and now. */
function SharedNames({ rows }: { rows: readonly BulkGridRow[] }) {
  const toast = useToast();
  const mayChange = usePermission("settings.global");
  const { mutate, isPending } = useSaveSettings<"inventory">();
  // Counts rows, not names: three rows marked with this issue give 3. Rows without issues are
  // passed over by the optional chaining.
  const n = rows.filter(({ issues }) => issues?.name === "shared-name").length;
  if (n === 0) return null;
  // The switch keeps no state of its own. It shows as on while the save is running and falls back
  // to off when that ends, so a failed save needs no undoing, just the message.
  const allow = () =>
    mutate(
      { key: "inventory", change: () => ({ allowDuplicateItemNames: true }) },
      {
        onSuccess: () => toast({ tone: "success", message: translate("inventory.bulk.sharedNames.saved") }),
        onError: (error) => toast({ tone: "error", message: errorText(error) }),
      },
    );
  return (
    <Note tone="warning" className="m-2">
      <span className="flex flex-wrap items-center gap-2">
        {translate("inventory.bulk.sharedNames.text", { n })}
        {mayChange && (
          <ToggleSwitch
            checked={isPending}
            onChange={allow}
            label={translate("settings.inventory.allowDuplicateNames")}
          />
        )}
      </span>
    </Note>
  );
}
