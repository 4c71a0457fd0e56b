/*
 * Shows the notices held in the device state, or nothing when there are none. A single notice with
 * a single sentence is written out directly with its closing button; anything more is summed up in
 * a count that opens a list. Each closing button sends the notice's id to the device and stores
 * the returned state in the query cache, from which the strip then redraws.
 */
import { useMutation, useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { type CounterNotice, NOTICE_KEEPERS, noticeId } from "#shared/sync/counter-notices.ts";
import { mainErrorText } from "#ui/api/errors.ts";
import { deviceStateKey, useDevice } from "#ui/data/device-state.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ErrorLine } from "#ui/kit/fields/error-text.tsx";
import { usePlatform } from "#ui/platform/context.tsx";
import { usePermission } from "#ui/session/permissions.ts";
import { Strip } from "./counter-strips.tsx";
import { noticeTexts } from "./notice-text.ts";

/**
 * A full Record, so a new kind of notice does not compile until its button has a label.
 */
const DONE: Record<CounterNotice["kind"], TextKey> = {
  "missing numbers": "devices.notices.entered",
  "number given twice": "devices.notices.settled",
  "count again": "devices.notices.counted",
};

/** Whoever may not deal with it tells somebody who may. */
const OTHERS: Partial<Record<CounterNotice["kind"], TextKey>> = {
  "number given twice": "devices.notices.tellManager",
  "count again": "devices.notices.tellStock",
};

/** What somebody has still to deal with, in one line. Several open below it. */
export function NoticesStrip() {
  // Covers both a state that has not loaded and one without notices.
  const notices = useDevice((state) => state.notices) ?? [];
  const [isOpen, setOpen] = useState(false);
  const [first] = notices;
  if (!first) return null;
  const [title = "", ...further] = noticeTexts(first);
  // One notice can still need the list: a count-again notice for two goods has two sentences and
  // takes the longer form.
  if (notices.length === 1 && further.length === 0) {
    return (
      <Strip title="" body={title}>
        <Closing notice={first} />
      </Strip>
    );
  }
  // Counts sentences and not notices. One missing-numbers notice and one count-again notice for
  // two goods give 3, though the list then has two entries with one closing control each.
  const count = notices.flatMap(noticeTexts).length;
  return (
    <Strip
      title={translate("devices.notices.several", { count })}
      body={
        isOpen && (
          <ul className="mt-1 flex flex-col gap-2">
            {notices.map((notice) => (
              <li key={noticeId(notice)} className="flex items-start gap-3">
                <span className="min-w-0 flex-1">
                  {noticeTexts(notice).map((text) => (
                    <span key={text} className="block">
                      {text}
                    </span>
                  ))}
                </span>
                <Closing notice={notice} />
              </li>
            ))}
          </ul>
        )
      }
    >
      <Button size="sm" aria-expanded={isOpen} onClick={() => setOpen(!isOpen)} guide="devices.notices.open">
        {translate(isOpen ? "devices.notices.hide" : "devices.notices.show")}
      </Button>
    </Strip>
  );
}

/**
 * Closes a notice as a whole, so one press settles all of its sentences. After a failure the
 * notice stays and the error appears beside the button, which can be pressed again.
 */
function Closing({ notice }: { notice: CounterNotice }) {
  const { device } = usePlatform();
  const queryClient = useQueryClient();
  // The permission depends on the kind, so one person may get a button for one notice and only a
  // hint for the next.
  const mayClose = usePermission(NOTICE_KEEPERS[notice.kind]);
  const close = useMutation({
    mutationFn: () => device.closeNotice(noticeId(notice)),
    // The device answers with its whole new state; caching it removes the notice without another
    // fetch.
    onSuccess: (state) => queryClient.setQueryData(deviceStateKey, state),
  });
  const others = OTHERS[notice.kind];
  // Missing numbers have no entry in OTHERS, so for them nothing is shown beside the text.
  if (!mayClose) return others && <span className="flex-none">{translate(others)}</span>;
  return (
    <span className="flex-none">
      <Button
        size="sm"
        loading={close.isPending}
        onClick={() => close.mutate()}
        guide="devices.notices.close"
      >
        {translate(DONE[notice.kind])}
      </Button>
      <ErrorLine error={close.error && mainErrorText(close.error)} />
    </span>
  );
}
