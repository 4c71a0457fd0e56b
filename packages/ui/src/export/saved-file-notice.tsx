import { useEffect } from "react";
import type { FileSavedEvent } from "#bridge/types.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";

const FILE_SAVED: FileSavedEvent = "tobrenk:file-saved";

/** Says where a file went, or that it came to nothing, that the browser saved from the page: a spreadsheet, the diagnostics. */
export function SavedFileNotice() {
  const toast = useToast();
  useEffect(() => {
    const tell = (event: Event) => {
      const path = event instanceof CustomEvent ? event.detail : null;
      if (path) toast({ tone: "success", message: `${translate("common.fileSaved")} ${path}` });
      else toast({ tone: "error", message: translate("common.fileNotSaved") });
    };
    addEventListener(FILE_SAVED, tell);
    return () => removeEventListener(FILE_SAVED, tell);
  }, [toast]);
  return null;
}
