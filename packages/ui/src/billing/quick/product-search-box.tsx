import type { RefObject } from "react";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { KeyCap } from "#ui/kit/shortcuts/key-cap.tsx";
import { isPlainTab } from "#ui/kit/shortcuts/match.ts";
import { POS_SHORTCUT_HINTS } from "../constants.ts";
import { focusCustomer } from "../entry/focus.ts";

interface ProductSearchBoxProps {
  text: string;
  onText: (text: string) => void;
  /** Escape: nobody wants what was being sought. */
  onGiveUp: () => void;
  inputRef: RefObject<HTMLInputElement | null>;
  /** Enter: what was found is wanted. */
  onTake: () => void;
  /** The arrow down leads into the grid. */
  onLeaveDown: () => void;
  /** Tab leads to the quantity. */
  onLeaveTab: () => void;
}

export const ProductSearchBox = ({
  text,
  onText,
  onGiveUp,
  inputRef,
  onTake,
  onLeaveDown,
  onLeaveTab,
}: ProductSearchBoxProps) => (
  <div className="field-box flex h-9 flex-1 items-center gap-2 text-read">
    <Icon name="search" className="text-ink-3" />
    <input
      ref={inputRef}
      value={text}
      onChange={(event) => onText(event.target.value)}
      onKeyDown={(event) => {
        if (event.key === "Enter") onTake();
        else if (event.key === "ArrowDown") onLeaveDown();
        else if (event.key === "ArrowUp") focusCustomer();
        else if (event.key === "Escape" && text) onGiveUp();
        else if (isPlainTab(event)) onLeaveTab();
        else return;
        event.preventDefault();
      }}
      placeholder={translate("billing.quickPos.searchPlaceholder")}
      aria-label={translate("billing.quickPos.searchPlaceholder")}
      autoComplete="off"
      // biome-ignore lint/a11y/noAutofocus: the next item is typed or scanned here.
      autoFocus
      data-page-search=""
      className="field-bare h-full"
      {...guideId("billing.quick-pos.search-input")}
    />
    <KeyCap>{POS_SHORTCUT_HINTS.search}</KeyCap>
    <Icon name="barcode" className="text-ink-3" />
  </div>
);
