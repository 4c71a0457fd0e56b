/*
 * Lists an item's stock branch by branch, each figure in the item's unit. It appears only with the
 * permission, in a shop of several branches, and once the figures have been read.
 */
import { api } from "#ui/api/endpoints.ts";
import { useHasMultipleBranches } from "#ui/data/branches.ts";
import { useRead } from "#ui/data/reads.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { DetailLine } from "#ui/kit/record/detail-line.tsx";
import { DetailBlock } from "#ui/kit/record/sections.tsx";
import { formatQty } from "#ui/lib/money-format.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";
import { usePermission } from "#ui/session/permissions.ts";

/** What the other branches have of the item, for those who may know. */
export function BranchStockSection({ itemId, uom }: { itemId: string; uom: string }) {
  const mayKnow = usePermission("inventory.stock.other_branches");
  const hasSeveral = useHasMultipleBranches();
  // Hooks have to run on every render, so the condition sits in the argument: the item's id is
  // passed on only if both checks hold.
  const { data } = useRead(api.stock.atBranches, mayKnow && hasSeveral ? itemId : null);
  // While the figures load, or if they can't be read, the section is simply absent.
  if (!mayKnow || !hasSeveral || !data) return null;
  // A null quantity means never stocked, while a zero is shown as a figure with its unit.
  return (
    <DetailBlock label={translate("inventory.ledger.branchStock")}>
      <div {...guideId("inventory.item-view.branch-stock")}>
        {data.branches.map(({ branchId, branchName, qty }) => (
          <DetailLine key={branchId} label={branchName}>
            {qty === null ? (
              <span className="text-ink-3">{translate("inventory.ledger.neverStocked")}</span>
            ) : (
              `${formatQty(qty)} ${unitShortLabel(uom)}`
            )}
          </DetailLine>
        ))}
      </div>
    </DetailBlock>
  );
}
