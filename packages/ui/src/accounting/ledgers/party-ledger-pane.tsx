/*
 * Shows a picker for one customer or supplier and, below it, that party's ledger, or a notice
 * while nobody is picked. The choice isn't held here: onParty hands the id to the parent, which
 * must pass it back as partyId for the ledger to appear. The only state is whether the layout has
 * come to rest, which holds back the picker's menu.
 */
import { useEffect, useState } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { CenteredNotice } from "#ui/kit/list/notices.tsx";
import { CustomerLedgerView } from "#ui/party-ledgers/customer-ledger-view.tsx";
import { SupplierLedgerView } from "#ui/party-ledgers/supplier-ledger-view.tsx";
import { PartyPicker } from "../party-picker.tsx";
import { LEDGER_BOOKS, type LedgerBook } from "./books.ts";

interface PartyLedgerPaneProps {
  book: LedgerBook;
  /** Empty for nobody yet. */
  partyId: string;
  onParty: (id: string) => void;
}

/** The ledger of one customer or supplier. */
export function PartyLedgerPane({ book, partyId, onParty }: PartyLedgerPaneProps) {
  const { party, label, partyLabel, pick, nobody } = LEDGER_BOOKS[book];
  // The menu opens where the picker stands, and that moves while the sidebar closes.
  const [isPlaced, setPlaced] = useState(false);
  // Two steps are needed: first a frame, so that running transitions can be seen, then their end,
  // whether finished or cancelled. Opened earlier, the menu would be placed where the picker no
  // longer is.
  useEffect(() => {
    const frame = requestAnimationFrame(() => {
      const moves = document.getAnimations().filter((animation) => animation instanceof CSSTransition);
      void Promise.allSettled(moves.map(({ finished }) => finished)).then(() => setPlaced(true));
    });
    // Stops a frame that hasn't run yet when the pane goes away.
    return () => cancelAnimationFrame(frame);
  }, []);
  return (
    <section className="flex min-w-0 flex-1 flex-col">
      <header className="flex h-11 flex-none items-center gap-3 border-b border-line px-4">
        <h2 className="text-title font-semibold">{translate(label)}</h2>
        <PartyPicker
          key={book}
          kind={party}
          value={partyId}
          onChange={onParty}
          ariaLabel={translate(partyLabel)}
          placeholder={translate(pick)}
          autoOpen={isPlaced && !partyId}
          className="h-7! max-w-72"
          guide="accounting.ledger.party-pick"
        />
      </header>
      {!partyId && <CenteredNotice message={nobody} />}
      {partyId && book === "customers" && <CustomerLedgerView customerId={partyId} />}
      {partyId && book === "suppliers" && <SupplierLedgerView supplierId={partyId} />}
    </section>
  );
}
