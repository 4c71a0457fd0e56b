import { useNavigate } from "react-router";
import { OfflineSyncBadge } from "#ui/billing/frame/offline-sync-badge.tsx";
import { useNewBill } from "#ui/billing/opening/new-bill.ts";
import { useCurrentPageHeader } from "#ui/frame/page-header.tsx";
import { useCommandPalette } from "#ui/frame/search/palette-store.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { IconButton } from "#ui/kit/button/icon-button.tsx";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { ShortcutKey } from "#ui/kit/shortcuts/key-cap.tsx";
import { shortcutLabel } from "#ui/kit/shortcuts/labels.ts";
import { useEditionCapability } from "#ui/session/modules.ts";
import { AlertsBell } from "./alerts-bell.tsx";
import { useBranchOptions } from "./branch-options.ts";
import { BranchSwitcher } from "./branch-switcher.tsx";
import { ConnectionPill } from "./connection-pill.tsx";
import { ThemeToggle } from "./theme-toggle.tsx";

/** Names the screen in front; at its right end, what is at hand on every screen. */
export function TopBar() {
  const { title, meta, hideChrome, pill, backTo, crumb, branchTitle } = useCurrentPageHeader();
  const hasBranchTitle = useBranchOptions().visible && branchTitle && !backTo;
  const hasCloudSync = useEditionCapability("cloudSync");
  if (hideChrome) return null;
  return (
    <header className="flex h-12.5 flex-none items-center gap-2 border-b border-line px-4">
      {backTo && <WayBack to={backTo} crumb={crumb} />}
      {hasBranchTitle ? (
        <BranchSwitcher variant="title" />
      ) : (
        <h1 className="max-w-1/2 flex-none truncate text-title font-semibold">{title}</h1>
      )}
      {/* The least of it all: it gives way first. */}
      {meta && <span className="shrink-100 truncate pt-0.5 text-label text-ink-3">{meta}</span>}
      {pill && <ToneBadge>{pill}</ToneBadge>}
      <span className="flex-1" />
      {!hasBranchTitle && <BranchSwitcher />}
      <SearchButton />
      <NewBillButton />
      <AlertsBell />
      <OfflineSyncBadge />
      {hasCloudSync && <ConnectionPill />}
      <ThemeToggle guide="nav.topbar.theme-toggle" />
    </header>
  );
}

function WayBack({ to, crumb }: { to: string; crumb?: string }) {
  const navigate = useNavigate();
  const goBack = () => void navigate(to);
  return (
    <>
      <IconButton icon="back" label={translate("common.back")} onClick={goBack} guide="nav.topbar.back-btn" />
      {crumb && (
        <>
          <PlainButton
            className="flex-none rounded-(--radius-sm) text-title text-ink-2 hover:text-ink"
            onClick={goBack}
            guide="nav.topbar.crumb-parent"
          >
            {crumb}
          </PlainButton>
          <span className="text-title text-ink-3">/</span>
        </>
      )}
    </>
  );
}

function SearchButton() {
  const openPalette = useCommandPalette((state) => state.openPalette);
  return (
    <PlainButton
      // The text names the key of a Mac.
      title={translate("nav.globalSearchTitle").replace("⌘K", shortcutLabel("palette"))}
      className="@container flex h-7 w-55 min-w-8 shrink-10 items-center gap-2 overflow-hidden rounded-(--radius) border border-line-strong px-2 text-label text-ink-3 hover:bg-hover"
      onClick={openPalette}
      guide="nav.topbar.global-search"
    >
      <Icon name="search" className="text-ink-2" />
      <span className="flex-1 text-left">{translate("nav.globalSearchPlaceholder")}</span>
      <span className="flex @max-[8rem]:hidden">
        <ShortcutKey id="palette" />
      </span>
    </PlainButton>
  );
}

function NewBillButton() {
  const { canBill, label, newBill } = useNewBill();
  if (!canBill) return null;
  return (
    <Button
      variant="ghost"
      title={translate("nav.newBillTitle", { keys: shortcutLabel("newBill") })}
      icon="lightning"
      className="flex-none"
      onClick={newBill}
      guide="nav.topbar.new-bill-btn"
    >
      {label}
    </Button>
  );
}
