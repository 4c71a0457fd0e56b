import { createContext, type ReactNode, type Ref, useContext } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { useKeptFocus } from "#ui/kit/button/kept-focus.ts";
import { ListTabBar } from "#ui/kit/list/bars.tsx";
import { TabPill } from "#ui/kit/list/tab-pill.tsx";
import { useAskedDeparture } from "#ui/kit/record/departure.ts";
import { shortcutLabel } from "#ui/kit/shortcuts/labels.ts";
import { useShortcut } from "#ui/kit/shortcuts/use-shortcut.ts";
import { kebabCase } from "#ui/lib/kebab-case.ts";
import { SavedMark } from "./saved.tsx";

/** The panel's title and, at its right, what it can do; it ends where the settings end. */
function SettingsBar({ title, children }: { title: string; children?: ReactNode }) {
  return (
    <header className="flex h-12.5 flex-none items-center border-b border-line px-4">
      <div className="flex w-full max-w-[57rem] items-center gap-2">
        <h1 className="flex-1 truncate text-title font-semibold">{title}</h1>
        {children}
      </div>
    </header>
  );
}

interface SettingsSaveBarProps {
  title: string;
  canEdit: boolean;
  dirty: boolean;
  /** False while something is wrong: it can still be discarded. */
  isValid?: boolean;
  saving: boolean;
  justSaved: boolean;
  onSave: () => void;
  onDiscard: () => void;
  saveGuide?: string;
}

/** Heads a panel that is saved as a whole; nobody leaves it with changes unasked. */
export function SettingsSaveBar(props: SettingsSaveBarProps) {
  const { title, canEdit, dirty, isValid = true, saving, justSaved, onSave, onDiscard, saveGuide } = props;
  useAskedDeparture(dirty);
  const canSave = canEdit && dirty && isValid && !saving;
  const discardButton = useKeptFocus({ disabled: !dirty });
  const saveButton = useKeptFocus({ disabled: !dirty || !isValid, loading: saving });
  useShortcut("save", () => {
    if (canSave) onSave();
  });
  return (
    <SettingsBar title={title}>
      {justSaved && !dirty && <SavedMark />}
      {canEdit && (
        <>
          <Button variant="ghost" onClick={onDiscard} {...discardButton}>
            {translate("common.discard")}
          </Button>
          <Button title={shortcutLabel("save")} onClick={onSave} {...saveButton} guide={saveGuide}>
            {translate("common.saveChanges")}
          </Button>
        </>
      )}
    </SettingsBar>
  );
}

interface TitledPanelFrameProps {
  title: string;
  /** At the right end of the title. */
  actions?: ReactNode;
  children: ReactNode;
}

/** A panel without anything to save. */
export function TitledPanelFrame({ title, actions, children }: TitledPanelFrameProps) {
  return (
    <div className="flex min-h-0 flex-1 flex-col">
      <SettingsBar title={title}>{actions}</SettingsBar>
      {children}
    </div>
  );
}

/** Beside the title of a panel that the shop's other counters do not share. */
export const ThisCounterOnly = () => (
  <span className="text-label text-ink-3">{translate("settings.thisCounterOnly")}</span>
);

interface SettingsTabsProps<Tab extends string> {
  tabs: readonly { value: Tab; label: string }[];
  active: Tab;
  onChange: (tab: Tab) => void;
  /** "settings.billing" makes "settings.billing.tab-general"; the settings search opens tabs by that. */
  guide: string;
}

export function SettingsTabs<Tab extends string>({ tabs, active, onChange, guide }: SettingsTabsProps<Tab>) {
  return (
    <ListTabBar>
      {tabs.map(({ value, label }) => (
        <TabPill
          key={value}
          label={label}
          active={value === active}
          onClick={() => onChange(value)}
          guide={`${guide}.tab-${kebabCase(value)}`}
        />
      ))}
    </ListTabBar>
  );
}

const CanEditContext = createContext(true);

/** Whether the controls of the panel take changes at all. */
export const useCanEdit = () => useContext(CanEditContext);

const DiscardsContext = createContext(0);

/** How often the panel's changes were discarded: what a field holds half typed goes with them. */
export const useDiscards = () => useContext(DiscardsContext);

interface SettingsContentProps {
  canEdit?: boolean;
  discards?: number;
  ref?: Ref<HTMLDivElement>;
  children: ReactNode;
}

/** The scrolling body of a panel. Without the right to edit, every control in it is off. */
export function SettingsContent({ canEdit = true, discards = 0, ref, children }: SettingsContentProps) {
  return (
    <CanEditContext value={canEdit}>
      <div ref={ref} className="relative min-h-0 flex-1 overflow-y-auto px-4 pb-8">
        {/* The titles of the sections go above them before the widest control has no room beside its label. */}
        <div className="@container max-w-[57rem] [--fields:40rem]">
          <DiscardsContext value={discards}>{children}</DiscardsContext>
        </div>
      </div>
    </CanEditContext>
  );
}

/** Switches off every control inside while something else is off. */
export const SettingsLock = ({ locked, children }: { locked: boolean; children: ReactNode }) => (
  <CanEditContext value={useCanEdit() && !locked}>{children}</CanEditContext>
);
