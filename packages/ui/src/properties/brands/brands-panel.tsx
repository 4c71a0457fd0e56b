/*
 * Fills the shared names panel with what is particular to brands: texts, the query, and the ways
 * to create, edit and delete. The panel gets a create callback that takes a bare name, while a
 * single brand is added or renamed in a dialog that a missing brand turns into an add form.
 * Deleting asks first and, when items use the brand, lets the person pick which brand they move
 * to.
 */
import { useState } from "react";
import type { BrandResponse } from "#shared/commerce/brands.ts";
import { api } from "#ui/api/endpoints.ts";
import { useBrands, useNewBrand } from "#ui/data/properties.ts";
import { useUpdate, useWrite } from "#ui/data/writes.ts";
import { translate } from "#ui/i18n/translate.ts";
import { NamedOptions, SelectField } from "#ui/kit/fields/select-field.tsx";
import { askDeed } from "#ui/kit/overlay/deed.tsx";
import { NamesPanel } from "../names-panel.tsx";
import { PropertyDialog } from "../property-dialog.tsx";
import { RequiredTextField, useRequiredText } from "../required-text.tsx";

export function BrandsPanel({ canManage }: { canManage: boolean }) {
  const { mutateAsync: createBrand } = useWrite(api.brands.create);
  // longest has the same 120 as maxLength in BrandDialog; change both together, or a name accepted
  // in one place is refused in the other.
  return (
    <NamesPanel
      guide="inventory.brands"
      noun="brand"
      longest={120}
      deleteGuide="inventory.brands.delete-btn"
      texts={{
        title: "inventory.properties.tabBrands",
        add: "inventory.properties.bulk.newBrand",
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
      remove={deleteBrand}
    />
  );
}

/** Without a brand it adds one. */
function BrandDialog({ brand, onClose }: { brand: BrandResponse | null; onClose: () => void }) {
  const name = useRequiredText(brand?.name);
  return (
    <PropertyDialog
      title={translate(brand ? "inventory.brands.editBrand" : "inventory.properties.bulk.newBrand")}
      entry={brand}
      read={() => {
        // A falsy answer from take() is passed on unchanged, so an object with a name comes out
        // only when there is a text to save.
        const typed = name.take();
        return typed && { name: typed };
      }}
      create={useNewBrand()}
      update={useUpdate(api.brands.update)}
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

function deleteBrand({ id, name, itemCount }: BrandResponse) {
  // Lives in this call's closure: the select writes it and run reads it on confirmation, so the
  // last choice counts. It stays null when itemCount is 0, as no select is drawn, or when nothing
  // is chosen.
  let reassignToId: string | null = null;
  return askDeed({
    title: translate("inventory.brands.deleteTitle"),
    text: (
      <>
        <p>{translate("inventory.brands.deleteBody", { name })}</p>
        {itemCount > 0 && (
          <NextBrandSelect
            without={id}
            onChange={(chosen) => {
              reassignToId = chosen;
            }}
          />
        )}
      </>
    ),
    run: () => api.brands.delete(id, reassignToId),
    done: translate("inventory.brands.deleted"),
    guide: "inventory.brands.confirm-delete-btn",
  });
}

interface NextBrandSelectProps {
  without: string;
  onChange: (brandId: string | null) => void;
}

/** Which brand the items get. */
function NextBrandSelect({ without, onChange }: NextBrandSelectProps) {
  const { data: brands = [] } = useBrands();
  // Drives what the select shows; the plain variable in deleteBrand causes no render and so could
  // not.
  const [chosen, setChosen] = useState("");
  // The brand being deleted is left out, as items cannot move to it.
  return (
    <SelectField
      label={translate("inventory.brands.reassignLabel")}
      value={chosen}
      onChange={(brandId) => {
        setChosen(brandId);
        // The empty option stands for no brand: "" becomes null here, which is also what delete
        // gets when nobody touches the select.
        onChange(brandId || null);
      }}
      guide="inventory.brands.reassign-select"
    >
      <option value="">{translate("inventory.form.brandNone")}</option>
      <NamedOptions of={brands.filter(({ id }) => id !== without)} />
    </SelectField>
  );
}
