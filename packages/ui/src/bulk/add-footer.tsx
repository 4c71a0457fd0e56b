/*
 * Draws the controls around the bulk add grid: the footer with its buttons and counts, and the two
 * pills. Neither component holds state. They take lists or numbers from the parent and report
 * clicks through callbacks, so the filter, the rows and the sending stay with the parent. Buttons
 * that would have nothing to act on are left out, not disabled.
 */
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";
import { FooterCount } from "./footer-counts.tsx";
import type { NewRows } from "./use-new-rows.ts";

interface AddFooterProps {
  /**
   * The lists of rows come from here, already sorted out; the footer only takes their lengths, and
   * counts the results itself.
   */
  work: NewRows;
  /**
   * Stands before the dot in the guide ids: "x" gives "x.add-row-btn".
   */
  guide: string;
  onlyProblems: boolean;
  /**
   * Gets the state that is wanted, not the present one.
   */
  onOnlyProblems: (onlyProblems: boolean) => void;
  /**
   * Called with 1, 5 or 10.
   */
  onAdd: (count: number) => void;
  onSendPhotos: () => void;
  /** How many the shop has otherwise than the list. */
  known: number;
  /**
   * Already translated, number included.
   */
  editLabel: string;
  onEditKnown: () => void;
}

/** More rows, those that need somebody, and how many there are of each. */
export function AddFooter({ work, guide, onlyProblems, onOnlyProblems, ...acts }: AddFooterProps) {
  const { rows, ready, partial, problems, photoless } = work;
  // A row that was not sent yet has no result and counts for no kind.
  const having = (kind: string) => rows.filter(({ result }) => result?.kind === kind).length;
  // The filter button stays while the filter is on, even with no problems left. Without that,
  // mending the last row would take away the way back to the full list.
  return (
    <>
      <Button variant="ghost" onClick={() => acts.onAdd(1)} guide={`${guide}.add-row-btn`}>
        {translate("inventory.bulk.addRow")}
      </Button>
      <Button variant="subtle" onClick={() => acts.onAdd(5)}>
        {translate("inventory.bulk.addFive")}
      </Button>
      <Button variant="subtle" onClick={() => acts.onAdd(10)}>
        {translate("inventory.bulk.addTen")}
      </Button>
      {(problems.length > 0 || onlyProblems) && (
        <Button
          variant="ghost"
          aria-pressed={onlyProblems}
          className={onlyProblems ? "bg-press!" : undefined}
          onClick={() => onOnlyProblems(!onlyProblems)}
          guide={`${guide}.problems-filter`}
        >
          {translate(onlyProblems ? "inventory.bulk.problemsAll" : "inventory.bulk.problemsOnly")}
        </Button>
      )}
      {photoless.length > 0 && (
        <Button variant="ghost" onClick={acts.onSendPhotos}>
          {translate("inventory.bulk.sendPhotos")}
        </Button>
      )}
      {acts.known > 0 && (
        <Button variant="ghost" onClick={acts.onEditKnown} guide={`${guide}.edit-known-btn`}>
          {acts.editLabel}
        </Button>
      )}
      <p className="min-w-0 truncate pl-2 text-ink-2">
        <strong className="font-semibold text-ink">{ready.length}</strong>{" "}
        {translate("inventory.bulk.rowsOf")} {rows.length} {translate("inventory.bulk.rowsComplete")}
        <FooterCount count={partial.length} label={translate("inventory.bulk.partial")} />
        <FooterCount count={having("created")} label={translate("inventory.bulk.resultCreated")} />
        <FooterCount
          count={photoless.length}
          label={translate("inventory.bulk.resultWarned")}
          tone="warning"
        />
        <FooterCount count={having("error")} label={translate("inventory.bulk.resultFailed")} tone="danger" />
      </p>
    </>
  );
}

interface AddPillsProps {
  ready: number;
  problems: number;
  guide: string;
  onShowProblem: () => void;
}

/** How many rows are ready, and how many need somebody; these lead to the first of them. */
export function AddPills({ ready, problems, guide, onShowProblem }: AddPillsProps) {
  // The ready pill shows at 0 too; the other one appears from 1 on, as it needs a row to lead to.
  return (
    <>
      <span {...guideId(`${guide}.ready-pill`)}>
        <ToneBadge tone="success">
          {ready} {translate("inventory.bulk.readyPill")}
        </ToneBadge>
      </span>
      {problems > 0 && (
        <PlainButton
          title={translate("inventory.bulk.errorsPillHint")}
          className="rounded-(--radius-sm)"
          onClick={onShowProblem}
          guide={`${guide}.errors-pill`}
        >
          <ToneBadge tone="error">
            {problems} {translate("inventory.bulk.needsAttention")}
          </ToneBadge>
        </PlainButton>
      )}
    </>
  );
}
