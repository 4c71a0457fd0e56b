/*
 * Checks how rows listed latest first are folded by reference into net payments and told apart as
 * receipts or returns.
 */
import { expect, test } from "vitest";
import type { SupplierLedgerRow } from "#shared/commerce/supplier-summary.ts";
import { nameDebitNotes, standingPayments } from "./ledger.ts";

/**
 * The cast allows rows without id or balance, so each needs a reference to be grouped by.
 */
const row = (type: SupplierLedgerRow["type"], reference: string, debit: string, credit = "0.00") =>
  ({ type, reference, debit, credit }) as SupplierLedgerRow;

test("a corrected payment is one, with what it came to, and a cancelled one is none", () => {
  const rows = [
    row("payment", "PMT-1", "0.00", "100.00"),
    row("payment", "PMT-3", "20.00"),
    row("payment", "PMT-2", "0.00", "500.00"),
    row("payment", "PMT-3", "70.00"),
    row("payment", "PMT-2", "500.00"),
    row("payment", "PMT-1", "500.00"),
    row("receipt", "GRN-1", "0.00", "900.00"),
  ];
  // PMT-1 is 500 - 100, PMT-3 is 70 + 20, and PMT-2 comes to 0 and drops out. The order follows
  // when each payment was first made, so the late correction does not lift PMT-1.
  expect(standingPayments(rows).map(({ reference, debit }) => `${reference} ${debit}`)).toEqual([
    "PMT-3 90.00",
    "PMT-1 400.00",
  ]);
});

test("a debit note is one also where it was cancelled, and a corrected delivery is none", () => {
  const rows = [
    row("receipt", "DN-1", "0.00", "50.00"),
    row("receipt", "DN-1", "50.00"),
    row("receipt", "GRN-1", "20.00"),
    row("receipt", "GRN-1", "0.00", "500.00"),
  ];
  // The lowest row of each reference decides: DN-1 began with a debit, GRN-1 with a credit.
  expect(nameDebitNotes(rows).map(({ type }) => type)).toEqual(["return", "return", "receipt", "receipt"]);
});
