import { useState } from "react";
import type { BrandResponse } from "#shared/commerce/brands.ts";
import {
  useBrands,
  useCreateBrand,
  useDeleteBrand,
  useNewBrand,
  useUpdateBrand,
} from "#ui/data/properties.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { NamedOptions, SelectField } from "#ui/kit/fields/select-field.tsx";
import { DeletePropertyDialog } from "../delete-dialog.tsx";
import { NamesPanel } from "../names-panel.tsx";
import { PropertyDialog } from "../property-dialog.tsx";
import { RequiredTextField, useRequiredText } from "../required-text.tsx";

export function BrandsPanel({ canManage }: { canManage: boolean }) {
  const { mutateAsync: createBrand } = useCreateBrand();
  return (
    <NamesPanel
      guide="inventory.brands"
      noun="brand"
      longest={120}
      deleteGuide="inventory.brands.delete-btn"
      texts={{
        title: "inventory.properties.tabBrands",
        add: "inventory.brands.newBrand",
        single: "inventory.properties.bulk.newBrand",
        bulk: "inventory.properties.bulk.addBrands",
        bulkHint: "inventory.properties.bulk.addBrandsSub",
        names: "inventory.properties.bulk.brandNamesLabel",
        placeholder: "inventory.properties.bulk.brandsPlaceholder",
        search: "inventory.brands.searchPlaceholder",
        empty: "inventory.brands.empty",
      }}
      emptyHint={translate("inventory.brands.emptyHint")}
      icon="item"
      canManage={canManage}
      list={useBrands()}
      create={(name) => createBrand({ name })}
      editor={(brand, close) => <BrandDialog brand={brand} onClose={close} />}
      remover={(brand, close) => <DeleteBrandDialog key={brand.id} brand={brand} onClose={close} />}
    />
  );
}

/** Without a brand it adds one. */
function BrandDialog({ brand, onClose }: { brand: BrandResponse | null; onClose: () => void }) {
  const name = useRequiredText(brand?.name);
  return (
    <PropertyDialog
      title={translate(brand ? "inventory.brands.editBrand" : "inventory.brands.newBrand")}
      entry={brand}
      read={() => {
        const typed = name.take();
        return typed && { name: typed };
      }}
      create={useNewBrand()}
      update={useUpdateBrand()}
      done={translate("inventory.brands.saved")}
      onClose={onClose}
      saveGuide="inventory.brands.save-btn"
    >
      <RequiredTextField
        label={translate("inventory.brands.nameLabel")}
        placeholder={translate("inventory.brands.namePlaceholder")}
        text={name}
        maxLength={120}
        guide="inventory.brands.name-input"
      />
    </PropertyDialog>
  );
}

function DeleteBrandDialog({ brand, onClose }: { brand: BrandResponse; onClose: () => void }) {
  const { data: brands = [] } = useBrands();
  const [reassignToId, setReassignToId] = useState("");
  return (
    <DeletePropertyDialog
      title={translate("inventory.brands.deleteTitle")}
      deletion={useDeleteBrand()}
      input={{ id: brand.id, reassignToId: reassignToId || null }}
      done={translate("inventory.brands.deleted")}
      onClose={onClose}
      guide="inventory.brands.confirm-delete-btn"
    >
      <p>{fillPlaceholders(translate("inventory.brands.deleteBody"), { name: brand.name })}</p>
      {brand.itemCount > 0 && (
        <SelectField
          label={translate("inventory.brands.reassignLabel")}
          className="mt-3"
          value={reassignToId}
          onChange={setReassignToId}
          guide="inventory.brands.reassign-select"
        >
          <option value="">{translate("inventory.brands.reassignNone")}</option>
          <NamedOptions of={brands.filter(({ id }) => id !== brand.id)} />
        </SelectField>
      )}
    </DeletePropertyDialog>
  );
}
