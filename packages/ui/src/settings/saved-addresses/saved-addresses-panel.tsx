/*
 * Lists the saved addresses with a search, and opens the dialog to add or edit one or the question
 * before deleting one. Typed text is tidied and delayed before it becomes the search that the list
 * is read with, and the pages read so far are joined into one table. The panel holds which address
 * is being edited; the table only reports clicks. Without the right to edit, the list and the
 * search remain and the buttons for changes are gone.
 */
import { useState } from "react";
import { type SavedAddressResponse, savedAddressListText } from "#shared/commerce/saved-addresses.ts";
import { api } from "#ui/api/endpoints.ts";
import { SAVED_ADDRESS_SEARCH_DELAY_MS, useSavedAddresses } from "#ui/data/saved-addresses.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { soughtText } from "#ui/kit/fields/phone.ts";
import { ListSearchBox } from "#ui/kit/list/list-search-box.tsx";
import { LoadMoreButton } from "#ui/kit/list/load-more-footer.tsx";
import { TableCell, TableRow } from "#ui/kit/list/table.tsx";
import { askDeed } from "#ui/kit/overlay/deed.tsx";
import { useDebouncedValue } from "#ui/lib/debounced-value.ts";
import { SettingsContent, TitledPanelFrame } from "../kit/panel.tsx";
import { RowButton, SettingsTable, TablePart, TablePending } from "../kit/table-part.tsx";
import type { SettingsPanelProps } from "../panels.ts";
import { SavedAddressModal } from "./saved-address-modal.tsx";

/**
 * Needs nothing from the panel's state, so it stands outside and can be passed as onDelete as it
 * is.
 */
const askDelete = ({ id, name }: SavedAddressResponse) =>
  askDeed({
    title: translate("savedAddresses.deleteTitle"),
    text: translate("savedAddresses.deleteBody", { name }),
    // Runs as part of the question, so a refusal by the server can be shown there.
    run: () => api.savedAddresses.delete(id),
    failed: "savedAddresses.saveError",
    guide: "settings.saved-addresses.delete-confirm",
  });

/** Places that a document's address is filled from: transporters, consignees, warehouses. */
export function SavedAddressesPanel({ canEdit }: SettingsPanelProps) {
  // Kept apart from search so that the box follows each key at once while the list waits for a
  // pause.
  const [typed, setTyped] = useState("");
  // Tidied before the delay: typing that leaves the sought text the same gives an equal string,
  // and so no new search.
  const search = useDebouncedValue(soughtText(typed), SAVED_ADDRESS_SEARCH_DELAY_MS);
  const list = useSavedAddresses(search);
  // Null means no dialog, "new" a blank one, and an address the one to correct.
  const [edited, setEdited] = useState<SavedAddressResponse | "new" | null>(null);

  // Until there is data the pending part stands in for the table. The dialog is mounted only while
  // edited is set, which matters because it builds its draft once, on mounting: closing and
  // opening it again starts from the address and not from discarded typing.
  return (
    <TitledPanelFrame title={translate("settings.nav.savedAddresses")}>
      <SettingsContent canEdit={canEdit}>
        <TablePart
          intro={translate("savedAddresses.intro")}
          action={
            canEdit && (
              <Button onClick={() => setEdited("new")} guide="settings.saved-addresses.add">
                {translate("savedAddresses.add")}
              </Button>
            )
          }
        >
          <ListSearchBox
            value={typed}
            onChange={setTyped}
            label={translate("savedAddresses.searchPlaceholder")}
            guide="settings.saved-addresses.search"
          />
          {!list.data && <TablePending {...list} title={translate("savedAddresses.loadError")} />}
          {list.data && (
            <AddressTable
              addresses={list.data.pages.flatMap((page) => page.items)}
              isSearch={search !== ""}
              canEdit={canEdit}
              onEdit={setEdited}
              onDelete={askDelete}
            />
          )}
          <LoadMoreButton list={list} size="md" className="self-start" />
        </TablePart>
      </SettingsContent>
      {edited && (
        <SavedAddressModal initial={edited === "new" ? null : edited} onClose={() => setEdited(null)} />
      )}
    </TitledPanelFrame>
  );
}

interface AddressTableProps {
  addresses: readonly SavedAddressResponse[];
  /**
   * Whether the list was narrowed by a search. It goes by the delayed text, the one the rows were
   * asked for with, and not by what is in the box.
   */
  isSearch: boolean;
  /**
   * False leaves the last cell of each row empty.
   */
  canEdit: boolean;
  /**
   * Gets the address as listed, which the dialog then uses both to fill its fields and as the
   * state before the edit.
   */
  onEdit: (address: SavedAddressResponse) => void;
  onDelete: (address: SavedAddressResponse) => void;
}

function AddressTable({ addresses, isSearch, canEdit, onEdit, onDelete }: AddressTableProps) {
  // An empty result has two meanings: nothing matched the search, or no address has been saved
  // yet. Each has its own text, and neither shows a table heading.
  if (addresses.length === 0) {
    return <p>{translate(isSearch ? "savedAddresses.noMatch" : "savedAddresses.empty")}</p>;
  }
  // The order must match the cells below. The "" added after them heads the column of buttons,
  // which stays even when canEdit is false, so headings and cells remain equal in number.
  const columns = ["colName", "colAddress", "colPhone"] as const;
  return (
    <SettingsTable columns={[...columns.map((column) => translate(`savedAddresses.${column}`)), ""]}>
      {addresses.map((address) => (
        <TableRow key={address.id} named={address.name} guide="settings.saved-addresses.row">
          <TableCell className="w-1/3 max-w-0 font-medium" title={address.name}>
            {address.name}
          </TableCell>
          <TableCell className="w-1/2 whitespace-normal">
            <span className="line-clamp-2 py-1">{savedAddressListText(address) || "-"}</span>
          </TableCell>
          <TableCell>{address.phone ?? "-"}</TableCell>
          <TableCell>
            {canEdit && (
              <span className="flex justify-end gap-1">
                <RowButton
                  label={translate("common.edit")}
                  onClick={() => onEdit(address)}
                  guide="settings.saved-addresses.edit"
                />
                <RowButton
                  label={translate("common.delete")}
                  onClick={() => onDelete(address)}
                  guide="settings.saved-addresses.delete"
                />
              </span>
            )}
          </TableCell>
        </TableRow>
      ))}
    </SettingsTable>
  );
}
