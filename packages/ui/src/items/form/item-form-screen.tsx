/*
 * Decides whether the item form adds, edits or copies an item, and hands ItemForm its starting
 * values and callbacks. An id in the address, or a source named in the navigation state, leads to
 * ExistingItemForm, which reads that item first; otherwise NewItemForm starts from the shop's
 * settings and units. HostedItemForm offers the same two to a host such as the dialog, so neither
 * of them touches the routes. The screen counts on onSaved coming before onDone, because the way
 * back is built from the id that onSaved notes.
 */
import { useMemo, useRef, useState } from "react";
import { useLocation, useNavigate, useParams } from "react-router";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { api } from "#ui/api/endpoints.ts";
import { useFresh } from "#ui/data/fresh-record.ts";
import { useUnits } from "#ui/data/properties.ts";
import { readOf } from "#ui/data/reads.ts";
import { useSettings } from "#ui/data/settings.ts";
import { useHideBanners, usePageHeader } from "#ui/frame/page-header.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { useShownInList } from "#ui/kit/list/list-state.ts";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { useAskedDeparture } from "#ui/kit/record/departure.ts";
import { FieldBones } from "#ui/kit/record/field-bones.tsx";
import { ITEM_ROUTES } from "#ui/paths/items.ts";
import { ITEM_LIST_ID } from "../list/filters.ts";
import { ItemForm } from "./item-form.tsx";
import {
  duplicateItemFormValues,
  type ItemFormValues,
  itemToFormValues,
  newItemFormValues,
} from "./values.ts";

interface HostedFormProps {
  /** Leaves the form, after a save too. */
  onDone: (isSaved: boolean) => void;
  /** Told whether leaving would lose something. */
  onTyped: (hasTyped: boolean) => void;
  onSaved?: (item: ItemWithCostResponse) => void;
}

interface NewItemFormProps extends HostedFormProps {
  /** What the item is called at first. */
  name?: string;
  barcode?: string;
}

/** Inside a host that says which item is meant, whatever the address says; without one the form adds an item. */
export const HostedItemForm = ({ itemId, ...form }: NewItemFormProps & { itemId?: string }) =>
  itemId === undefined ? (
    <NewItemForm {...form} />
  ) : (
    <ExistingItemForm {...form} key={itemId} itemId={itemId} use="edit" />
  );

/** The screen of the form's own addresses. */
export function ItemFormScreen() {
  const { id } = useParams();
  const navigate = useNavigate();
  const { state } = useLocation();
  // Read at the first draw only, so a later change of the navigation state cannot swap the source
  // under a form that is being filled in.
  const [copiedId] = useState(() => duplicateOf(state));
  const use = id ? "edit" : copiedId ? "copy" : "new";
  usePageHeader({ title: translate(TITLES[use]), hideChrome: true });
  useHideBanners();

  const sourceId = id ?? copiedId;
  const [hasTyped, setTyped] = useState(false);
  const leave = useAskedDeparture(hasTyped);
  // A ref, as onDone may run before the screen is drawn again and would then still see the old
  // state.
  const savedId = useRef<string>(undefined);
  const showInList = useShownInList(ITEM_LIST_ID);
  const host = {
    onTyped: setTyped,
    onSaved: (item: ItemWithCostResponse) => {
      savedId.current = item.id;
      showInList(item.name, item.itemCode, item.barcode);
    },
    onDone(isSaved: boolean) {
      const list = ITEM_ROUTES.backFrom(savedId.current ?? id);
      if (isSaved) leave(list);
      else void navigate(list);
    },
  };
  // The key starts a fresh form when the source changes, so that nothing typed for one item
  // carries over to another.
  return sourceId && use !== "new" ? (
    <ExistingItemForm {...host} key={sourceId} itemId={sourceId} use={use} />
  ) : (
    <NewItemForm {...host} />
  );
}

const TITLES = {
  new: "inventory.form.addTitle",
  edit: "inventory.form.editTitle",
  copy: "inventory.form.duplicateTitle",
} as const;

/** The list's "Duplicate" names the source in the navigation state. */
function duplicateOf(state: unknown): string | null {
  const source = typeof state === "object" && state && "duplicateOf" in state ? state.duplicateOf : null;
  return typeof source === "string" ? source : null;
}

function NewItemForm({ name, barcode, ...host }: NewItemFormProps) {
  const { inventory } = useSettings();
  const units = useUnits().data;
  // Made anew when settings or units arrive, so the start can change under an open form. The empty
  // list stands inside, since a new array among the dependencies would give another start at each
  // draw.
  const start = useMemo(
    () => newItemFormValues(inventory, units ?? [], name, barcode),
    [inventory, units, name, barcode],
  );
  return <ItemForm {...host} title={translate(TITLES.new)} start={start} />;
}

function ExistingItemForm({
  itemId,
  use,
  ...host
}: HostedFormProps & { itemId: string; use: "edit" | "copy" }) {
  const { row: item, error, retry } = useFresh(readOf(api.items.get, itemId));
  const [copied, setCopied] = useState<ItemFormValues | null>(null);
  const loaded = useMemo(() => item && itemToFormValues(item), [item]);
  if (!item || !loaded) {
    // An error counts only while there is no item to show.
    if (!error) return <FieldBones />;
    return (
      <LoadFailed title={translate("inventory.form.loadError")} error={error} refetch={retry}>
        <Button variant="ghost" onClick={() => host.onDone(false)}>
          {translate("common.back")}
        </Button>
      </LoadFailed>
    );
  }
  if (use === "edit") {
    return (
      <ItemForm
        {...host}
        title={translate(TITLES.edit)}
        subtitle={item.name}
        item={item}
        imageUrl={item.imageUrl}
        start={loaded}
      />
    );
  }
  // A copy's values are made once and kept, so reading the source again does not change them,
  // whereas an edit's start follows the item. Setting state while drawing makes React draw again
  // at once, before the null is shown.
  if (!copied) {
    setCopied(duplicateItemFormValues(item));
    return null;
  }
  return (
    <ItemForm
      {...host}
      title={translate(TITLES.copy)}
      subtitle={translate("inventory.form.copiedFrom", { name: item.name })}
      imageUrl={item.imageUrl}
      start={copied}
    />
  );
}
