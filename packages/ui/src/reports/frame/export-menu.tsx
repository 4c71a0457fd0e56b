/*
 * A button with a menu for taking a report out as a file or on paper. A chosen format goes to
 * `give` as it is, and printing goes the same way as "paper". While `give` is undefined, those
 * entries stay in sight but are inert. `isBusy` changes only the icon and what assistive
 * technology is told; the button can still be pressed.
 */
import { useRef, useState } from "react";
import { guideId } from "#ui/guides/registry.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Spinner } from "#ui/kit/button/spinner.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { EXPORT_FORMATS } from "#ui/kit/list/export-formats.ts";
import { type MenuAction, MenuPopover } from "#ui/kit/popover/menu-popover.tsx";
import type { ReportExport } from "./use-report-export.ts";

/** What cannot be done now stands in the menu all the same, and does nothing. */
export function ReportExportMenu({ give, isBusy, guide }: ReportExportMenuProps) {
  // The menu is placed against this button, so both need the same ref.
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
          ...EXPORT_FORMATS.map((format) =>
            entry(`common.exportFormat.${format}`, give && (() => give(format))),
          ),
          { kind: "separator" },
          entry("printing.print", give && (() => give("paper"))),
          entry("reports.export.shareLink"),
          { kind: "separator" },
          entry("reports.export.whatsapp"),
        ]}
      />
    </>
  );
}

/**
 * `give` and `isBusy` come from `ReportExport`, so an object of that type can be spread into the
 * menu as it is.
 */
interface ReportExportMenuProps extends ReportExport {
  guide: string;
}

/**
 * Whether an entry is inert follows from the missing `onSelect` alone. `give && (() =>
 * give(format))` relies on this: without `give` it is undefined, and the empty function merely
 * fills the place of the action.
 */
const entry = (label: TextKey, onSelect?: () => void): MenuAction => ({
  label: translate(label),
  inert: !onSelect,
  onSelect: onSelect ?? (() => {}),
});
