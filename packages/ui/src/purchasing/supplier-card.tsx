/*
 * Shows the supplier of an order or a delivery, or the search for one while none is chosen. The
 * choice itself belongs to the parent: picking, changing and saving a supplier all go through
 * onSelect, and the card follows the `supplier` it is given. The dialogs to view, edit or create
 * one come from useSupplierDialogs and are rendered in both states.
 */
import { useRef } from "react";
import type { SupplierResponse } from "#shared/commerce/suppliers.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Avatar } from "#ui/kit/record/avatar.tsx";
import { SupplierSearch } from "./supplier-search.tsx";
import { useSupplierDialogs } from "./use-supplier-dialogs.tsx";

const GUIDE = "purchasing.purchase-order-form";

/** What an order or a delivery needs to know of its supplier. */
export type ChosenSupplier = Pick<
  SupplierResponse,
  "id" | "name" | "companyName" | "gstin" | "phone" | "purchasePriceIncludesGst"
>;

interface SupplierCardProps {
  supplier: ChosenSupplier | null;
  /**
   * Null means that the choice was taken back. `isLate` is passed on from the search, and is left
   * out when a supplier was saved in a dialog.
   */
  onSelect: (supplier: ChosenSupplier | null, isLate?: boolean) => void;
  /**
   * Hides the buttons to edit, change and create and disables the search. The profile can still be
   * opened from the name.
   */
  disabled?: boolean;
}

/** Who the goods come from. */
export function SupplierCard({ supplier, onSelect, disabled = false }: SupplierCardProps) {
  // A function that is not offered takes its control with it: without viewSupplier the name is
  // plain text, and without editSupplier or newSupplier there is no such button. The arrow
  // function passes on the saved supplier alone.
  const { viewSupplier, editSupplier, newSupplier, modal } = useSupplierDialogs((saved) => onSelect(saved));
  // A ref and not state, since the text is read only when the button for a new supplier is
  // clicked; typing need not render the card again.
  const typed = useRef("");
  return (
    <>
      {supplier ? (
        <div className="flex min-w-0 items-center gap-2" {...guideId(`${GUIDE}.supplier-selected`)}>
          <Avatar name={supplier.companyName || supplier.name} />
          <div className="min-w-0 flex-1">
            {viewSupplier ? (
              <PlainButton
                title={translate("purchasing.supplierCard.view")}
                className="block max-w-full truncate text-left font-medium hover:underline"
                onClick={() => viewSupplier(supplier.id)}
                guide={`${GUIDE}.supplier-view`}
              >
                {supplier.name}
              </PlainButton>
            ) : (
              <span className="block truncate font-medium">{supplier.name}</span>
            )}
            <div className="truncate text-label text-ink-3">
              {[
                supplier.gstin && `${translate("purchasing.detail.gstin")}: ${supplier.gstin}`,
                supplier.phone,
              ]
                .filter(Boolean)
                .join(" · ")}
            </div>
          </div>
          {!disabled && editSupplier && (
            <Button
              variant="subtle"
              onClick={() => editSupplier(supplier.id)}
              guide={`${GUIDE}.supplier-edit`}
            >
              {translate("common.edit")}
            </Button>
          )}
          {!disabled && (
            <Button variant="subtle" onClick={() => onSelect(null)} guide={`${GUIDE}.supplier-change`}>
              {translate("purchasing.supplierCard.change")}
            </Button>
          )}
        </div>
      ) : (
        <div className="flex gap-2">
          <SupplierSearch
            onSelect={onSelect}
            onType={(text) => {
              // Arrives already trimmed and becomes the starting text handed to newSupplier.
              typed.current = text;
            }}
            disabled={disabled}
            autoFocus
          />
          {!disabled && newSupplier && (
            <Button
              variant="ghost"
              className="h-8!"
              title={translate("purchasing.supplierCard.newHint")}
              onClick={() => newSupplier(typed.current)}
              guide={`${GUIDE}.supplier-new`}
            >
              {translate("purchasing.supplierCard.new")}
            </Button>
          )}
        </div>
      )}
      {modal}
    </>
  );
}
