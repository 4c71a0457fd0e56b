import { useRef, useState } from "react";
import type { CategoryIconKey } from "#shared/commerce/category-icons.ts";
import { suggestCategoryIcon } from "#shared/commerce/suggest-category-icon.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { FieldAttributes } from "#ui/kit/fields/form-field.tsx";
import { CategoryIcon } from "#ui/kit/icons/category-icon.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { PopoverPanel } from "#ui/kit/popover/popover-panel.tsx";
import { CategoryIconPanel } from "./icon-panel.tsx";

interface CategoryIconPickerProps extends FieldAttributes {
  /** Null follows the name. */
  value: CategoryIconKey | null;
  name: string;
  onChange: (icon: CategoryIconKey | null) => void;
  allowAuto: boolean;
}

export function CategoryIconPicker(props: CategoryIconPickerProps) {
  const { value, name, onChange, allowAuto, ...field } = props;
  const buttonRef = useRef<HTMLButtonElement>(null);
  const [open, setOpen] = useState(false);
  const pick = (icon: CategoryIconKey | null) => {
    onChange(icon);
    setOpen(false);
  };
  return (
    <>
      <button
        {...field}
        ref={buttonRef}
        type="button"
        aria-haspopup="dialog"
        aria-expanded={open}
        className="field-box input-md input-field flex items-center gap-2 text-left"
        onClick={() => setOpen(!open)}
        {...guideId("inventory.properties.icon-picker")}
      >
        <span className="flex size-5 items-center justify-center rounded-(--radius-sm) bg-accent-soft text-accent-ink">
          <CategoryIcon name={value ?? suggestCategoryIcon(name)} />
        </span>
        {translate(value ? "inventory.properties.iconChange" : "inventory.properties.iconAuto")}
        {!value && (
          <span className="truncate text-ink-3">{translate("inventory.properties.iconAutoHint")}</span>
        )}
        <Icon name="chevronDown" className="ml-auto text-ink-3" />
      </button>
      <PopoverPanel
        anchorRef={buttonRef}
        open={open}
        onClose={() => setOpen(false)}
        label={translate("inventory.properties.iconLabel")}
        guide="inventory.properties.icon-picker-panel"
        width={340}
        height={420}
        maxHeight={420}
        scroll="inner"
      >
        <CategoryIconPanel
          value={value}
          onPick={pick}
          onAuto={allowAuto && value ? () => pick(null) : undefined}
        />
      </PopoverPanel>
    </>
  );
}
