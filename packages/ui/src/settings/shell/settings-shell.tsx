import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useRef, useState } from "react";
import { useLocation, useNavigate, useParams } from "react-router";
import { useWritesToAnotherBranch } from "#ui/data/branch-view.ts";
import { useBranches } from "#ui/data/branches.ts";
import { usePinBranchView } from "#ui/data/use-pin-branch-view.ts";
import { GlobalShortcuts } from "#ui/frame/global-shortcuts.ts";
import { PaletteHost } from "#ui/frame/search/palette-host.tsx";
import { useSearchOnOpening } from "#ui/kit/list/search-on-opening.ts";
import { topDialog } from "#ui/kit/overlay/top-dialog.ts";
import { isHalfTyped } from "#ui/kit/record/departure.ts";
import { hearPerson } from "#ui/kit/shortcuts/acting.ts";
import { SETTINGS_PATHS } from "#ui/paths/settings.ts";
import { useEditionCapabilities, useModuleChecker } from "#ui/session/modules.ts";
import { useHomePath, usePermissionChecker } from "#ui/session/permissions.ts";
import { useFirstGstin } from "./first-gstin.ts";
import { panelsOf, searchSettingsNav, visibleSettingsNav } from "./nav.ts";
import { PanelArea } from "./panel-area.tsx";
import { revealSettingsRow } from "./reveal.ts";
import { type SettingsSearchEntry, searchSettings } from "./search.ts";
import { SettingsNav } from "./settings-nav.tsx";

/** The shop's and this counter's settings, in a frame of their own. */
export function SettingsShell() {
  const { panel: chosen } = useParams();
  const navigate = useNavigate();
  const queryClient = useQueryClient();
  const homePath = useHomePath();
  const shellRef = useRef<HTMLDivElement>(null);
  const areaRef = useRef<HTMLElement>(null);
  // The cursor is in the search for settings only where no panel was asked for.
  const [opened] = useState(chosen ? areaRef : shellRef);
  useSearchOnOpening(opened);
  const [query, setQuery] = useState("");
  useFirstGstin();
  // A new object with each pick: the same setting can be looked for again.
  const [picked, setPicked] = useState<SettingsSearchEntry | null>(null);
  // Another screen may have led to one, or this panel itself.
  const asked: SettingsSearchEntry | undefined = useLocation().state?.setting;
  const [led, setLed] = useState<SettingsSearchEntry>();
  if (asked && asked !== led) {
    setLed(asked);
    setPicked(asked);
  }

  const visible = visibleSettingsNav({
    isPermitted: usePermissionChecker(),
    hasModule: useModuleChecker(),
    capabilities: useEditionCapabilities(),
  });
  const groups = searchSettingsNav(visible, query);
  const branches = useBranches().data?.branches ?? [];
  const named = branches.map(({ name }) => ({ panel: "branches", label: name, desc: "" }));
  const hits = searchSettings(query, panelsOf(visible), named);
  const firstListed = groups[0]?.items[0]?.id ?? "company";
  const [first, setFirst] = useState(firstListed);
  const [passedOver, setPassedOver] = useState<string | null>(null);
  // A search moves on to the first panel that it leaves, but takes no typed work away, neither now nor once it is saved.
  if (first !== firstListed && passedOver !== query) {
    const isPassedOver = isHalfTyped();
    setPassedOver(isPassedOver ? query : null);
    if (!isPassedOver) setFirst(firstListed);
  }
  const panel = chosen ?? first;
  // It holds the GSTIN of the branch that is looked at, and is saved for the counter's own. Drawn with another's for a
  // moment, it would take that one's state for a correction.
  const isOfOwnBranch = panel === "company";
  usePinBranchView(isOfOwnBranch);
  const isToBePinned = useWritesToAnotherBranch() && isOfOwnBranch;

  useEffect(() => {
    if (!picked || !areaRef.current) return;
    if (picked.panel === panel) return revealSettingsRow(areaRef.current, picked.label, queryClient);
    // Whoever goes on before the panel is drawn is not called back to it. They may be asked whether to leave another one.
    const goOn = () => {
      if (!topDialog()) setPicked(null);
    };
    const drawn = new AbortController();
    hearPerson(goOn, drawn.signal);
    return () => drawn.abort();
  }, [picked, panel, queryClient]);

  return (
    // Ctrl+F goes to the panel's own search where it has one.
    <div
      ref={shellRef}
      className="flex h-dvh overflow-hidden [&:has(main_[data-page-search])_nav_.key-cap]:hidden"
    >
      <SettingsNav
        groups={groups}
        hits={hits}
        panel={panel}
        query={query}
        onSearch={setQuery}
        onPick={(hit) => {
          setPicked({ ...hit });
          navigate(SETTINGS_PATHS.panel(hit.panel), { replace: true });
        }}
        onBack={() => {
          const cameFromAnotherScreen = (history.state?.idx ?? 0) > 0;
          if (cameFromAnotherScreen) navigate(-1);
          else navigate(homePath, { replace: true });
        }}
      />
      <main ref={areaRef} className="flex min-w-0 flex-1 flex-col">
        {!isToBePinned && <PanelArea panel={panel} />}
      </main>
      <PaletteHost />
      <GlobalShortcuts />
    </div>
  );
}
