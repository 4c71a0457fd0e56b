/*
 * Turns a counter notice into the sentences shown for it. A notice of missing numbers or of a
 * number given twice yields one sentence, while a count-again notice yields one for each of its
 * goods. Runs of consecutive numbers are shortened first, so a long gap stays readable.
 */
import type { CountAgain, CounterNotice, NamedDocument } from "#shared/sync/counter-notices.ts";
import { translate } from "#ui/i18n/translate.ts";
import { formatRecentTime } from "#ui/kit/dates/shown-dates.ts";
import { formatQty, formatRupees } from "#ui/lib/money-format.ts";

/**
 * Splits off the last group of digits: "I-A-26-000012" gives the head "I-A-26-", the digits
 * "000012" and an empty tail.
 */
const COUNTED = /^(.*?)(\d+)(\D*)$/;

/** "I-A-26-000012 to 14, I-A-26-000017" */
export function numberRanges(numbers: readonly string[]): string {
  const runs: { first: string; head: string; tail: string; last: number; count: number }[] = [];
  // The sort is by text, so neighbours meet only where the digits are padded to one width.
  for (const first of numbers.toSorted()) {
    // A number without digits becomes its own head and never joins a run.
    const [, head = first, digits = "", tail = ""] = COUNTED.exec(first) ?? [];
    const seq = Number(digits);
    const run = runs.at(-1);
    // For 000012, 000013 and 000014 the run ends with last 14 and count 3, printed as
    // "I-A-26-000012 to 14". A repeated number does not follow itself and starts a new run.
    if (run && digits && run.head === head && run.tail === tail && run.last + 1 === seq) {
      run.last = seq;
      run.count += 1;
    } else runs.push({ first, head, tail, last: seq, count: 1 });
  }
  return runs
    .map(({ first, last, count }) =>
      count > 1 ? translate("devices.notices.range", { first, last: String(last) }) : first,
    )
    .join(", ");
}

/**
 * Absent parts are dropped before joining. Without a customer name, the presence of a total
 * chooses between the two substitute texts.
 */
const documentText = ({ customerName, total, at, bookedAs }: NamedDocument) =>
  [
    customerName || translate(total ? "billing.pos.walkin" : "devices.notices.earlier"),
    total && formatRupees(total),
    at && formatRecentTime(at),
    bookedAs && translate("devices.notices.bookedAs", { number: bookedAs }),
  ]
    .filter(Boolean)
    .join(", ");

/**
 * The books quantity is text, so "0.000" still counts as present; the dash is for an absent or
 * empty value.
 */
const countText = ({ name, sold, changedAt, books }: CountAgain) =>
  translate("devices.notices.countAgain", {
    name,
    sold: formatQty(sold),
    time: formatRecentTime(changedAt),
    books: books ? formatQty(books) : "-",
  });

/** What there is to know, one sentence each, for whoever stands at the counter. */
export function noticeTexts(notice: CounterNotice): string[] {
  switch (notice.kind) {
    case "missing numbers": {
      const numbers = numberRanges(notice.papers.map(({ number }) => number));
      if (!notice.isCertain) return [translate("devices.notices.mayBeMissing", { numbers })];
      // Counts papers and not ranges: three numbers joined into one range still take the plural.
      const isOne = notice.papers.length === 1;
      return [translate(isOne ? "devices.notices.missingOne" : "devices.notices.missing", { numbers })];
    }
    case "number given twice": {
      const { number, documents } = notice;
      return [
        translate("devices.notices.twice", { number, documents: documents.map(documentText).join("; ") }),
      ];
    }
    case "count again":
      return notice.goods.map(countText);
  }
}
