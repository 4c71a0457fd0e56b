import { BRANCH_INVOICE_CODE_PATTERN } from "#shared/commerce/branches.ts";
import { type InvoiceNumbering, newTwinNumbers, twinNumbers } from "#shared/rules/twin-numbers.ts";
import { translate } from "#ui/i18n/translate.ts";
import { useInvoiceNumbering } from "../numbering/invoice-numbering.ts";

/** Why a branch cannot have this invoice code, as a rule since somebody else's invoices have the numbers that it would make. */
export function useCodeTwin(
  branch: InvoiceNumbering["branches"][number],
  branches: InvoiceNumbering["branches"],
): string | null {
  const { invoiceCode } = branch;
  const now = { ...useInvoiceNumbering(), branches };
  if (invoiceCode && !BRANCH_INVOICE_CODE_PATTERN.test(invoiceCode))
    return translate("settings.branches.codeInvalid");
  const others = branches.filter(({ id }) => id !== branch.id);
  const twins = newTwinNumbers(now, { branches: [...others, branch] });
  if (!twins) return null;
  if (!invoiceCode) return translate("settings.branches.codeMissing");
  const isCounter = now.counterCodes.includes(invoiceCode);
  return translate(isCounter ? "settings.branches.codeOfTill" : "settings.branches.codeTwin", {
    code: invoiceCode,
    start: twins,
  });
}

/** Branches whose invoices have had the numbers of a counter since before that was refused. */
export function useBranchesCodedAsCounters(): (branch: { invoiceCode: string | null }) => boolean {
  const now = useInvoiceNumbering();
  const twins = twinNumbers(now);
  return ({ invoiceCode }) =>
    invoiceCode !== null &&
    now.counterCodes.includes(invoiceCode) &&
    twins.includes([now.prefix, invoiceCode].filter(Boolean).join("-"));
}
