import { useRef, useState } from "react";
import { guideId } from "#ui/guides/registry.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Spinner } from "#ui/kit/button/spinner.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { type MenuAction, MenuPopover } from "#ui/kit/popover/menu-popover.tsx";
import type { ReportExportHandlers } from "./use-report-export.ts";

/** What cannot be done now stands in the menu all the same, and does nothing. */
export function ReportExportMenu({ onCsv, onXlsx, onPdf, onPrint, isBusy, guide }: ReportExportMenuProps) {
  const buttonRef = useRef<HTMLButtonElement>(null);
  const [open, setOpen] = useState(false);
  const label = translate("common.export");
  return (
    <>
      <Button
        ref={buttonRef}
        type="button"
        variant="ghost"
        aria-haspopup="menu"
        aria-expanded={open}
        aria-busy={isBusy}
        leftIcon={isBusy ? <Spinner tone="current" /> : <Icon name="exportTray" />}
        onClick={() => setOpen(!open)}
        {...guideId(guide)}
      >
        {label}
        <Icon name="chevronDown" size={12} />
      </Button>
      <MenuPopover
        anchorRef={buttonRef}
        open={open}
        onClose={() => setOpen(false)}
        label={label}
        guide={`${guide}-menu`}
        items={[
          entry("common.exportFormat.csv", onCsv),
          entry("common.exportFormat.xlsx", onXlsx),
          entry("common.exportFormat.pdf", onPdf),
          { kind: "separator" },
          entry("printing.print", onPrint),
          entry("reports.export.shareLink"),
          { kind: "separator" },
          entry("reports.export.whatsapp"),
        ]}
      />
    </>
  );
}

interface ReportExportMenuProps extends ReportExportHandlers {
  guide: string;
}

const entry = (label: TextKey, onSelect?: () => void): MenuAction => ({
  label: translate(label),
  inert: !onSelect,
  onSelect: onSelect ?? (() => {}),
});
