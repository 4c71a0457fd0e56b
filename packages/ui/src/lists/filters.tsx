import type { Filters as Asked } from "#ui/api/calls.ts";
import { type Choice, type ChoiceSource, useChosen } from "#ui/data/choices.ts";
import type { NamedFilter } from "#ui/export/list-export-button.tsx";
import { FilterPanel } from "#ui/kit/filters/filter-panel.tsx";
import type { ChipOption } from "#ui/kit/filters/option-chips.tsx";
import { PickManyRow } from "#ui/kit/filters/pick-many-row.tsx";
import { chosenLabel, PickOneRow } from "#ui/kit/filters/pick-one-row.tsx";
import { type ListFilterProps, useListFilterDraft } from "#ui/kit/filters/use-filter-draft.ts";

interface Named {
  label: string;
  /** In guide ids, where it is saved under another name. */
  id?: string;
  /** The field of the server's query that takes it, where that has another name. */
  asks?: string;
}

interface FilterOption extends ChipOption<string> {
  /** What the server is asked for in the place of its value. */
  asks?: object;
}

/** One choice out of a few, the first of which leaves nothing out. */
interface ChipFilter extends Named {
  options: readonly FilterOption[];
  /** The shop has named them: one that is not among them may still be on its way. */
  isOfShop?: true;
  /** Those of this shop, read when the panel opens. Without any there is no such filter. */
  useOptions?: () => readonly ChipOption<string>[];
  /** Shown, and still to come. */
  isPending?: true;
}

interface ManyFilter extends Named {
  searchLabel: string;
  noneLabel?: string;
  listGuide?: string;
}

/** Parties, by their ids. */
interface PartyFilter extends ManyFilter {
  source: ChoiceSource;
  /** The server narrows to one at a time: the next takes the place of the last, or this is said about several. */
  onlyOne?: true | string;
}

/** Any of the few that there are, which a file calls by their ids. */
interface FewFilter extends ManyFilter {
  useChoices: (chosen: readonly string[]) => readonly Choice[];
}

export type Filter = ChipFilter | PartyFilter | FewFilter;
export type FilterKinds = Readonly<Record<string, Filter>>;

/** What is chosen of a list's filters, by the names that they are saved under. */
export type Filters<Kinds> = {
  readonly [Name in keyof Kinds as Kinds[Name] extends { isPending: true }
    ? never
    : Name]: Kinds[Name] extends { options: readonly ChipOption<infer Value>[] } ? Value : readonly string[];
};

type SentBy<Option, Query> = Option extends { inert: true } | { asks: Asked<Query> }
  ? never
  : Exclude<Option[keyof Option & ("value" | "asks")], "all">;

/** The fields of a query that take what a filter sends. */
type FieldFor<Query, Kind> = {
  [Field in keyof Query]-?: [
    Kind extends { options: readonly (infer Option)[] }
      ? SentBy<Option, Query>
      : Kind extends { onlyOne: true | string }
        ? string
        : string[],
  ] extends [Query[Field]]
    ? Field
    : never;
}[keyof Query];

/** Each filter has the name of such a field, or `asks` for one. */
export type Asking<Kinds, Query> = {
  readonly [Name in keyof Kinds]: Kinds[Name] extends { isPending: true }
    ? unknown
    : (Kinds[Name] extends { asks: infer Field } ? Field : Name) extends FieldFor<Query, Kinds[Name]>
      ? unknown
      : { asks: FieldFor<Query, Kinds[Name]> };
};

type Chosen = Readonly<Record<string, string | readonly string[]>>;

/** Nothing is left out. */
export const unfiltered = <Kinds extends FilterKinds>(kinds: Kinds) =>
  Object.fromEntries(
    Object.entries(kinds)
      .filter(([, kind]) => !("isPending" in kind))
      .map(([name, kind]) => [name, "options" in kind ? kind.options[0]?.value : []]),
  ) as Filters<Kinds>;

const idsIn = (chosen: Chosen, name: string) => {
  const ids = chosen[name];
  return typeof ids === "object" ? ids : [];
};

function askedBy(kind: Filter, field: string, chosen: Chosen, name: string): object | undefined {
  if (!("options" in kind)) {
    const ids = idsIn(chosen, name);
    if ("onlyOne" in kind) return ids.length === 1 ? { [field]: ids[0] } : undefined;
    return ids.length > 0 ? { [field]: ids } : undefined;
  }
  const option = kind.options.find(({ value }) => value === chosen[name]);
  // Saved with an option that is gone since, it leaves nothing out.
  const isAsked = option ? option !== kind.options[0] && !option.inert : kind.isOfShop;
  return isAsked ? (option?.asks ?? { [field]: chosen[name] }) : undefined;
}

/** What the server is asked for. */
export const filterQuery = (kinds: FilterKinds, chosen: object): object =>
  Object.assign(
    {},
    ...Object.entries(kinds).map(([name, kind]) => askedBy(kind, kind.asks ?? name, chosen as Chosen, name)),
  );

