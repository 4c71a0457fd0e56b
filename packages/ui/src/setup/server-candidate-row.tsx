/*
 * Draws one server as a list item with its address, its version and the way it was found. The
 * usable flag decides the icon, the dimming and whether there is a button; the reason, where there
 * is one, adds a warning line through SETUP_REASON_KEYS.
 */
import type { ServerCandidate } from "#shared/server/candidates.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";

/** Why a server that answers cannot be the one of this counter. */
export const SETUP_REASON_KEYS = {
  "cloud-server": "setup.reason.cloudServer",
  "not-provisioned": "setup.reason.notProvisioned",
  "server-too-old": "setup.reason.serverTooOld",
  "counter-too-old": "setup.reason.counterTooOld",
} as const;

interface ServerCandidateRowProps {
  candidate: ServerCandidate;
  /**
   * Reached only through the button, which exists for usable servers alone, and given the whole
   * candidate.
   */
  onUse: (candidate: ServerCandidate) => void;
}

/**
 * Renders an li, so it has to stand inside a list.
 */
export function ServerCandidateRow({ candidate, onUse }: ServerCandidateRowProps) {
  const { host, port, appVersion, usable, reason, via } = candidate;
  // The text is fetched with its placeholder still in it and filled in a second step.
  const version = fillPlaceholders(translate("setup.version"), { version: appVersion });
  return (
    <li className="flex items-center gap-3 border-b border-line py-2 last:border-b-0">
      <Icon name={usable ? "shield" : "alertCircle"} className={classList(!usable && "text-ink-3")} />
      <div className={classList("min-w-0 flex-1", !usable && "text-ink-3")}>
        <p className="font-medium">{`${host}:${port}`}</p>
        <p className="text-label text-ink-3">
          {`${version} · ${translate(via === "mdns" ? "setup.viaMdns" : "setup.viaCode")}`}
        </p>
        {reason && <p className="text-label text-warning-ink">{translate(SETUP_REASON_KEYS[reason])}</p>}
      </div>
      {usable && (
        <Button variant="ghost" onClick={() => onUse(candidate)} guide="setup.server.use">
          {translate("setup.useThis")}
        </Button>
      )}
    </li>
  );
}
