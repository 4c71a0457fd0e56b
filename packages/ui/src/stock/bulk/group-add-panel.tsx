/*
 * Loads the items of one category, brand or tag and hands those with tracked stock to onAdd, then
 * says in the panel how many were new. The chosen kind, the group and the outcome of the last
 * attempt are local state, and a change of kind or group clears the outcome that no longer fits.
 * The button runs apply(), which reads, filters, adds and reports in that order; a failure at any
 * of these steps becomes the outcome's text.
 */
import { useRef, useState } from "react";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { errorText } from "#ui/api/errors.ts";
import { type ItemGroupKind, isCutGroup, useGroupItemsFetcher } from "#ui/data/items.ts";
import { useBrands, useCategoriesByPath, useTags } from "#ui/data/properties.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { SegmentedControl } from "#ui/kit/fields/segmented-control.tsx";
import { NamedOptions } from "#ui/kit/fields/select-field.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { FilterChip } from "#ui/kit/list/filter-chip.tsx";
import { PopoverPanel } from "#ui/kit/popover/popover-panel.tsx";
import { usePopover } from "#ui/kit/popover/use-popover.ts";

/**
 * The order is that of the segments. Each value is also the end of translation keys (kind_ and
 * pick_), so a new kind needs its texts as well as its entry in groups.
 */
const GROUP_ADD_KINDS = ["category", "brand", "tag"] as const;

const GUIDE = "inventory.bulk-stock";

interface GroupAddPanelProps {
  /** Answers how many of the items were not in the list yet. */
  onAdd: (items: readonly ItemWithCostResponse[]) => number;
}

/** Adds every active item of a category, a brand or a tag. */
export function GroupAddPanel({ onAdd }: GroupAddPanelProps) {
  const popover = usePopover();
  const pickRef = useRef<HTMLSelectElement>(null);
  const readGroup = useGroupItemsFetcher();
  const [kind, setKind] = useState<ItemGroupKind>("category");
  // Empty stands for the "pick" option and keeps the button disabled, so apply() isn't started
  // from it without a group.
  const [groupId, setGroupId] = useState("");
  const [isBusy, setBusy] = useState(false);
  const [outcome, setOutcome] = useState<{ text: string; failed?: boolean } | null>(null);
  const title = translate("inventory.groupAdd.title");
  // All three hooks run on each render and the kind picks from their results afterwards. Calling
  // only the chosen one would change the order of hooks between renders, which React forbids.
  const groups = {
    category: useCategoriesByPath().filter(({ isActive }) => isActive),
    brand: useBrands().data,
    tag: useTags().data,
  }[kind];

  async function apply() {
    setBusy(true);
    setOutcome(null);
    try {
      // The group is kept whole beside the filtered items: isCutGroup is asked about what was
      // read, and the count in its message includes items without tracked stock.
      const group = await readGroup(kind, groupId);
      const items = group.filter((item) => item.trackInventory);
      // Of 12 items read with 10 tracked, an answer of 7 from onAdd gives 7 added and 3 skipped;
      // the 2 untracked ones appear in neither number. With nothing tracked, onAdd isn't called at
      // all.
      const added = items.length > 0 ? onAdd(items) : 0;
      const text =
        items.length === 0
          ? translate("inventory.groupAdd.none")
          : translate("inventory.groupAdd.added", { added, skipped: items.length - added });
      // By now the items are in the list, even though the outcome is drawn as failed. The text
      // therefore gives the usual counts first and the note about the cut after them.
      if (isCutGroup(group)) {
        const cut = translate("inventory.groupAdd.cut", { count: group.length });
        setOutcome({ text: `${text}. ${cut}`, failed: true });
      } else setOutcome({ text });
    } catch (error) {
      setOutcome({ text: errorText(error), failed: true });
    }
    // Reached after a failure too, because the catch above ends the error here; otherwise the
    // button would go on loading.
    setBusy(false);
    // The button lost the focus while it was off; another group may follow.
    if (document.activeElement === document.body) pickRef.current?.focus();
  }

  return (
    <>
      <FilterChip
        {...popover.chip}
        icon="tag"
        label={translate("inventory.groupAdd.trigger")}
        onClick={() => {
          popover.toggle();
          // Runs on opening and on closing, so an old outcome doesn't greet whoever opens the
          // panel again. Kind and group stay as chosen.
          setOutcome(null);
        }}
        guide={`${GUIDE}.group-add-btn`}
      />
      <PopoverPanel
        {...popover.panel}
        label={title}
        width={280}
        guide={`${GUIDE}.group-add-panel`}
        className="gap-3 p-3"
      >
        <h3 className="text-read font-semibold">{title}</h3>
        <SegmentedControl
          size="sm"
          ariaLabel={translate("inventory.groupAdd.kind")}
          value={kind}
          onChange={(chosen) => {
            setKind(chosen);
            // An id belongs to its kind. Kept across a change, it would leave the button enabled
            // and ask, say, for a brand by a category's id.
            setGroupId("");
            setOutcome(null);
          }}
          options={GROUP_ADD_KINDS.map((value) => ({
            value,
            label: translate(`inventory.groupAdd.kind_${value}`),
          }))}
          guide={`${GUIDE}.group-add-kind`}
        />
        <SelectInput
          ref={pickRef}
          aria-label={translate(`inventory.groupAdd.kind_${kind}`)}
          value={groupId}
          onChange={({ target }) => {
            setGroupId(target.value);
            setOutcome(null);
          }}
          guide={`${GUIDE}.group-add-pick`}
        >
          <option value="">{translate(`inventory.groupAdd.pick_${kind}`)}</option>
          <NamedOptions of={groups ?? []} />
        </SelectInput>
        <Button
          disabled={!groupId}
          loading={isBusy}
          onClick={() => void apply()}
          guide={`${GUIDE}.group-add-apply`}
        >
          {translate("inventory.groupAdd.apply")}
        </Button>
        {outcome && (
          <p role="status" className={outcome.failed ? "text-danger-ink" : "text-success-ink"}>
            {outcome.text}
          </p>
        )}
        <p className="text-label text-ink-3">{translate("inventory.groupAdd.hint")}</p>
      </PopoverPanel>
    </>
  );
}
