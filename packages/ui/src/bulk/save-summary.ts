import { translate } from "#ui/i18n/translate.ts";
import type { BulkGridRow } from "./rows.ts";

interface AddOutcome {
  created: number;
  failed: number;
  /** Left out, since something in them is missing or wrong. */
  skipped: number;
  /** Created, but without their photo. */
  photoless: number;
  /** Left out, since the shop has them. */
  known: number;
  /** Nothing in the grid needs anybody any more. */
  isDone: boolean;
}

/** What leaving would lose; `none` says it while nothing is saved yet. */
export function unsavedText(rows: readonly BulkGridRow[], none: string): string {
  const saved = rows.filter(({ result }) => result?.kind === "created").length;
  return saved > 0 ? translate("inventory.bulk.leaveConfirmSome", { n: saved }) : none;
}

/** "3 created · 2 skipped as incomplete" */
export function addSummary(outcome: AddOutcome, records: string): string {
  const { created, failed, skipped, photoless, known, isDone } = outcome;
  const some = (count: number, label: string) => (count > 0 ? [`${count} ${label}`] : []);
  const parts = [
    `${created} ${translate("inventory.bulk.resultCreated")}`,
    ...some(known, translate("inventory.bulk.resultKnown")),
    ...some(failed, translate("inventory.bulk.resultFailed")),
    ...some(skipped, translate("inventory.bulk.resultSkipped")),
    ...some(photoless, translate("inventory.bulk.resultWarned")),
  ];
  if (isDone && known === 0) parts.push(translate("inventory.bulk.allCreated", { records }));
  return parts.join(" · ") + (failed > 0 ? ` - ${translate("inventory.bulk.someFailed")}` : "");
}
