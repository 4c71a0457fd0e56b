/*
 * Shows the display settings of this computer: the interface size, the billing sidebar for each
 * screen and, where the edition has cloud sync, the offline notice. Each section reads its own
 * store and writes to it straight from the control, so there is no save step and no shared state
 * between sections. The two toggle sections also flash a sign that the change was kept.
 */
import {
  BILLING_SIDEBAR_GUIDE_IDS,
  BILLING_SIDEBAR_SCREENS,
  useBillingSidebarStore,
} from "#ui/data/billing-sidebar.ts";
import { useOfflineNoticeStore } from "#ui/frame/offline-notice.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import {
  UI_SCALE_DEFAULT,
  UI_SCALE_MAX,
  UI_SCALE_MIN,
  uiScalePercent,
  useUiScaleStore,
} from "#ui/kit/theme/ui-scale.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import { useEditionCapability } from "#ui/session/modules.ts";
import { SettingsPillButton } from "../kit/controls.tsx";
import { SettingsContent, ThisCounterOnly, TitledPanelFrame } from "../kit/panel.tsx";
import { SettingsFieldRow, SettingsToggleRow } from "../kit/rows.tsx";
import { useSavedFlash } from "../kit/saved.tsx";
import { SettingsSection } from "../kit/section.tsx";

/** What belongs to this computer alone; every change acts at once. */
export function DisplaySettingsPanel() {
  return (
    <TitledPanelFrame title={translate("settings.nav.display")} actions={<ThisCounterOnly />}>
      <SettingsContent>
        <SizeSection />
        <BillingSidebarSection />
        {useEditionCapability("cloudSync") && <OfflineNoticeSection />}
      </SettingsContent>
    </TitledPanelFrame>
  );
}

/**
 * Steps the size down or up by one fine step, and each button is disabled once the scale reaches
 * its end of the range.
 */
function SizeSection() {
  const { scale, stepFine, reset } = useUiScaleStore();
  // Changes only the description; the buttons work the same on each platform.
  const isDesktop = usePlatform().kind === "desktop";
  // Compares the percentages rather than the raw scales, so the reset button is off whenever the
  // number on show equals the default one.
  const isAsDrawn = uiScalePercent(scale) === uiScalePercent(UI_SCALE_DEFAULT);
  return (
    <SettingsSection title="settings.display.sizeSection">
      <SettingsFieldRow
        label="settings.display.size"
        desc={isDesktop ? "settings.display.sizeDescDesktop" : "settings.display.sizeDescWeb"}
      >
        <div className="flex items-center" {...guideId("settings.display.scale-stepper")}>
          <ScaleStepButton
            sign="−"
            label="smaller"
            disabled={scale <= UI_SCALE_MIN}
            onClick={() => stepFine(-1)}
          />
          <span className="w-14 text-center font-medium">{uiScalePercent(scale)}%</span>
          <ScaleStepButton
            sign="+"
            label="larger"
            disabled={scale >= UI_SCALE_MAX}
            onClick={() => stepFine(1)}
          />
        </div>
      </SettingsFieldRow>
      <SettingsFieldRow label="settings.display.reset">
        <SettingsPillButton
          label={translate("settings.display.resetButton")}
          disabled={isAsDrawn}
          onClick={reset}
          guide="settings.display.reset-btn"
        />
      </SettingsFieldRow>
    </SettingsSection>
  );
}

interface ScaleStepButtonProps {
  /**
   * Only the visible character; assistive technology reads the translated label instead.
   */
  sign: string;
  /**
   * Doubles as the end of the translation key, so a new value needs its own text.
   */
  label: "smaller" | "larger";
  disabled: boolean;
  onClick: () => void;
}

const ScaleStepButton = ({ sign, label, disabled, onClick }: ScaleStepButtonProps) => (
  <Button
    variant="ghost"
    className="w-8 text-read!"
    aria-label={translate(`settings.display.${label}`)}
    disabled={disabled}
    onClick={onClick}
  >
    {sign}
  </Button>
);

/**
 * Draws one toggle for each billing screen, with the setting looked up by the screen's name.
 */
function BillingSidebarSection() {
  const { prefs, set } = useBillingSidebarStore();
  // Holds which screen was changed last, so the sign appears on that toggle and not on its
  // neighbours.
  const [saved, flash] = useSavedFlash();
  return (
    <SettingsSection title="settings.display.billingSidebarSection">
      {BILLING_SIDEBAR_SCREENS.map((screen) => (
        <SettingsToggleRow
          key={screen}
          label={`settings.display.billingSidebar.${screen}`}
          checked={prefs[screen]}
          onChange={(on) => {
            // The setting is stored first, and the sign follows for the same screen.
            set(screen, on);
            flash(screen);
          }}
          saved={saved === screen}
          guide={`settings.display.billing-sidebar-${BILLING_SIDEBAR_GUIDE_IDS[screen]}`}
        />
      ))}
    </SettingsSection>
  );
}

/**
 * Mounted only with the cloud sync capability.
 */
function OfflineNoticeSection() {
  const { shown, set } = useOfflineNoticeStore();
  const [saved, flash] = useSavedFlash();
  return (
    <SettingsSection title="settings.display.offlineNoticeSection">
      <SettingsToggleRow
        label="settings.display.offlineNotice"
        checked={shown}
        onChange={(on) => {
          set(on);
          // With a single toggle here the name carries no meaning, so the check above the guide
          // only asks whether it is null.
          flash("shown");
        }}
        saved={saved !== null}
        guide="settings.display.offline-notice"
      />
    </SettingsSection>
  );
}
