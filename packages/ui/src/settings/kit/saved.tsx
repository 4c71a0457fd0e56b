/*
 * Shows a short "saved" mark after a setting was written: the hook holds the name of one setting
 * and clears it after 2.5 seconds, and the mark is what a caller draws meanwhile.
 */
import { useEffect, useRef, useState } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { Icon } from "#ui/kit/icons/icon.tsx";

const SHOWN_MS = 2500;

/** Which setting was saved just now; `flash` names it for a moment. */
export function useSavedFlash<Setting extends string>() {
  const [saved, setSaved] = useState<Setting | null>(null);
  const timer = useRef(0);
  useEffect(() => () => clearTimeout(timer.current), []);
  function flash(setting: Setting | null) {
    // A second flash needs its full time: without this, one at 2000 ms would be wiped at 2500 ms
    // by the first timer.
    clearTimeout(timer.current);
    setSaved(setting);
    if (setting !== null) timer.current = window.setTimeout(() => setSaved(null), SHOWN_MS);
  }
  return [saved, flash] as const;
}

export const SavedMark = () => (
  <span role="status" className="appear flex flex-none items-center gap-1 text-label text-success-ink">
    <Icon name="check" size={14} />
    {translate("settings.saved")}
  </span>
);
