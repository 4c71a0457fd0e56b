import type { ComponentProps } from "react";
import { useExport } from "#ui/export/use-export.ts";
import { usePrintTable } from "#ui/export/use-print-table.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { ColumnsPopover } from "#ui/kit/list/columns-popover.tsx";
import { exportMenuGroup } from "#ui/kit/list/export-formats.ts";
import type { MenuEntry } from "#ui/kit/popover/menu-popover.tsx";
import { RowMenu } from "#ui/kit/popover/row-menu.tsx";
import type { ExportSpec } from "#ui/lib/export-table.ts";
import { ledgerFixedColumns } from "./use-ledger-columns.ts";

interface LedgerActionsProps<Column extends string> {
  /** Each is there only with what it does. */
  onRecordPayment: (() => void) | undefined;
  onShare: (() => void) | undefined;
  canExport: boolean;
  exported: () => Promise<ExportSpec>;
  columns: Omit<ComponentProps<typeof ColumnsPopover<Column>>, "fixed" | "guide">;
  guide: string;
}

/** Takes or pays money, and hands the statement on. */
export function LedgerActions<Column extends string>(props: LedgerActionsProps<Column>) {
  const { onRecordPayment, onShare, canExport, exported, columns, guide } = props;
  const exportFile = useExport();
  const printTable = usePrintTable();
  const items: MenuEntry[] = [
    ...(canExport ? exportMenuGroup((format) => void exportFile(format, exported())) : []),
    { label: translate("ledger.print"), icon: "print", onSelect: () => void printTable(exported()) },
  ];
  return (
    <>
      {onRecordPayment && (
        <Button
          type="button"
          leftIcon={<Icon name="recordPayment" />}
          onClick={onRecordPayment}
          {...guideId(`${guide}.record-payment`)}
        >
          {translate("ledger.recordPayment")}
        </Button>
      )}
      {onShare && (
        <Button
          type="button"
          variant="ghost"
          leftIcon={<Icon name="share" />}
          onClick={onShare}
          {...guideId(`${guide}.share`)}
        >
          {translate("ledger.share")}
        </Button>
      )}
      <RowMenu items={items} guide={`${guide}.more`} size={28} />
      <ColumnsPopover {...columns} fixed={ledgerFixedColumns()} guide={guide} />
    </>
  );
}
