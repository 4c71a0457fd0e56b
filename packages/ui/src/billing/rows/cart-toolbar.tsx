/*
 * Draws the strip of controls that goes with the cart: what the caller puts first, a button for
 * adding goods, a price-history button that is disabled, and the button that opens the column
 * picker. The caller owns the column state and hands it in as the result of useCartColumns.
 * CartToolbar passes that object on untouched, so the picker reads and changes the same state that
 * the caller's table is drawn from.
 */
import type { ReactNode } from "react";
import type { CartColumnId } from "#shared/settings/billing.ts";
import { useBillingPolicy } from "#ui/data/billing-policy.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { onDemand } from "#ui/kit/overlay/on-demand.tsx";
import { usePopover } from "#ui/kit/popover/use-popover.ts";
import type { useCartColumns } from "./use-cart-columns.ts";
import { useBillLineFields } from "./use-line-fields.ts";

/**
 * Loaded through a dynamic import, so the picker's code stays out of this module's static imports.
 * The type argument ties the picker's keys to CartColumnId, which is what columns.toggle and
 * columns.move work with.
 */
const ColumnPicker = onDemand(
  async () => (await import("#ui/kit/list/column-picker.tsx")).ColumnPicker<CartColumnId>,
);

interface ColumnSettingsButtonProps {
  columns: ReturnType<typeof useCartColumns>;
  /** "billing.pos": what the ids begin with that each billing screen has for itself. */
  screen: string;
}

export function ColumnSettingsButton({ columns, screen }: ColumnSettingsButtonProps) {
  // While this is off, the "disc" row stays in the list but is inert, and the subtitle gets a
  // second sentence about it. Its place in columns.order is kept that way.
  const hasDiscounts = useBillingPolicy().allowItemDiscounting;
  const popover = usePopover();
  const { label } = useBillLineFields();
  const title = translate("billing.posCart.columnSettings");
  // Shown in the picker apart from columns.order, as fixedItems. Each string serves both as the
  // row's key and as the key of its translation, and "as const" keeps the literal types for that.
  const fixed = ["billing.pos.colItem", "billing.pos.colQty", "billing.pos.colTotal"] as const;

  return (
    <>
      <Button
        {...popover.button}
        variant="subtle"
        className="px-1.5"
        title={title}
        aria-label={title}
        guide={`${screen}.columns-btn`}
      >
        <Icon name="sliders" />
      </Button>
      <ColumnPicker
        {...popover.panel}
        guide={`${screen}.columns-panel`}
        title={translate("billing.posCart.columnsTitle")}
        subtitle={[
          translate("billing.posCart.columnsSubtitle"),
          ...(hasDiscounts ? [] : [translate("billing.pos.discOffInSettings")]),
        ].join(" ")}
        fixedItems={fixed.map((key) => ({ key, label: translate(key) }))}
        items={columns.order.map((key) => ({
          key,
          label: label(key),
          inert: key === "disc" && !hasDiscounts,
        }))}
        visible={columns.shown}
        onToggle={columns.toggle}
        onMove={columns.move}
        onReset={columns.reset}
        resetGuide="billing.pos.columns-reset"
      />
    </>
  );
}

interface CartToolbarProps extends ColumnSettingsButtonProps {
  /**
   * Null leaves the button out altogether.
   */
  onAddToInventory: (() => void) | null;
  customerSelected: boolean;
  leading: ReactNode;
}

/**
 * The rest object holds exactly the props of ColumnSettingsButton: columns and screen. A prop
 * added to CartToolbarProps has to be named here too, or it travels on to that button.
 */
export function CartToolbar({ onAddToInventory, customerSelected, leading, ...columns }: CartToolbarProps) {
  // Chooses only the wording of the tooltip and the accessible label: the button is disabled with
  // or without a customer.
  const history = customerSelected
    ? "billing.posCart.priceHistorySoon"
    : "billing.posCart.priceHistoryWalkIn";
  return (
    <div className="@container flex flex-none items-center gap-2 border-t border-line bg-sunken px-3 py-2">
      {leading}
      {onAddToInventory && (
        <Button
          variant="ghost"
          className="h-9"
          title={translate("billing.posCart.addToInventory")}
          icon="plus"
          onClick={() => onAddToInventory()}
          guide="billing.pos.add-to-inventory-link"
        >
          {/* The search beside it needs the room more. */}
          <span className="@max-[42rem]:sr-only">{translate("billing.posCart.addToInventory")}</span>
        </Button>
      )}
      <span className="ml-auto flex">
        <Button
          type="button"
          variant="subtle"
          className="px-1.5"
          disabled
          title={translate(history)}
          aria-label={translate(history)}
          guide="billing.pos.price-history-btn"
        >
          <Icon name="clockHand" />
        </Button>
        <ColumnSettingsButton {...columns} />
      </span>
    </div>
  );
}
