import { OWES_LESS_CODE } from "#shared/commerce/receipts.ts";
import { type Paise, toPaise, toRupees } from "#shared/money/paise.ts";
import { ApiError } from "#ui/api/errors.ts";
import { translate } from "#ui/i18n/translate.ts";
import { agreesTo } from "#ui/kit/overlay/question.ts";
import { formatRupees } from "#ui/lib/money-format.ts";

/** Two people may enter the same money: what is no longer owed is an advance only if somebody says so. */
const agreesToAdvance = (title: string, owed: Paise, amount: string) =>
  agreesTo({
    title,
    text: translate("ledger.receipt.owesLess.text", { rest: formatRupees(toRupees(toPaise(amount) - owed)) }),
    yes: translate("ledger.receipt.owesLess.advance"),
    no: translate("ledger.receipt.owesLess.back"),
  });

/** After the server has refused a receipt because its customer owes less by now. */
export async function askIfAdvance(refusal: unknown, name: string, amount: string): Promise<boolean> {
  if (!(refusal instanceof ApiError && refusal.code === OWES_LESS_CODE)) return false;
  const owed = toPaise(String(refusal.details.owed ?? "0"));
  const title = translate("ledger.receipt.owesLess.title", { name, owed: formatRupees(toRupees(owed)) });
  return agreesToAdvance(title, owed, amount);
}

interface Owed {
  name: string;
  amount: string;
  /** When the supplier was chosen. */
  before: Paise;
  now: Paise;
}

/** Before a supplier is paid more than he is owed, because somebody has paid him meanwhile: the server compares nothing. */
export async function refuseUnowed({ name, amount, before, now }: Owed): Promise<void> {
  const owed = now > 0n ? now : 0n;
  if (now >= before || toPaise(amount) <= owed) return;
  const title = translate("ledger.receipt.owesLess.supplier", { name, owed: formatRupees(toRupees(owed)) });
  if (!(await agreesToAdvance(title, owed, amount))) throw new ApiError("CONFLICT", title, 409);
}
