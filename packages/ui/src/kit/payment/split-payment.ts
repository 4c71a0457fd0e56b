import type { MoneyMethod } from "#shared/accounting/money-accounts.ts";
import type { BillPaymentMode, DefaultPaymentMode } from "#shared/commerce/fields.ts";
import { type Paise, paiseOrZero, sumPaise, toRupees } from "#shared/money/paise.ts";
import { formatFieldAmount } from "#ui/lib/money-format.ts";

/** What is left unpaid stays on the customer's account: a way to pay that never becomes a tender. */
export const ON_ACCOUNT_METHOD = "credit";
export type SplitMethod<Method extends MoneyMethod = MoneyMethod> = Method | typeof ON_ACCOUNT_METHOD;

export interface Tender<Method extends MoneyMethod = MoneyMethod> {
  method: Method;
  amount: string;
}

export interface SplitPaymentState {
  /** In the order in which they were switched on. */
  active: readonly SplitMethod[];
  /** As typed; a method that is switched off keeps its amount. */
  amounts: Readonly<Record<string, string>>;
  /** Those whose amount somebody has typed. The others give way to them. */
  typed: readonly SplitMethod[];
}

const isTender = (method: SplitMethod): method is MoneyMethod => method !== ON_ACCOUNT_METHOD;

const amountIn = ({ amounts }: SplitPaymentState, method: SplitMethod) => paiseOrZero(amounts[method] ?? "");

export function splitStateFor(method: SplitMethod | "none", due: string, autoFill: boolean) {
  const state: SplitPaymentState = { active: method === "none" ? [] : [method], amounts: {}, typed: [] };
  return autoFill ? fillUntyped(state, due) : state;
}

/** A single method takes the whole amount due; of several that nobody has typed, the last takes what is left. */
export function fillUntyped(state: SplitPaymentState, due: string): SplitPaymentState {
  const { active, amounts, typed } = state;
  if (active.includes(ON_ACCOUNT_METHOD)) return state;
  const open = active.length === 1 ? active : active.filter((method) => !typed.includes(method));
  const left =
    paiseOrZero(due) - paidIn({ ...state, active: active.filter((method) => !open.includes(method)) });
  const filled = open.map((method) => {
    const share = method === open.at(-1) && left > 0n ? left : 0n;
    return [method, due.trim() === "" ? "" : formatFieldAmount(toRupees(share))];
  });
  return {
    active,
    amounts: { ...amounts, ...Object.fromEntries(filled) },
    typed: typed.filter((method) => !open.includes(method)),
  };
}

/** `due`: what the amounts that nobody typed then make up together with this one; null leaves them as they are. */
export function withTyped(
  state: SplitPaymentState,
  method: SplitMethod,
  text: string,
  due: string | null,
): SplitPaymentState {
  const next = {
    active: state.active,
    amounts: { ...state.amounts, [method]: text },
    typed: [...state.typed.filter((other) => other !== method), method],
  };
  return next.active.length === 1 || due === null ? next : fillUntyped(next, due);
}

export const paidIn = (state: SplitPaymentState): Paise =>
  sumPaise(state.active.filter(isTender).map((method) => amountIn(state, method)));

/** A further method takes what the typed ones leave. */
export function withMethod(state: SplitPaymentState, method: SplitMethod, due: string): SplitPaymentState {
  const left = paiseOrZero(due) - paidIn(state);
  const active = [...state.active, method];
  // Whoever puts a bill on account pays nothing yet: the whole amount stood there by itself.
  if (!isTender(method) && left === 0n && state.active.length === 1)
    return { active, amounts: {}, typed: [] };
  const amounts =
    isTender(method) && left > 0n
      ? { ...state.amounts, [method]: formatFieldAmount(toRupees(left)) }
      : state.amounts;
  return { active, amounts, typed: state.typed.filter((other) => other !== method) };
}

/** It was UPI, not cash: the one method that is left takes over the amount, unless it has one. */
export function withoutMethod(state: SplitPaymentState, method: SplitMethod): SplitPaymentState {
  const active = state.active.filter((other) => other !== method);
  const [left, ...others] = active;
  if (!left || others.length || !isTender(left) || amountIn(state, left) > 0n) return { ...state, active };
  return {
    active,
    amounts: { ...state.amounts, [left]: state.amounts[method] ?? "" },
    typed: state.typed.includes(method) ? [left] : [],
  };
}

export function tendersIn(state: SplitPaymentState): Tender[] {
  return state.active
    .filter(isTender)
    .map((method) => ({ method, paise: amountIn(state, method) }))
    .filter(({ paise }) => paise > 0n)
    .map(({ method, paise }) => ({ method, amount: toRupees(paise) }));
}

/** The entry as the payments of an issued document left it; what they do not cover is on account. */
export function splitStateOf(tenders: readonly Tender[], due: string): SplitPaymentState {
  const state: SplitPaymentState = {
    active: tenders.map(({ method }) => method),
    amounts: Object.fromEntries(tenders.map(({ method, amount }) => [method, formatFieldAmount(amount)])),
    typed: tenders.map(({ method }) => method),
  };
  return paidIn(state) < paiseOrZero(due)
    ? { ...state, active: [...state.active, ON_ACCOUNT_METHOD] }
    : state;
}

/** The method that a new bill starts with. */
export function initialPaymentMethod(
  ofCustomer: BillPaymentMode | null | undefined,
  ofShop: DefaultPaymentMode,
  creditAllowed: boolean,
): DefaultPaymentMode {
  const method = ofCustomer ?? ofShop;
  return method === ON_ACCOUNT_METHOD && !creditAllowed ? "none" : method;
}
