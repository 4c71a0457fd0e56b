import { useQuery } from "@tanstack/react-query";
import { create } from "zustand";
import { BUILD_SETTINGS } from "#shared/server/build-settings.ts";
import { LinkButton } from "#ui/auth/link-button.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { usePlatform } from "#ui/platform/context.tsx";

interface ServerSearch {
  isOpen: boolean;
  setOpen: (isOpen: boolean) => void;
}

/** Whether somebody is looking for the shop's server, in the place of the application. */
export const useServerSearch = create<ServerSearch>((set) => ({
  isOpen: false,
  setOpen: (isOpen) => set({ isOpen }),
}));

/** The way to a server for a counter that knows of none: nobody could sign in otherwise. */
export function FindServerLink() {
  const { discovery } = usePlatform();
  const { setOpen } = useServerSearch();
  const { data: paired } = useQuery({
    queryKey: ["counter", "server"],
    queryFn: () => discovery.paired(),
    enabled: discovery.supported && !BUILD_SETTINGS.hostedServerOrigin,
    retry: false,
  });
  if (paired !== null) return null;
  return <LinkButton onClick={() => setOpen(true)}>{translate("setup.title")}</LinkButton>;
}
