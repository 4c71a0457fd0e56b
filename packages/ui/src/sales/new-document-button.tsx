import type { PosDocType } from "#ui/billing/constants.ts";
import { useNewBill } from "#ui/billing/opening/new-bill.ts";
import type { BillingScreen } from "#ui/billing/sale/open-bill.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ListCreateButton } from "#ui/kit/list/list-create-button.tsx";
import type { MenuAction } from "#ui/kit/popover/menu-popover.tsx";

interface NewDocumentButtonProps {
  docType?: PosDocType;
  label: string;
  /** In the order of the menu. */
  screens: readonly BillingScreen[];
  /** How the menu names the screen that the shop bills on. */
  usual: (label: string) => Pick<MenuAction, "label" | "icon">;
  menuLabel: string;
  /** "billing.bills.new-bill" */
  guide: string;
}

/** Opens a new document on the shop's own billing screen; its caret offers the others. */
export function NewDocumentButton(props: NewDocumentButtonProps) {
  const { docType = "invoice", label, screens, usual, menuLabel, guide } = props;
  const { canMake, defaultScreen, newBillOn } = useNewBill();
  if (!canMake(docType)) return null;
  const openOn = (screen: BillingScreen) => void newBillOn(screen, docType);
  return (
    <ListCreateButton
      label={label}
      onClick={() => openOn(defaultScreen)}
      guide={`${guide}-btn`}
      caret={{
        label: menuLabel,
        items: screens.map((screen) => {
          const name = translate(`billing.bills.newBillType_${screen}`);
          return {
            ...(screen === defaultScreen ? usual(name) : { label: name }),
            onSelect: () => openOn(screen),
          };
        }),
        guide: `${guide}-type-btn`,
        menuGuide: `${guide}-type-menu`,
      }}
    />
  );
}
