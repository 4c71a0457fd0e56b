import { create } from "zustand";
import { formatDayMonthYear } from "#shared/rules/business-date.ts";
import { BUILD_SETTINGS } from "#shared/server/build-settings.ts";
import { isOnTrial, type PairedServer } from "#shared/server/candidates.ts";
import { usePairedServer } from "#ui/data/paired-server.ts";
import { translate } from "#ui/i18n/translate.ts";
import { LinkButton } from "#ui/kit/button/link-button.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { useServerInReach } from "#ui/session/sign-in-path.ts";

interface ServerSearch {
  isOpen: boolean;
  setOpen: (isOpen: boolean) => void;
}

/** Whether somebody is looking for the shop's server, in the place of the application. */
export const useServerSearch = create<ServerSearch>((set) => ({
  isOpen: false,
  setOpen: (isOpen) => set({ isOpen }),
}));

/** The way to a server for a counter that knows of none, or whose own is not where it was: nobody could sign in. */
export function FindServerLink() {
  const { setOpen } = useServerSearch();
  const { data: paired } = usePairedServer(!BUILD_SETTINGS.hostedServerOrigin);
  const isInReach = useServerInReach();
  if (paired === undefined || paired?.serverHost || isOnTrial(paired) || (paired && isInReach)) return null;
  return <LinkButton onClick={() => setOpen(true)}>{translate("setup.title")}</LinkButton>;
}

const NEWS_MS = 30 * 86_400_000;

/** What to know of the server before typing a password, which it would read; null when there is nothing. */
function warningOf(paired: PairedServer | null | undefined): string | null {
  if (isOnTrial(paired)) {
    const server = paired?.origin ?? "";
    return `${translate("devices.again.newServerTitle")} ${translate("devices.again.newServerSignIn", { server })}`;
  }
  const { believedSince, believedBy = "" } = paired ?? {};
  // By this computer's clock: the server in question tells the shop's.
  if (!believedSince || Date.now() - Date.parse(believedSince) > NEWS_MS) return null;
  const since = formatDayMonthYear(believedSince);
  return translate("devices.again.believedSignIn", { since, who: believedBy });
}

/** `staysHere`: over a screen with typed work, which a search for another server would leave. */
export function ServerOnTrialNote({ staysHere = false }) {
  const { data: paired } = usePairedServer(!BUILD_SETTINGS.hostedServerOrigin);
  const warning = warningOf(paired);
  if (warning === null) return null;
  return (
    <Note tone="warning">
      <p>{warning}</p>
      {!staysHere && (
        <LinkButton onClick={() => useServerSearch.getState().setOpen(true)}>
          {translate("setup.title")}
        </LinkButton>
      )}
    </Note>
  );
}
