import { create } from "zustand";
import { readStored, writeStored } from "#ui/lib/stored.ts";

const NOTICE_KEY = "tobrenk.offline-notice";

/** Whether a bar tells that the counter works from old data. */
export const useOfflineNoticeStore = create<{ shown: boolean; set(on: boolean): void }>((change) => ({
  shown: readStored(NOTICE_KEY) !== "off",
  set(on) {
    writeStored(NOTICE_KEY, on ? "on" : "off");
    change({ shown: on });
  },
}));
