import { useMemo } from "react";
import { flushSync } from "react-dom";
import { useSettings } from "#ui/data/settings.ts";
import { saleForInput } from "../hand-over/hand-over.ts";
import type { Charge } from "../lines/charges.ts";
import { setCountUnit } from "../lines/counts.ts";
import { blankCartLine, type CartLine } from "../lines/line.ts";
import type { SetLines } from "../lines/use-line-discount-unit.ts";
import type { BillingScreen } from "../sale/open-bill.ts";
import { openBills } from "../sale/store.ts";
import { focusItemSearch, focusNewRow } from "./focus.ts";
import type { ItemEntry } from "./use-item-entry.ts";

const NAME_LENGTH = 200;

interface CartOfBill {
  id: string;
  screen: BillingScreen;
  setLines: SetLines;
  setCharges: (change: (charges: readonly Charge[]) => readonly Charge[]) => void;
}

const patched = <Row extends { uid: string }>(rows: readonly Row[], uid: string, patch: Partial<Row>) =>
  rows.map((row) => (row.uid === uid ? { ...row, ...patch } : row));

const without = <Row extends { uid: string }>(rows: readonly Row[], uid: string) =>
  rows.filter((row) => row.uid !== uid);

/** With its row the pressed button goes: the next code that is typed must not be lost. */
function returnFromRow() {
  if (document.activeElement === document.body) focusItemSearch();
}

/**
 * What the cart table does to its bill. The same functions for as long as the bill is in front. Rows come and go at once:
 * the next key is already meant for the field that follows.
 */
export function useCartEdits(
  cart: CartOfBill,
  { addLine, leaveQuantity }: Pick<ItemEntry, "addLine" | "leaveQuantity">,
) {
  const { id: ownId, screen, setLines, setCharges } = cart;
  const { defaultGstMode } = useSettings().billing;
  return useMemo(
    () => ({
      onPatch: (uid: string, patch: Partial<CartLine>) => setLines((lines) => patched(lines, uid, patch)),
      onUnit(uid: string, unit: string) {
        flushSync(() => setLines((lines) => setCountUnit(lines, uid, unit)));
        leaveQuantity(uid);
        returnFromRow();
      },
      onRemove(uid: string) {
        flushSync(() => setLines((lines) => without(lines, uid)));
        returnFromRow();
      },
      onAddCustom(name = "") {
        // Behind a save key it is the next customer's, as goods that are scanned.
        const id = saleForInput(screen);
        // What was sought in vain may be a payment code.
        const blank = { ...blankCartLine({ gstType: defaultGstMode }), name: name.slice(0, NAME_LENGTH) };
        const add = (line: CartLine) => {
          flushSync(() => openBills.patch(id, ({ lines }) => ({ lines: [...lines, line] })));
          return line;
        };
        // How many there are was typed for a line of this bill.
        if (id === ownId) addLine((quantity) => add({ ...blank, quantity }));
        else add(blank);
        focusNewRow("line");
      },
      onAddCharge(charge: Charge) {
        flushSync(() => setCharges((charges) => [...charges, charge]));
        focusNewRow("charge");
      },
      onPatchCharge: (uid: string, patch: Partial<Charge>) =>
        setCharges((charges) => patched(charges, uid, patch)),
      onRemoveCharge(uid: string) {
        flushSync(() => setCharges((charges) => without(charges, uid)));
        returnFromRow();
      },
    }),
    [ownId, screen, defaultGstMode, addLine, setLines, setCharges, leaveQuantity],
  );
}
