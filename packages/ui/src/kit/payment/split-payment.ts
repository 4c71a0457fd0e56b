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
  /**
   * Those whose amount somebody has typed. The others give way to them. One that was switched off, and whose money no other
   * took over, waits here for the next.
   */
  typed: readonly SplitMethod[];
  /** Was added to take what the others leave, and goes on doing so when they are corrected. */
  rest?: SplitMethod | undefined;
}

/** What the amounts come to together. */
export interface Due {
  due: string;
  /** Whether the amount due stands there by itself. Who pays off a debt may pay less than that. */
  autoFill: boolean | "debt";
}

const isTender = (method: SplitMethod): method is MoneyMethod => method !== ON_ACCOUNT_METHOD;

const amountIn = ({ amounts }: SplitPaymentState, method: SplitMethod) => paiseOrZero(amounts[method] ?? "");

/** Less than the whole may be meant: an amount that was typed is one that was handed over. */
const mayLeaveSome = ({ active }: SplitPaymentState, { autoFill }: Due) =>
  autoFill === "debt" || active.includes(ON_ACCOUNT_METHOD);

const untypedIn = ({ active, typed }: SplitPaymentState) =>
  active.filter((method) => isTender(method) && !typed.includes(method));

export function splitStateFor(method: SplitMethod | "none", due: string, autoFill: boolean) {
  const state: SplitPaymentState = { active: method === "none" ? [] : [method], amounts: {}, typed: [] };
  return autoFill ? fillUntyped(state, due) : state;
}

/** A single method takes the whole amount due; of several that nobody has typed, the last takes what is left. */
function fillUntyped(state: SplitPaymentState, due: string): SplitPaymentState {
  const { active, amounts, typed } = state;
  if (active.includes(ON_ACCOUNT_METHOD)) return state;
  const open = active.length === 1 ? active : untypedIn(state);
  const left =
    paiseOrZero(due) - paidIn({ ...state, active: active.filter((method) => !open.includes(method)) });
  const filled = open.map((method) => {
    const share = method === open.at(-1) && left > 0n ? left : 0n;
    return [method, due.trim() === "" ? "" : formatFieldAmount(toRupees(share))];
  });
  return {
    ...state,
    amounts: { ...amounts, ...Object.fromEntries(filled) },
    typed: typed.filter((method) => !open.includes(method)),
  };
}

function fillRest(state: SplitPaymentState, due: string): SplitPaymentState {
  const { active, amounts, rest } = state;
  if (!rest || !active.includes(rest)) return state;
  const left = paiseOrZero(due) - paidIn({ ...state, active: active.filter((method) => method !== rest) });
  return { ...state, amounts: { ...amounts, [rest]: formatFieldAmount(toRupees(left > 0n ? left : 0n)) } };
}

/** What nobody typed follows what it was made of. */
export function refilled(state: SplitPaymentState, terms: Due): SplitPaymentState {
  const isTyped = state.active.some((method) => state.typed.includes(method));
  const isWhole = terms.autoFill === true || (terms.autoFill === "debt" && !isTyped);
  return isWhole && !state.active.includes(ON_ACCOUNT_METHOD)
    ? fillUntyped(state, terms.due)
    : fillRest(state, terms.due);
}

export function withTyped(
  state: SplitPaymentState,
  method: SplitMethod,
  text: string,
  terms: Due,
): SplitPaymentState {
  const { active, amounts, typed, rest } = state;
  const others = typed.filter((other) => other !== method && active.includes(other));
  const next: SplitPaymentState = {
    active,
    amounts: { ...amounts, [method]: text },
    typed: [...others, method],
    rest: rest === method ? undefined : rest,
  };
  // Emptied to be corrected, it is no amount yet that others could follow.
  if (active.length === 1 || text.trim() === "") return next;
  // Towards a debt nothing counts but what is typed, and what was added beside it.
  return refilled(terms.autoFill === "debt" ? fillUntyped(next, "0") : next, terms);
}

export const paidIn = (state: SplitPaymentState): Paise =>
  sumPaise(state.active.filter(isTender).map((method) => amountIn(state, method)));

/** A further method takes what the typed ones leave. */
export function withMethod(state: SplitPaymentState, method: SplitMethod, terms: Due): SplitPaymentState {
  const left = paiseOrZero(terms.due) - paidIn(state);
  const active = [...state.active, method];
  if (!isTender(method)) {
    // Whoever puts a bill on account pays nothing yet: the whole amount stood there by itself.
    const isWhole = left === 0n && state.active.length === 1;
    return isWhole ? { active, amounts: {}, typed: [] } : { ...state, active };
  }
  const typed = state.typed.filter((other) => state.active.includes(other) && other !== method);
  const waiting = state.typed.findLast((other) => !state.active.includes(other));
  if (waiting && mayLeaveSome(state, terms)) return handedOver({ ...state, active, typed }, waiting, method);
  const next: SplitPaymentState = {
    active,
    amounts: left > 0n ? { ...state.amounts, [method]: formatFieldAmount(toRupees(left)) } : state.amounts,
    typed,
    rest: left > 0n || !state.active.includes(ON_ACCOUNT_METHOD) ? method : state.rest,
  };
  return terms.autoFill ? refilled(next, terms) : next;
}

const handedOver = (state: SplitPaymentState, from: SplitMethod, to: SplitMethod): SplitPaymentState => ({
  ...state,
  amounts: { ...state.amounts, [to]: state.amounts[from] ?? "" },
  typed: [...state.typed, to],
  rest: state.rest === to ? undefined : state.rest,
});

/** It was UPI, not cash: what was paid is paid by the method that is left, or by the one that is added next. */
export function withoutMethod(state: SplitPaymentState, method: SplitMethod, terms: Due): SplitPaymentState {
  const active = state.active.filter((other) => other !== method);
  const typed = state.typed.filter((other) => active.includes(other));
  const isRest = state.rest === method;
  const next: SplitPaymentState = { ...state, active, typed, rest: isRest ? undefined : state.rest };
  const isPaid = isTender(method) && amountIn(state, method) > 0n;
  const isTyped = isPaid && state.typed.includes(method);
  const heir = untypedIn(next).at(-1);
  if (isTyped && !heir) return keepWaiting(next, method, terms);
  if (!heir || !mayLeaveSome(next, terms)) {
    return terms.autoFill === true || heir ? fillUntyped(next, terms.due) : next;
  }
  if (isTyped) return handedOver(next, method, heir);
  if (!isPaid || amountIn(next, heir) > 0n) return refilled(next, terms);
  const amounts = { ...next.amounts, [heir]: state.amounts[method] ?? "" };
  return { ...next, amounts, rest: isRest ? heir : next.rest };
}

function keepWaiting(state: SplitPaymentState, method: SplitMethod, terms: Due): SplitPaymentState {
  const left = refilled(state, terms);
  return { ...left, typed: [...left.typed, method] };
}

/** What is booked is no longer asked for, and the others stay as they stand. */
export function withoutBooked(state: SplitPaymentState, booked: readonly SplitMethod[]): SplitPaymentState {
  const active = state.active.filter((method) => !booked.includes(method));
  return { active, amounts: state.amounts, typed: active };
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
