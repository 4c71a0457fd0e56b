import { type Ref, useRef } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { SPLIT_BUTTON_SIZES } from "#ui/kit/button/split-button.tsx";
import { Icon, type IconName } from "#ui/kit/icons/icon.tsx";
import { useCreateShortcut } from "#ui/kit/shortcuts/create.ts";
import { ShortcutKey } from "#ui/kit/shortcuts/key-cap.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";

interface ListCreateButtonProps {
  /** The joined group, for the caret's menu; without a caret nothing is attached. */
  ref?: Ref<HTMLDivElement>;
  label: string;
  onClick?: () => void;
  guide?: string;
  icon?: IconName;
  className?: string;
  /** Further ways to add, in a menu that the caller draws. */
  caret?: { onClick: () => void; label: string; expanded: boolean; guide?: string };
}

/** The way to a new record at the end of a list's tabs; the create key does the same. */
export function ListCreateButton(props: ListCreateButtonProps) {
  const { ref, label, onClick, guide, icon = "plus", className, caret } = props;
  const buttonRef = useRef<HTMLButtonElement>(null);
  // Switched off with what is around it, such as while offline, the button gives the key no work either.
  const create = () => (buttonRef.current?.closest("[inert]") ? false : onClick?.());
  useCreateShortcut(onClick ? create : null);

  const content = (
    <>
      <Icon name={icon} />
      {label}
      <ShortcutKey id="create" />
    </>
  );
  const guided = guideId(guide);
  if (!caret) {
    return (
      <button
        ref={buttonRef}
        type="button"
        data-list-cta=""
        className={classList("button button-primary button-md", className)}
        onClick={onClick}
        {...guided}
      >
        {content}
      </button>
    );
  }
  return (
    <div ref={ref} data-list-cta="" className={classList("inline-flex", className)}>
      <button
        ref={buttonRef}
        type="button"
        className={classList("button button-primary", SPLIT_BUTTON_SIZES.sm.main)}
        onClick={onClick}
        {...guided}
      >
        {content}
      </button>
      <button
        type="button"
        aria-label={caret.label}
        aria-haspopup="menu"
        aria-expanded={caret.expanded}
        className={classList("button button-primary", SPLIT_BUTTON_SIZES.sm.caret)}
        onClick={caret.onClick}
        {...guideId(caret.guide)}
      >
        <Icon name="chevronDown" />
      </button>
    </div>
  );
}
