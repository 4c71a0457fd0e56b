/*
 * Shows the dialog that adds a saved address or edits one. The address becomes a draft when the
 * dialog opens, the inputs change the draft through form.change, and saving checks it with
 * addressFaults, turns it into a request with addressOf and creates or updates. After a successful
 * save onSaved is told first, and then the dialog closes. Known parts are drawn by one shared
 * helper, while the shop's own parts are free rows of name and value.
 */
import { type ReactNode, useState } from "react";
import {
  SAVED_ADDRESS_NAME_MAX,
  SAVED_ADDRESS_PARTS_MAX,
  type SavedAddressResponse,
} from "#shared/commerce/saved-addresses.ts";
import { ADDRESS_PARTS, type AddressPart } from "#shared/rules/custom-fields.ts";
import { useCreateSavedAddress, useUpdateSavedAddress } from "#ui/data/saved-addresses.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { type FieldAttributes, FormField } from "#ui/kit/fields/form-field.tsx";
import { GstinStateSelect } from "#ui/kit/fields/gstin-state-select.tsx";
import { PhoneInput } from "#ui/kit/fields/phone-input.tsx";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { FormDialog } from "#ui/kit/overlay/form-dialog.tsx";
import { useDraft } from "#ui/kit/record/draft.ts";
import { useEditing } from "#ui/kit/record/editing.ts";
import { RowIconButton } from "../kit/table-part.tsx";
import {
  type AddressDraft,
  addressDraftFrom,
  addressFaults,
  addressOf,
  type OwnPart,
  withOwnPart,
} from "./address-draft.ts";

/**
 * The start of every guide id in this dialog: the city field, for example, gets
 * "settings.saved-addresses.modal-city".
 */
const GUIDE = "settings.saved-addresses.modal";

/** As long as the documents that are filled from it take them. */
const PART_LENGTHS: Readonly<Partial<Record<AddressPart, number>>> = {
  line1: 200,
  line2: 200,
  area: 120,
  city: 80,
  pincode: 10,
};

/**
 * The parent decides whether the dialog is there at all; there is no open flag.
 */
interface SavedAddressModalProps {
  /** Null adds a new one. */
  initial: SavedAddressResponse | null;
  /** Said when a save was refused without a word. */
  failureText?: TextKey;
  /**
   * Gets the address as the save returned it, not the draft that was typed.
   */
  onSaved?: (address: SavedAddressResponse) => void;
  onClose: () => void;
}

