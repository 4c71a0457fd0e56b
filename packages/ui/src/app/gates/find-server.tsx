import { create } from "zustand";
import { BUILD_SETTINGS } from "#shared/server/build-settings.ts";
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
  const isNoted = paired?.formerOrigin !== undefined;
  if (paired === undefined || paired?.serverHost || isNoted || (paired && isInReach)) return null;
  return <LinkButton onClick={() => setOpen(true)}>{translate("setup.title")}</LinkButton>;
}

/** Before anybody types a password: a server that nobody has confirmed would read it. */
export function ServerOnTrialNote() {
  const { data: paired } = usePairedServer(!BUILD_SETTINGS.hostedServerOrigin);
  if (paired?.formerOrigin === undefined) return null;
  return (
    <Note tone="warning">
      <p>
        {translate("devices.again.newServerTitle")}{" "}
        {translate("devices.again.newServerSignIn", { server: paired.origin })}
      </p>
      <LinkButton onClick={() => useServerSearch.getState().setOpen(true)}>
        {translate("setup.title")}
      </LinkButton>
    </Note>
  );
}
