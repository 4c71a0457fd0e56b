/*
 * Puts a small button into a column's head that opens a panel, where one value is entered for many
 * rows at once. The caller supplies the input and does the filling; the value and the chosen scope
 * are kept here until the form is submitted. Submitting hands both to the caller, closes the panel
 * and puts the first value back. Because the panel sits inside a grid in React's tree, submit and
 * Enter are kept from travelling on to it.
 */
import { type FormEvent, type KeyboardEvent, type ReactNode, useState } from "react";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { PopoverPanel } from "#ui/kit/popover/popover-panel.tsx";
import { usePopover } from "#ui/kit/popover/use-popover.ts";
import { classList } from "#ui/kit/theme/class-list.ts";

/**
 * With "all", cells that have a value already are written over too.
 */
export type FillScope = "all" | "empty";

interface ColumnFillProps {
  /** The column's name. */
  label: string;
  /** "inventory.bulk-stock": the ids of the controls begin with it. */
  guide: string;
  /** How many rows can still be changed. */
  rowCount: number;
  /** Offers to fill only the cells without a value. */
  emptyCount?: number;
  /**
   * Has to show the value it is given and report each change through setValue, since the form
   * submits that value and not what the input holds.
   */
  input: (value: string, setValue: (value: string) => void) => ReactNode;
  /**
   * Called once for each submit. An empty value means that the cells are to be emptied.
   */
  onFill: (value: string, scope: FillScope) => void;
  /** Whether an empty value empties the column. */
  canClear?: boolean;
  /**
   * Read when the component first appears and again after each fill; closing the panel without
   * filling leaves what was typed.
   */
  initialValue?: string;
}

/** Sets one value for a whole column of a grid, from a panel under its head. */
export function ColumnFill(props: ColumnFillProps) {
  // The default of 0 is for counting only. Whether the scope is offered at all depends on the bare
  // prop: left out, there is no choice; given as 0, the choice is shown with "empty" disabled.
  const { label, guide, rowCount, emptyCount = 0, input, onFill, canClear = true, initialValue = "" } = props;
  const popover = usePopover();
  const [value, setValue] = useState(initialValue);
  const [chosen, setChosen] = useState<FillScope>("all");
  const title = translate("common.columnFill.title", { column: label });
  // The last empty cell may be filled while "empty" is chosen. The scope then falls back to "all",
  // so the form never submits a choice that is disabled. The choice itself is kept and counts
  // again once there are empty cells.
  const scope = emptyCount > 0 ? chosen : "all";
  const count = scope === "all" ? rowCount : emptyCount;

  // Enter in the input comes here as well. Where clearing is not allowed, the disabled submit
  // button stops that way too, as browsers do not submit through a disabled default button.
  const apply = (event: FormEvent) => {
    event.preventDefault();
    // The panel stands outside of the grid's own form, but its events come by there.
    event.stopPropagation();
    onFill(value, scope);
    popover.close();
    setValue(initialValue);
  };

  return (
    <>
      <PlainButton
        {...popover.button}
        title={title}
        aria-label={title}
        aria-haspopup="dialog"
        className="ml-1 inline-flex size-4 items-center justify-center rounded-(--radius-sm) align-middle hover:bg-press"
        guide={`${guide}.fill-btn`}
      >
        <Icon name="chevronDown" size={12} />
      </PlainButton>
      <PopoverPanel
        {...popover.panel}
        label={title}
        width={256}
        guide={`${guide}.fill-panel`}
        className="gap-3 p-3 text-left"
      >
        <h3 className="text-read font-semibold">{title}</h3>
        {rowCount === 0 ? (
          <p className="text-ink-2">{translate("common.columnFill.noRows")}</p>
        ) : (
          <form noValidate className="contents" onSubmit={apply} onKeyDown={keepEnter}>
            {input(value, setValue)}
            {props.emptyCount !== undefined && (
              <div role="radiogroup" aria-label={translate("common.columnFill.scope")}>
                <FillScopeOption
                  label={translate("common.columnFill.scopeAll")}
                  hint={translate("common.columnFill.scopeAllHint")}
                  count={rowCount}
                  isChosen={scope === "all"}
                  onChoose={() => setChosen("all")}
                  guide={`${guide}.fill-all`}
                />
                <FillScopeOption
                  label={translate("common.columnFill.scopeEmpty")}
                  hint={translate("common.columnFill.scopeEmptyHint")}
                  count={emptyCount}
                  isChosen={scope === "empty"}
                  onChoose={() => setChosen("empty")}
                  guide={`${guide}.fill-empty`}
                />
              </div>
            )}
            <Button type="submit" disabled={value === "" && !canClear} guide={`${guide}.fill-apply`}>
              {fillActionLabel(value === "" ? "clear" : "set", count)}
            </Button>
            {canClear && <p className="text-label text-ink-3">{translate("common.columnFill.note")}</p>}
          </form>
        )}
      </PopoverPanel>
    </>
  );
}

/** A grid around it goes on to the next row with this key. */
function keepEnter(event: KeyboardEvent): void {
  // Only the way up is cut off. The browser's own action stays, so Enter still submits this form.
  if (event.key === "Enter") event.stopPropagation();
}

/**
 * The button names what will happen and to how many rows. With 12 rows, 5 of them empty, and the
 * scope "empty", a value of 18 gives the "apply" text with 5, and no value the "clear" text with
 * 5.
 */
function fillActionLabel(mode: "set" | "clear", count: number): string {
  const [one, many] =
    mode === "set"
      ? (["common.columnFill.applyOne", "common.columnFill.apply"] as const)
      : (["common.columnFill.clearOne", "common.columnFill.clear"] as const);
  // Only a count of 1 takes the singular; 0 goes with the plural.
  return translate(count === 1 ? one : many, { n: count });
}

interface FillScopeOptionProps {
  label: string;
  hint: string;
  /**
   * The rows this choice would reach; at 0 it cannot be chosen.
   */
  count: number;
  isChosen: boolean;
  onChoose: () => void;
  guide: string;
}

/**
 * A button in the role of a radio: it holds no state, and aria-checked follows the scope in force,
 * not the last click.
 */
function FillScopeOption({ label, hint, count, isChosen, onChoose, guide }: FillScopeOptionProps) {
  return (
    <PlainButton
      role="radio"
      aria-checked={isChosen}
      disabled={count === 0}
      className={classList(
        "flex w-full items-start gap-2 rounded-(--radius) p-2 text-left -outline-offset-2 disabled:opacity-50",
        isChosen ? "bg-accent-soft" : "enabled:hover:bg-hover",
      )}
      onClick={onChoose}
      guide={guide}
    >
      <span className="min-w-0 flex-1">
        <span className={classList("block", isChosen && "font-medium")}>{label}</span>
        <span className="block text-label text-ink-3">{hint}</span>
      </span>
      <span className="text-label text-ink-3">{count}</span>
    </PlainButton>
  );
}