/** Draw it while it is open: it closes once the address is saved. */
export function SavedAddressModal(props: SavedAddressModalProps) {
  const { initial, failureText = "savedAddresses.saveError", onSaved, onClose } = props;
  // Both hooks run on each render, as React requires the same hooks every time; send picks the one
  // to use.
  const create = useCreateSavedAddress();
  const update = useUpdateSavedAddress();
  // Built once, on the first render. If the list is read again while the dialog is open, a new
  // initial does not overwrite what has been typed.
  const [opened] = useState(() => addressDraftFrom(initial));
  const form = useEditing<AddressDraft, SavedAddressResponse>(useDraft(opened), {
    check: addressFaults,
    // An update is given the address as it was opened beside the new one, so the user's own
    // corrections can be told from changes that somebody else made meanwhile.
    send(values) {
      const address = addressOf(values);
      return initial ? update.mutateAsync({ before: initial, address }) : create.mutateAsync(address);
    },
    failure: failureText,
    // Hands onClose back instead of calling it, which leaves the moment of closing to useEditing.
    done(saved) {
      onSaved?.(saved);
      return onClose;
    },
    isHosted: true,
  });
  const { name, parts, ownParts } = form.values;
  // Takes the key first and gives back a setter, so setPart("state") can be passed straight to an
  // input. The other parts are spread in because form.change gets the whole parts record.
  const setPart = (key: AddressPart) => (value: string) => form.change({ parts: { ...parts, [key]: value } });
  // Finds the row by id, since its name changes with each key typed and two rows may share a name
  // for a while.
  const setOwnPart = (changed: OwnPart) =>
    form.change({ ownParts: ownParts.map((part) => (part.id === changed.id ? changed : part)) });

  // Draws a known part with its label and fault. Without an input of its own a part gets a plain
  // text box, limited by PART_LENGTHS; gstin has no entry there, so its box has no limit. Among
  // the known parts addressFaults reports only phone by its own key.
  const part = (key: AddressPart, input?: (field: FieldAttributes) => ReactNode) => (
    <FormField
      label={translate(`savedAddresses.part.${key}`)}
      optionalNote={translate("common.optionalNote")}
      error={form.faultOf(key)}
    >
      {input ??
        ((field) => (
          <TextInput
            {...field}
            value={parts[key]}
            maxLength={PART_LENGTHS[key]}
            inputMode={key === "pincode" ? "numeric" : undefined}
            onChange={(event) => setPart(key)(event.target.value)}
            guide={`${GUIDE}-${key}`}
          />
        ))}
    </FormField>
  );

  // A fault under "parts" belongs to no single field, so it is shown as the dialog's failure,
  // ahead of an error from saving. A row whose name is still blank takes the focus when it
  // appears, so a newly added one can be typed in at once. The add button stops at the maximum
  // less the number of known parts: room is kept for those even while they are blank, so filling
  // them later cannot push the address over the limit.
  return (
    <FormDialog
      title={translate(initial ? "savedAddresses.editTitle" : "savedAddresses.newTitle")}
      onClose={onClose}
      onSave={() => form.save("save")}
      saving={form.isBusy}
      failure={form.faultOf("parts") ?? form.error}
      guide={GUIDE}
      saveGuide={`${GUIDE}-save`}
      cancelLabel={translate("common.discard")}
      cancelGuide={`${GUIDE}-discard`}
    >
      <TextField
        label={translate("savedAddresses.name")}
        hint={translate("savedAddresses.nameHint")}
        required
        error={form.faultOf("name")}
        value={name}
        maxLength={SAVED_ADDRESS_NAME_MAX}
        placeholder={translate("savedAddresses.namePlaceholder")}
        onChange={(text) => form.change({ name: text })}
        guide={`${GUIDE}-name`}
      />
      {part("line1")}
      {part("line2")}
      {part("area")}
      <div className="grid grid-cols-3 gap-3">
        {part("city")}
        {part("state", (field) => (
          <GstinStateSelect
            {...field}
            value={parts.state}
            onValueChange={setPart("state")}
            guide={`${GUIDE}-state`}
          />
        ))}
        {part("pincode")}
      </div>
      <div className="grid grid-cols-2 items-start gap-3">
        {part("phone", (field) => (
          <PhoneInput
            {...field}
            inputSize="md"
            value={parts.phone}
            onChange={(event) => setPart("phone")(event.target.value)}
            guide={`${GUIDE}-phone`}
          />
        ))}
        {part("gstin")}
      </div>
      <div className="flex flex-col items-start gap-2">
        <h3 className="text-label font-medium text-ink-2">{translate("savedAddresses.ownParts")}</h3>
        {ownParts.map((own) => (
          <div key={own.id} className="flex w-full items-center gap-2">
            <TextInput
              autoFocus={own.key === ""}
              value={own.key}
              maxLength={60}
              aria-label={translate("savedAddresses.ownPartName")}
              placeholder={translate("savedAddresses.ownPartName")}
              onChange={(event) => setOwnPart({ ...own, key: event.target.value })}
              guide={`${GUIDE}-custom-name`}
            />
            <TextInput
              value={own.value}
              maxLength={200}
              aria-label={translate("savedAddresses.ownPartValue")}
              placeholder={translate("savedAddresses.ownPartValue")}
              onChange={(event) => setOwnPart({ ...own, value: event.target.value })}
              guide={`${GUIDE}-custom-value`}
            />
            <RowIconButton
              icon="close"
              label={translate("common.remove")}
              onClick={() => form.change({ ownParts: ownParts.filter((other) => other.id !== own.id) })}
              guide={`${GUIDE}-custom-remove`}
            />
          </div>
        ))}
        <Button
          variant="ghost"
          size="sm"
          disabled={ownParts.length >= SAVED_ADDRESS_PARTS_MAX - ADDRESS_PARTS.length}
          onClick={() => form.change({ ownParts: withOwnPart(ownParts) })}
          guide={`${GUIDE}-custom-add`}
        >
          {translate("savedAddresses.addOwnPart")}
        </Button>
      </div>
    </FormDialog>
  );
}
