import { useRef, useState } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { MenuPopover } from "#ui/kit/popover/menu-popover.tsx";
import { type ExportFormat, exportFormatItems } from "./export-formats.ts";

interface ExportButtonProps {
  onExport: (format: ExportFormat) => void;
  disabled?: boolean;
  guide?: string;
  /** "pane" is the smaller one, for panes beside a screen. */
  size?: "list" | "tool" | "pane";
  label?: string;
}

export function ExportButton(props: ExportButtonProps) {
  const { onExport, disabled, guide, size = "list", label = translate("common.export") } = props;
  const buttonRef = useRef<HTMLButtonElement>(null);
  const [open, setOpen] = useState(false);
  return (
    <>
      <Button
        ref={buttonRef}
        type="button"
        variant={size === "list" ? "subtle" : "ghost"}
        size={size === "pane" ? "sm" : "md"}
        disabled={disabled}
        aria-haspopup="menu"
        aria-expanded={open}
        leftIcon={<Icon name="exportTray" />}
        onClick={() => setOpen(!open)}
        {...(guide && guideId(guide))}
      >
        {label}
        <Icon name="chevronDown" size={12} />
      </Button>
      <MenuPopover
        anchorRef={buttonRef}
        open={open}
        onClose={() => setOpen(false)}
        label={label}
        guide={guide && `${guide}-menu`}
        items={exportFormatItems(onExport)}
      />
    </>
  );
}
