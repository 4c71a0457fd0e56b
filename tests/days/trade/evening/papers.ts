import { api } from "#ui/api/endpoints.ts";
import { renderContextFromSettings } from "#ui/documents/context.ts";
import { invoiceToDocument } from "#ui/documents/invoice.ts";
import { add } from "../plain/parts.ts";
import type { Bill } from "../records.ts";
import { paise } from "../texts.ts";
import type { World } from "../world.ts";

/** What the cashier saw is in the books, once. */
export function checkRung(world: World) {
  const [here] = world.branchIds;
  const bills = world.shop.server.state.shop.bills.all().filter(({ status }) => status !== "draft");
  // The estimate of an invoice that was cancelled can be billed again: the last time counts.
  const rung = new Map(world.rung.map((own) => [own.mark, own]));
  for (const own of world.rung) if (own.isSold) rung.set(own.mark, own);
  for (const { mark, days, isSold, total, paid } of rung.values()) {
    const found = bills.filter(({ notes }) => notes === mark);
    const standing = found.filter(({ status }) => status !== "voided");
    const bill = standing[0] ?? found[0];
    if (standing.length > 1 || (isSold && !bill))
      world.wrong("a bill is not in the books once", `${mark}: ${found.map(({ billNumber }) => billNumber)}`);
    if (bill && bill.branchId !== here)
      world.wrong("a sale is in the books of another branch", `${mark}: ${world.nameOf(bill.branchId)}`);
    const isUntouched = bill && !world.bills.some(({ id, isChanged }) => id === bill.id && isChanged);
    if (!isSold || !isUntouched) continue;
    if (!days.includes(bill.invoiceDate ?? ""))
      world.wrong("an invoice has another day", `${mark}: ${bill.invoiceDate}, not ${days}`);
    world.same("the books have another total than the screen", mark, total, paise(bill.total));
    const taken = add(bill.payments.map((payment) => paise(payment.amount)));
    world.same("the books have other money than was taken", mark, paid, taken);
  }
}

/** An invoice asks for money into an account of its own branch, and goes on naming the one that it was issued with. */
async function checkBank(world: World, { id, number, branch, bankNumber }: Bill) {
  const settings = await world.read(() => api.settings.get(), branch);
  const bill = await world.read(() => api.bills.get(id));
  if (bill.bankAccountNumber !== bankNumber)
    world.wrong(
      "an invoice names another account",
      `${number}: ${bill.bankAccountNumber}, not ${bankNumber}`,
    );
  const { bank } = invoiceToDocument(bill, renderContextFromSettings(settings, { branchId: branch }));
  const account = settings.moneyAccounts.find(({ accountNumber }) => accountNumber === bank.accountNumber);
  if (!account || (account.branchId ?? branch) !== branch)
    world.wrong(
      "an invoice names no account of its branch",
      `${number} of ${world.nameOf(branch)}: ${account?.name}`,
    );
}

/** What the customer reads adds up to what he pays. */
export async function checkPapers(world: World) {
  for (const bill of world.bills) {
    const { id, number, total, lines, charges, isVoid } = bill;
    if (isVoid) continue;
    await checkBank(world, bill);
    const { body } = await world.read(() => api.templates.renderInvoice(id, { format: "thermal-text" }));
    const figure = (name: string) => {
      const text = new RegExp(`^${name}\\s+(-?[\\d,]+\\.\\d\\d)\\s*$`, "m").exec(body)?.[1];
      return text === undefined ? 0 : paise(text.replaceAll(",", ""));
    };
    const tax = add([...lines, ...charges].map((part) => part.tax));
    const heads = add(["CGST", "SGST", "IGST"].map(figure));
    world.same("the total on paper", number, total, figure("Total"));
    world.same("the tax on paper", number, tax, heads);
    const sum = figure("Subtotal") - Math.abs(figure("Discount")) + heads + figure("Round off");
    world.same("a paper does not add up", number, total, sum);
  }
}
