import type { Ledger } from "./ledger.ts";
import { add, fill } from "./parts.ts";

/** Money of a customer: the paper that it came with, and where it stands, be it on an invoice that needs it no more. */
export interface Held {
  document: string;
  came: string;
  branch: string;
  about: string | null;
  paise: number;
}

/** What is left once debts have used up the first of the money. */
function without(debts: number, money: readonly Held[]): Held[] {
  const given = money.filter(({ paise }) => paise > 0);
  const used = new Map(
    fill(
      given.map(({ paise }, at) => [String(at), paise]),
      debts,
    ),
  );
  return given
    .map((part, at) => ({ ...part, paise: part.paise - (used.get(String(at)) ?? 0) }))
    .filter(({ paise }) => paise > 0);
}

const owed = (parts: readonly Held[]) => -add(parts.map(({ paise }) => Math.min(0, paise)));

/** What the shop holds for a customer, the oldest paper first, and of one paper what stands on no invoice. */
export function heldFor(ledger: Ledger, customer: string): Held[] {
  const parts = ledger
    .documents()
    .map((document) => ({ document, rows: ledger.rowsOf(document) }))
    .filter(({ rows }) => rows.some(({ key }) => key.startsWith("customer ") && key.endsWith(` ${customer}`)))
    .toSorted((a, b) =>
      (a.rows[0]?.day ?? "") < (b.rows[0]?.day ?? "") ? -1 : a.rows[0]?.day === b.rows[0]?.day ? 0 : 1,
    )
    .flatMap(({ document, rows }) => {
      const came = rows[0]?.day ?? "";
      const places = new Map<string, Held>();
      const put = (branch: string, about: string | null, paise: number) => {
        const key = about ?? ` ${branch}`;
        const known = places.get(key)?.paise ?? 0;
        places.set(key, { document, came, branch, about, paise: known + paise });
      };
      for (const { key, size } of rows) {
        const [kind, one = "", other] = key.split(" ");
        if (kind === "customer" && other === customer) put(one, null, -size);
        if (kind !== "due") continue;
        const home = ledger.home.get(one) ?? "";
        put(home, one, -size);
        put(home, null, size);
      }
      return [...places].toSorted(([a], [b]) => (a < b ? -1 : 1)).map(([, part]) => part);
    });
  const invoices = new Set(parts.map(({ about }) => about));
  const free = [...invoices].flatMap((about) => {
    const own = parts.filter((part) => part.about === about);
    return without(owed(own), own);
  });
  const isSame = (a: Held, b: Held) =>
    a.document === b.document && a.branch === b.branch && a.about === b.about;
  const inOrder = parts.flatMap((part) => free.filter((left) => isSame(part, left)));
  const onAccount = add(parts.map(({ about, paise }) => (about ? 0 : paise)));
  return without(Math.max(0, -onAccount), inOrder);
}
