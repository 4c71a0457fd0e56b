/*
 * Draws the two pills over a bulk grid from plain numbers. The green one shows at 0 too; the red
 * one appears from 1 problem on and is a button, so that a click can lead to a row. `guide` is put
 * before both guide ids.
 */
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { ToneBadge } from "#ui/kit/button/tone-badge.tsx";

interface AddPillsProps {
  ready: number;
  problems: number;
  guide: string;
  onShowProblem: () => void;
}

/** How many rows are ready, and how many need somebody; these lead to the first of them. */
export function AddPills({ ready, problems, guide, onShowProblem }: AddPillsProps) {
  return (
    <>
      <span {...guideId(`${guide}.ready-pill`)}>
        <ToneBadge tone="success">
          {ready} {translate("inventory.bulk.readyPill")}
        </ToneBadge>
      </span>
      {problems > 0 && (
        <button
          type="button"
          title={translate("inventory.bulk.errorsPillHint")}
          className="rounded-(--radius-sm)"
          onClick={onShowProblem}
          {...guideId(`${guide}.errors-pill`)}
        >
          <ToneBadge tone="error">
            {problems} {translate("inventory.bulk.needsAttention")}
          </ToneBadge>
        </button>
      )}
    </>
  );
}
