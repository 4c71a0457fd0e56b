/*
 * Offers the share action for one party's ledger and keeps track of whether the panel is open. The
 * panel is mounted only while open, so dates picked in it are forgotten on closing and the next
 * opening starts afresh.
 */
import { useState } from "react";
import type { SharePartyKind } from "#shared/settings/sharing.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button, type ButtonSize } from "#ui/kit/button/button.tsx";
import { useEditionCapability } from "#ui/session/modules.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { LedgerSharePanel } from "./share-panel.tsx";

interface ShareLedgerButtonProps {
  partyKind: SharePartyKind;
  party: { id: string; name: string };
  size?: ButtonSize;
  guide: string;
}

/** Shares the ledger that is open, where the shop and this person can. */
export function ShareLedgerButton({ partyKind, party, size = "sm", guide }: ShareLedgerButtonProps) {
  const [isOpen, setIsOpen] = useState(false);
  const managesShares = usePermission("sharing.ledger.manage");
  const hasSharing = useEditionCapability("publicSharing");
  // Stands after the hooks, because React needs the same hooks in the same order on every render.
  // Either condition alone is enough to leave the button out.
  if (!managesShares || !hasSharing) return null;
  return (
    <>
      <Button variant="ghost" size={size} icon="share" onClick={() => setIsOpen(true)} guide={guide}>
        {translate("common.share.action")}
      </Button>
      {isOpen && (
        <LedgerSharePanel
          partyKind={partyKind}
          partyId={party.id}
          partyName={party.name}
          onClose={() => setIsOpen(false)}
        />
      )}
    </>
  );
}
