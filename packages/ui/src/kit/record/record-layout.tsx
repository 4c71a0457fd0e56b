import { type ReactNode, useRef } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { isCompletionFormActive } from "#ui/kit/shortcuts/completion.ts";
import { useShortcut } from "#ui/kit/shortcuts/use-shortcut.ts";
import { classList } from "#ui/kit/theme/class-list.ts";

export const RECORD_BAR_VARIANTS = {
  record: "gap-3 px-4",
  document: "gap-2 px-3",
};

interface RecordLayoutProps {
  onBack: () => void;
  /** Where it leads, if not simply back. */
  backLabel?: string;
  backGuide?: string;
  density?: keyof typeof RECORD_BAR_VARIANTS;
  /** Title, status and actions. */
  children: ReactNode;
}

/** The bar on top of a record page. It owns the save key: with it, the page saves as its Save button does. */
export function RecordLayout({
  onBack,
  backLabel = translate("common.back"),
  backGuide,
  density = "record",
  children,
}: RecordLayoutProps) {
  const barRef = useRef<HTMLElement>(null);
  useShortcut("save", () => barRef.current !== null && saveFrom(barRef.current), { ownerRef: barRef });
  return (
    <header
      ref={barRef}
      className={classList(
        "flex h-12.5 flex-none items-center border-b border-line",
        RECORD_BAR_VARIANTS[density],
      )}
    >
      <IconButton icon="back" label={backLabel} className="-ml-1" onClick={onBack} guide={backGuide} />
      {children}
    </header>
  );
}

const SUBMIT_BUTTON = 'button[type="submit"], button:not([type]), input[type="submit"]';

/** False when there is nothing to save here: the key is then left to others. */
function saveFrom(bar: HTMLElement): boolean {
  // An open bill takes the key, unless this record lies in a dialog over it.
  if (isCompletionFormActive() && !bar.closest('[aria-modal="true"]')) return false;
  const form = bar.closest("form");
  const buttons = [...(form ?? bar).querySelectorAll<HTMLElement>(SUBMIT_BUTTON)];
  const button = buttons.find((candidate) => !candidate.matches(":disabled, [inert] *"));
  if (!form && !button) return false;
  // Pressed while the first save runs, the key would create the record again.
  if (buttons.length > 0 && !button) return true;
  if (form) form.requestSubmit();
  else button?.click();
  return true;
}
