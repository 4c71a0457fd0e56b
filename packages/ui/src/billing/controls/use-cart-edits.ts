import { useLayoutEffect, useMemo, useRef } from "react";
import { flushSync } from "react-dom";
import type { Charge } from "../cart/charges.ts";
import { blankCartLine, type CartLine } from "../cart/line.ts";
import type { SetLines } from "../cart/use-line-discount-unit.ts";
import { takeRoom } from "../save/in-flight.ts";
import { focusItemSearch, focusNewRow } from "./cart-keys.ts";

const NAME_LENGTH = 200;

interface CartOfBill {
  id: string;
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
export function useCartEdits(cart: CartOfBill) {
  const { id, setLines, setCharges } = cart;
  const latest = useRef(cart);
  useLayoutEffect(() => {
    latest.current = cart;
  });
  return useMemo(
    () => ({
      onPatch: (uid: string, patch: Partial<CartLine>) => setLines((lines) => patched(lines, uid, patch)),
      onRemove(uid: string) {
        flushSync(() => setLines((lines) => without(lines, uid)));
        returnFromRow();
      },
      onAddCustom(name = "") {
        // Behind a save key it is the next customer's, as goods that are scanned.
        flushSync(() => takeRoom(id));
        // What was sought in vain may be a payment code.
        flushSync(() =>
          latest.current.setLines((lines) => [
            ...lines,
            { ...blankCartLine(), name: name.slice(0, NAME_LENGTH) },
          ]),
        );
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
    [id, setLines, setCharges],
  );
}
