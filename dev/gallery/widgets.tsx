/*
 * Shows the pieces that depend on the app's surroundings: the connection, the theme and the scale,
 * along with the brand panel's text. The preference buttons are not samples: they change the real
 * theme and scale, so the whole gallery changes with them.
 */
import { Button } from "#ui/kit/button/button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { BrandFeatureLine, MultilineText } from "#ui/kit/theme/brand-panel.tsx";
import { NeedsConnection, OfflineBanner } from "#ui/kit/theme/connection.tsx";
import { useTheme } from "#ui/kit/theme/theme.ts";
import { uiScalePercent, useUiScaleStore } from "#ui/kit/theme/ui-scale.ts";
import { Specimen, States } from "./specimen.tsx";

export function Widgets() {
  // The icon shows the theme that a click leads to: a sun while dark, a moon otherwise.
  const { theme, toggle } = useTheme();
  // The same store that the gallery's root reads, so a step here ends in the `--ui-scale` property
  // there. The percentage between the buttons is redrawn from the new scale.
  const { scale, step } = useUiScaleStore();
  // The Share button appears twice, once with NeedsConnection at its default and once with
  // `active` off, for comparison. The brand text is written in braces because a plain JSX
  // attribute would keep the backslash and the n instead of breaking the line.
  return (
    <>
      <Specimen title="Without the server">
        <OfflineBanner message="Offline — showing what this counter holds. Some columns and filters need a connection." />
        <States>
          <NeedsConnection>
            <Button type="button" variant="ghost" leftIcon={<Icon name="share" />}>
              Share
            </Button>
          </NeedsConnection>
          <NeedsConnection active={false}>
            <Button type="button" variant="ghost" leftIcon={<Icon name="share" />}>
              Share
            </Button>
          </NeedsConnection>
        </States>
      </Specimen>
      <Specimen title="Preferences">
        <States>
          <Button type="button" variant="ghost" onClick={toggle}>
            <Icon name={theme === "dark" ? "sun" : "moon"} />
            Toggle theme
          </Button>
          <Button type="button" variant="ghost" onClick={() => step(-1)}>
            Smaller
          </Button>
          {uiScalePercent(scale)} %
          <Button type="button" variant="ghost" onClick={() => step(1)}>
            Larger
          </Button>
        </States>
      </Specimen>
      <Specimen title="Brand panel">
        <p className="text-title font-semibold">
          <MultilineText text={"Sell faster.\nAlso without internet."} />
        </p>
        <BrandFeatureLine icon="wifiOff" label="Works offline" desc="Keep billing without internet" />
        <BrandFeatureLine icon="stopwatchBolt" label="Fast counter billing" desc="Keyboard-driven POS" />
        <BrandFeatureLine icon="gstDoc" label="GST ready from day one" desc="GSTR-1, GSTR-3B, HSN codes" />
      </Specimen>
    </>
  );
}
