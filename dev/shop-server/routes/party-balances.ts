import { randomUUID } from "node:crypto";
import { resolveMoneyAccount } from "#shared/accounting/money-accounts.ts";
import {
  SupplierPaymentInputSchema,
  type SupplierPaymentResponse,
} from "#shared/accounting/supplier-payments.ts";
import { toPaise, toRupees } from "#shared/money/paise.ts";
import {
  type PayableRow,
  PayablesQuerySchema,
  type PayablesResponse,
  type ReceivableRow,
  ReceivablesQuerySchema,
  type ReceivablesResponse,
} from "#shared/reports/party-balances.ts";
import type { Call } from "../call.ts";
import { invalid } from "../refusal.ts";
import { route } from "../router.ts";
import { lesser, receiveMoney } from "../trade/bills.ts";
import { takeNumber } from "../trade/numbers.ts";
import { payables, receivables } from "../trade/party-balances.ts";
import { payableTo } from "../trade/purchases.ts";

function paySupplier(call: Call): SupplierPaymentResponse {
  const input = call.read(SupplierPaymentInputSchema);
  const { shop, settings } = call;
  const supplier = shop.suppliers.find(call.param("id"));
  const owed = payableTo(shop, supplier.id);
  const known = shop.supplierPayments.get(shop.done.get(input.idempotencyKey ?? ""));
  if (!known && toPaise(input.amount) > owed && !input.allowAdvance)
    throw invalid(`Only ₹${toRupees(owed)} is owed`);
  const { moneyAccounts, accounting } = settings;
  const routed = resolveMoneyAccount(
    moneyAccounts,
    accounting.moneyRouting,
    call.branchId,
    "out",
    input.paymentMethod,
  );
  const moneyAccountId = input.paidFromAccountId ?? routed?.id ?? null;
  const payment =
    known ??
    shop.supplierPayments.put({
      id: randomUUID(),
      number: takeNumber(call, "paymentVoucher").number,
      supplierId: supplier.id,
      branchId: call.branchId,
      date: input.paymentDate,
      method: input.paymentMethod,
      amount: toRupees(toPaise(input.amount)),
      reference: input.memo ?? null,
      moneyAccountId,
      status: "active",
    });
  if (!known) receiveMoney(shop, moneyAccountId, -toPaise(payment.amount));
  if (input.idempotencyKey) shop.done.set(input.idempotencyKey, payment.id);
  const left = payableTo(shop, supplier.id);
  const advance = toPaise(payment.amount) - lesser(toPaise(payment.amount), owed);
  return {
    supplierId: supplier.id,
    supplierName: supplier.name,
    paymentNumber: payment.number,
    paymentId: payment.id,
    amount: payment.amount,
    paymentMethod: payment.method,
    paymentDate: payment.date,
    journalEntryId: payment.id,
    entryNumber: payment.number,
    allocations: [],
    unallocatedAmount: "0.00",
    advanceAmount: toRupees(known ? 0n : advance),
    balanceAfter: toRupees(left),
  };
}

/** The oldest debt first, as the list says. */
function listReceivables(call: Call): ReceivablesResponse {
  const { aging, rows } = receivables(call, call.filters(ReceivablesQuerySchema));
  const age = (row: ReceivableRow) => row.oldestInvoiceDays ?? -1;
  return { aging, rows: rows.sort((a, b) => age(b) - age(a)) };
}

/** What is due first, first. */
function listPayables(call: Call): PayablesResponse {
  const { aging, rows } = payables(call, call.filters(PayablesQuerySchema));
  const due = (row: PayableRow) => row.nextDueDays ?? Number.MAX_SAFE_INTEGER;
  return { aging, rows: rows.sort((a, b) => due(a) - due(b)) };
}

export const partyBalanceRoutes = [
  route("GET /accounting/receivables", "accounting.view", listReceivables),
  route("GET /accounting/payables", "accounting.view", listPayables),
  route("POST /accounting/payables/{id}/payments", "accounting.payable.pay", paySupplier),
];