/** For the heading of a file. */
export const filterNames = (kinds: FilterKinds, chosen: object): NamedFilter[] =>
  Object.entries(kinds).map(([name, kind]) => {
    if ("options" in kind) return [kind.label, chosenLabel(kind.options, String((chosen as Chosen)[name]))];
    const ids = idsIn(chosen as Chosen, name);
    return "source" in kind ? [kind.label, kind.source, ids] : [kind.label, ids.join(", ")];
  });

export interface FilterPanelLook {
  title?: string;
  applyLabel?: string;
  /** The row that it opens with. */
  firstRow?: string;
  /** Closed from outside, it has what was chosen the next time. */
  keepsOnClose?: boolean;
  buttonGuide?: string;
  /** Of its help ids, beside the filters of another list. */
  prefix?: string;
}

interface KindFilterPanelProps<Kinds extends FilterKinds>
  extends ListFilterProps<Filters<Kinds>>,
    FilterPanelLook {
  kinds: Kinds;
  guide: string;
}

/** A row for each filter of a list. */
export function KindFilterPanel<Kinds extends FilterKinds>(props: KindFilterPanelProps<Kinds>) {
  const { kinds, title, applyLabel, firstRow, keepsOnClose, buttonGuide, prefix = "" } = props;
  const guide = `${props.guide}.${prefix}filter`;
  const { draft, choose, panel } = useListFilterDraft(props, { empty: unfiltered(kinds), keepsOnClose });
  const chosen = draft as Chosen;
  const isRefused = Object.entries(kinds).some(
    ([name, kind]) => "source" in kind && typeof kind.onlyOne === "string" && idsIn(chosen, name).length > 1,
  );
  return (
    <FilterPanel
      {...panel}
      onApply={() => isRefused || panel.onApply()}
      save={isRefused ? undefined : panel.save}
      title={title}
      applyLabel={applyLabel}
      initialOpenRow={firstRow}
      guide={`${guide}-panel`}
      buttonGuide={buttonGuide}
    >
      <FilterRows
        kinds={kinds}
        chosen={draft}
        onChange={(change) => choose(change as Partial<Filters<Kinds>>)}
        guide={guide}
      />
    </FilterPanel>
  );
}

interface FilterRowsProps {
  kinds: FilterKinds;
  chosen: object;
  onChange: (change: object) => void;
  guide: string;
}

/** For a panel that has rows of its own beside them. */
export const FilterRows = ({ kinds, chosen: all, onChange, guide }: FilterRowsProps) =>
  Object.entries(kinds).map(([name, kind]) => {
    const chosen = all as Chosen;
    const row = {
      id: kind.id ?? name,
      label: kind.label,
      onChange: (value: string | readonly string[]) => onChange({ [name]: value }),
      guide,
    };
    if ("options" in kind) return <ChipRow key={name} {...row} kind={kind} chosen={chosen[name] ?? ""} />;
    const ids = idsIn(chosen, name);
    return "source" in kind ? (
      <PartyRow key={name} {...row} kind={kind} chosen={ids} />
    ) : (
      <FewRow key={name} {...row} kind={kind} chosen={ids} />
    );
  });

interface RowProps<Kind, Value> {
  kind: Kind;
  id: string;
  label: string;
  chosen: Value;
  onChange: (chosen: Value) => void;
  guide: string;
}

const NO_MORE = () => undefined;

function ChipRow({ kind, chosen, ...row }: RowProps<ChipFilter, string | readonly string[]>) {
  const { options: known, useOptions = NO_MORE, isPending } = kind;
  const options = useOptions() ?? known;
  if (options.length === 0) return null;
  return (
    <PickOneRow
      {...row}
      rowGuide={`${row.guide}-row-${row.id}`}
      chipsGuide={`${row.guide}-chips-${row.id}`}
      options={options}
      chosen={String(isPending ? options[0]?.value : chosen)}
      inert={isPending}
    />
  );
}

type ManyRowProps<Kind> = RowProps<Kind, readonly string[]>;

const manyRow = <Kind extends ManyFilter>({ kind, guide, ...row }: ManyRowProps<Kind>) => ({
  ...row,
  searchLabel: kind.searchLabel,
  noneLabel: kind.noneLabel,
  guide: `${guide}-row-${row.id}`,
  listGuide: `${guide}-${kind.listGuide ?? `multi-${row.id}`}`,
});

function PartyRow(props: ManyRowProps<PartyFilter>) {
  const { kind, chosen, onChange } = props;
  const { source, onlyOne } = kind;
  const [one, another] = useChosen(source, onlyOne ? chosen : []).chosen;
  return (
    <PickManyRow
      {...manyRow(props)}
      source={source}
      value={another ? undefined : one?.name}
      onChange={(ids) => onChange(onlyOne === true ? ids.slice(-1) : ids)}
    >
      {another && (
        <p role="alert" className="mt-2 text-label text-warning-ink">
          {onlyOne}
        </p>
      )}
    </PickManyRow>
  );
}

const FewRow = (props: ManyRowProps<FewFilter>) => (
  <PickManyRow {...manyRow(props)} source={props.kind.useChoices(props.chosen)} />
);
