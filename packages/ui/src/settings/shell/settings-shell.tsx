import { useQueryClient } from "@tanstack/react-query";
import { Suspense, useEffect, useEffectEvent, useRef, useState } from "react";
import { useLocation, useNavigate, useParams } from "react-router";
import { useWritesToAnotherBranch } from "#ui/data/branch-view.ts";
import { useBranches } from "#ui/data/branches.ts";
import { isCutGroup } from "#ui/data/items.ts";
import { useSettings } from "#ui/data/settings.ts";
import { usePinBranchView } from "#ui/data/use-pin-branch-view.ts";
import { GlobalShortcuts } from "#ui/frame/global-shortcuts.ts";
import { PaletteHost } from "#ui/frame/search/palette-host.tsx";
import { namesOf } from "#ui/goods/names-of.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { useSearchOnOpening } from "#ui/kit/list/search-on-opening.ts";
import { ask } from "#ui/kit/overlay/question.ts";
import { topDialog } from "#ui/kit/overlay/top-dialog.ts";
import { isHalfTyped } from "#ui/kit/record/departure.ts";
import { FieldBones } from "#ui/kit/record/field-bones.tsx";
import { hearPerson } from "#ui/kit/shortcuts/acting.ts";
import { SETTINGS_PATHS } from "#ui/paths/settings.ts";
import { readUnchosenRates, useChargesGst, useGstStart, useRatesGrid } from "#ui/session/gst-start.ts";
import { useEditionCapabilities, useModuleChecker } from "#ui/session/modules.ts";
import { useHomePath, usePermission, usePermissionChecker } from "#ui/session/permissions.ts";
import { SettingsNotice } from "../kit/notice.tsx";
import { TitledPanelFrame } from "../kit/panel.tsx";
import { SETTINGS_PANELS } from "../panels.ts";
import { panelsOf, searchSettingsNav, visibleSettingsNav } from "./nav.ts";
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

function PanelArea({ panel }: { panel: string }) {
  return (
    <Suspense fallback={<FieldBones />}>
      <Panel panel={panel} />
    </Suspense>
  );
}

function Panel({ panel }: { panel: string }) {
  const settings = useSettings();
  const canEdit = usePermission("settings.global");
  const canView = usePermission("settings.view") || canEdit;
  const row = Object.hasOwn(SETTINGS_PANELS, panel) ? SETTINGS_PANELS[panel] : undefined;
  // The gate knows them for everybody who bills.
  if (!canView && !row?.isForAll) {
    const title = translate("settings.denied.title");
    return <SettingsNotice title={title} note={translate("settings.denied.note")} />;
  }
  if (!row) return <SettingsInertPanel />;
  return <row.Panel key={panel} settings={settings} canEdit={canEdit} panel={panel} />;
}

/** For an address that leads to no settings. */
function SettingsInertPanel() {
  const title = translate("nav.settings");
  return (
    <TitledPanelFrame title={title}>
      <SettingsNotice title={title} note={translate("settings.inertNote")} />
    </TitledPanelFrame>
  );
}

/**
 * Until a shop has a GSTIN nobody has chosen GST rates for its items, and once it is a regular one its bills charge them. So
 * the first leads to the rates, wherever in the settings it was entered.
 */
function useFirstGstin(): void {
  const openGrid = useRatesGrid();
  const mayEditItems = usePermission("inventory.item.manage");
  const { ratesAreRight } = useGstStart();
  const chargesGst = useChargesGst();
  const charged = useRef(chargesGst);
  const leadToRates = useEffectEvent(async () => {
    // Without the items there is nothing to lead to; the GSTIN is saved.
    const items = await readUnchosenRates().catch(() => null);
    if (!items) return;
    // Each rate was chosen, or will be with its item.
    if (items.length === 0) return ratesAreRight();
    const n = items.length;
    const title = translate(`settings.company.firstGstin.${n === 1 ? "one" : "many"}`);
    const more = isCutGroup(items) ? translate("settings.company.firstGstin.more") : "";
    const text = translate("settings.company.firstGstin.text", { names: namesOf(items) });
    const answer = await ask({
      title: fillPlaceholders(title, { n }),
      text: `${text} ${fillPlaceholders(more, { n })}`,
      choices: [
        { id: "right", label: translate("settings.company.firstGstin.right") },
        { id: "open", label: translate("settings.company.firstGstin.open") },
      ],
    });
    // No way past them without a word: the next bill would charge a tax that nobody chose.
    if (answer === "right") ratesAreRight();
    else await openGrid(items);
  });

  useEffect(() => {
    if (chargesGst === undefined) return;
    const isFirst = charged.current === false && chargesGst;
    charged.current = chargesGst;
    if (isFirst && mayEditItems) void leadToRates();
  }, [chargesGst, mayEditItems]);
}
