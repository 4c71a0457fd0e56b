import type { CreateCustomer, CustomerResponse } from "#shared/commerce/customers.ts";
import { api } from "#ui/api/endpoints.ts";
import { ApiError, isConflict } from "#ui/api/errors.ts";
import { translate } from "#ui/i18n/translate.ts";
import { lastTenDigits } from "#ui/kit/fields/phone.ts";
import { ask } from "#ui/kit/overlay/question.ts";

/** A number has one customer. Who is refused for it hears whose it is, and an archived one can be taken back. */
export async function createCustomer(
  customer: CreateCustomer,
  idempotencyKey: string,
): Promise<CustomerResponse & { isTakenBack?: true }> {
  try {
    return await api.customers.create({ ...customer, idempotencyKey });
  } catch (refusal) {
    if (!isConflict(refusal)) throw refusal;
    const owner = await ownerOf(customer.phone);
    if (!owner) throw refusal;
    const say = (text: "phoneTaken" | "phoneArchived") =>
      translate(`customers.form.${text}`, { name: owner.name });
    const choice =
      owner.status === "inactive" &&
      (await ask({
        title: say("phoneArchived"),
        text: translate("customers.form.takeBackText"),
        choices: [
          { id: "back", label: translate("customers.form.takeBack") },
          { id: "stay", label: translate("common.cancel") },
        ],
      }));
    if (choice === "back")
      return { ...(await api.customers.update(owner.id, { status: "active" })), isTakenBack: true };
    throw new ApiError(refusal.code, say("phoneTaken"), refusal.status);
  }
}

/** Nobody, where the refusal meant something else or the list cannot be read. */
async function ownerOf(phone: string): Promise<CustomerResponse | undefined> {
  const { items } = await api.customers.list({ search: phone }).catch(() => ({ items: [] }));
  return items.find((customer) => lastTenDigits(customer.phone) === phone);
}
