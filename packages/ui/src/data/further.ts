/*
 * Words the question asked when something was saved already and more would come on top. Goods are
 * told as quantities with names, money as one sum for each side, and both end in the same
 * translated pattern, chosen by the deed.
 */
import { pluralize, translate } from "#ui/i18n/translate.ts";
import { formatQty, formatRupees, sumAmountsExact } from "#ui/lib/money-format.ts";

/** A line of a document; what is sent may name its goods by their id alone. */
interface Counted {
  id: string | null | undefined;
  name?: string | null | undefined;
  quantity: string;
}

type Deed = "takeBack" | "receive" | "sendBack" | "send" | "record";

const MOST_NAMED = 3;

const say = (deed: Deed, saved: string, more: string) =>
  translate(`common.alreadySaved.more.${deed}`, { saved, more });

/** "Saved: 1 coffee. Take back 2 more?" What was changed since comes first: it is why there are two. */
export function furtherGoods(
  deed: Exclude<Deed, "record">,
  saved: readonly Counted[],
  again: readonly Counted[],
): string {
  // Compared as numbers, so "1.000" equals "1"; goods missing on one side count as 0 there.
  const quantityIn = (goods: readonly Counted[], id: Counted["id"]) =>
    Number(goods.find((line) => line.id === id)?.quantity ?? 0);
  const isSame = ({ id }: Counted) => quantityIn(saved, id) === quantityIn(again, id);
  const nameOf = ({ id, name }: Counted) => name ?? saved.find((line) => line.id === id)?.name;
  const inWords = (goods: readonly Counted[]) => {
    // Lines sent with an id alone borrow their name from the saved ones. Changed lines sort as 0
    // and the same ones as 1, so a change stays among the three named.
    const named = goods
      .filter(nameOf)
      .toSorted((one, other) => Number(isSame(one)) - Number(isSame(other)))
      .slice(0, MOST_NAMED)
      .map((line) => `${formatQty(line.quantity)} ${nameOf(line)}`);
    // Counts lines, not pieces: those without a name and those past the third.
    const others = goods.length - named.length;
    const [one, many] = [
      translate("common.alreadySaved.otherOne"),
      translate("common.alreadySaved.otherMany"),
    ];
    return [...named, ...(others > 0 ? [pluralize(others, one, many)] : [])].join(", ");
  };
  const [first, ...rest] = again;
  // With the same single item on both sides its name was just said, so the figure is enough.
  const isOneThing = first && rest.length === 0 && saved.length === 1 && saved[0]?.id === first.id;
  return say(deed, inWords(saved), isOneThing ? formatQty(first.quantity) : inWords(again));
}

/** "Saved: ₹700.00. Record ₹70.00 more?" */
export function furtherMoney(
  saved: readonly { amount: string }[],
  again: readonly { amount: string }[],
): string {
  const sum = (payments: readonly { amount: string }[]) =>
    formatRupees(sumAmountsExact(...payments.map(({ amount }) => amount)));
  return say("record", sum(saved), sum(again));
}
