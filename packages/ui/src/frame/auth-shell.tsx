import type { ReactNode } from "react";
import { configuredAppVersion } from "#ui/api/client.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { BrandLogo } from "#ui/kit/icons/brand-logo.tsx";
import { BrandFeatureLine, MultilineText } from "#ui/kit/theme/brand-panel.tsx";
import { brandInfo } from "#ui/lib/brand.ts";
import { useEditionCapability } from "#ui/session/modules.ts";
import { ThemeToggle } from "./top-bar/theme-toggle.tsx";

type AuthShellVariant = "login" | "signup" | "counter" | "setup";

const PANEL_TEXTS: Record<AuthShellVariant, { tagline: TextKey; description: TextKey }> = {
  login: { tagline: "auth.brand.loginTagline", description: "auth.brand.loginDesc" },
  signup: { tagline: "auth.brand.signupTagline", description: "auth.brand.signupDesc" },
  counter: { tagline: "auth.brand.counterTagline", description: "auth.brand.counterDesc" },
  setup: { tagline: "firstRun.brandTagline", description: "firstRun.brandDesc" },
};

interface AuthShellProps {
  variant: AuthShellVariant;
  /** Which shop and counter this is, on the counter's own screens. */
  badge?: ReactNode;
  children: ReactNode;
}

/** The window before anybody is signed in. */
export function AuthShell({ variant, badge, children }: AuthShellProps) {
  return (
    <div className="flex h-dvh bg-surface">
      <ProductPanel variant={variant} badge={badge} />
      <main className="relative flex min-w-0 flex-1 flex-col overflow-y-auto">
        <div className="absolute top-4 right-4">
          <ThemeToggle guide="auth.shell.theme-toggle" />
        </div>
        {/* Auto margins: a form higher than the window scrolls from its top. */}
        <div className="m-auto flex w-full flex-col items-center px-4 pt-12 pb-6">{children}</div>
        <p className="flex-none pb-4 text-center text-label text-ink-3">{versionLine()}</p>
      </main>
    </div>
  );
}

function ProductPanel({ variant, badge }: Omit<AuthShellProps, "children">) {
  const hasCloudSync = useEditionCapability("cloudSync");
  const { tagline, description } = PANEL_TEXTS[variant];
  const isLocal = variant === "login" && !hasCloudSync;
  return (
    <aside className="hidden w-75 flex-none flex-col justify-between border-r border-line bg-chrome p-6 md:flex">
      <div className="flex items-center gap-2 text-title font-semibold">
        <BrandLogo className="size-6" />
        {brandInfo.appName}
      </div>
      <div className="flex flex-col gap-3">
        <p className="text-figure font-semibold">
          <MultilineText text={translate(tagline)} />
        </p>
        <p className="text-ink-2">
          <MultilineText text={translate(isLocal ? "auth.brand.loginDescLocal" : description)} />
        </p>
        {variant === "counter" && badge}
        {variant === "signup" && <Promises />}
      </div>
    </aside>
  );
}

function Promises() {
  return (
    <div className="mt-3 flex flex-col gap-4">
      <BrandFeatureLine
        icon="wifiOff"
        label={translate("auth.brand.propOffline")}
        desc={translate("auth.brand.propOfflineDesc")}
      />
      <BrandFeatureLine
        icon="stopwatchBolt"
        label={translate("auth.brand.propSpeed")}
        desc={translate("auth.brand.propSpeedDesc")}
      />
      <BrandFeatureLine
        icon="gstDoc"
        label={translate("auth.brand.propGst")}
        desc={translate("auth.brand.propGstDesc")}
      />
    </div>
  );
}

function versionLine(): string {
  const version = configuredAppVersion();
  const notice = translate("auth.brand.copyright", { year: new Date().getFullYear() });
  return version ? `${translate("auth.brand.versionPrefix")}${version} · ${notice}` : notice;
}
