/*
 * Holds back a move to another page while there are unsaved changes, and asks whether to stay or
 * to leave. Moves within the app are caught by the router's blocker, while closing or reloading
 * the page is caught by the browser's own event.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useCallback, useEffect } from "react";
import { useBlocker } from "react-router";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Modal } from "#ui/kit/overlay/modal.tsx";
import { meQueryKey } from "#ui/session/keys.ts";

/** Asks before anyone leaves a panel with unsaved changes. */
export function LeaveDialog({ unsaved }: { unsaved: boolean }) {
  const queryClient = useQueryClient();
  // A change of the query or hash alone passes, as the pathname stays the same. The session is
  // read from the query cache at the moment of the move, so a sign-out just before it counts.
  const blocker = useBlocker(
    useCallback(
      ({ currentLocation, nextLocation }) =>
        unsaved &&
        currentLocation.pathname !== nextLocation.pathname &&
        // Whoever is signed out, by hand or after a while, must not stay.
        Boolean(queryClient.getQueryData(meQueryKey)),
      [unsaved, queryClient],
    ),
  );

  // The router does not see a reload or a closed tab. The listener is there only while something
  // is unsaved, and the cleanup takes it away after saving.
  useEffect(() => {
    if (!unsaved) return;
    const refuse = (event: BeforeUnloadEvent) => event.preventDefault();
    window.addEventListener("beforeunload", refuse);
    return () => window.removeEventListener("beforeunload", refuse);
  }, [unsaved]);

  const isHeld = blocker.state === "blocked";
  // `reset` and `proceed` exist only while the blocker is blocked, hence the optional calls.
  // Closing the dialog counts as staying.
  const stay = () => blocker.reset?.();
  return (
    <Modal
      open={isHeld}
      onClose={stay}
      size="sm"
      title={translate("settings.unsaved.title")}
      footer={
        <>
          <Button variant="ghost" onClick={() => blocker.proceed?.()}>
            {translate("settings.unsaved.leave")}
          </Button>
          <Button autoFocus onClick={stay} {...guideId("settings.shell.stay-btn")}>
            {translate("settings.unsaved.stay")}
          </Button>
        </>
      }
    >
      <p className="text-read">{translate("settings.unsaved.body")}</p>
    </Modal>
  );
}
