/*
 * Lets the user choose a category or a brand by typing its name, or create it on the spot. One
 * shared combo does the work, and two thin wrappers give it their records, texts and way of
 * creating. useSearchList keeps the typed text, the open state and the current row; the combo
 * tells it which rows there are and what choosing one does. The form is handed an id, not a name.
 * Creating takes time, so its result is chosen only if the user has not moved on meanwhile.
 */
import type { ReactNode } from "react";
import type { Choice } from "#ui/data/choices.ts";
import {
  useBrands,
  useCategories,
  useCategoriesByPath,
  useNewBrand,
  useNewCategory,
} from "#ui/data/properties.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import type { FieldAttributes } from "#ui/kit/fields/form-field.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { Lookup, LookupRow, Matched } from "#ui/kit/popover/lookup.tsx";
import { rowNamed } from "#ui/kit/popover/named-row.ts";
import { classList } from "#ui/kit/theme/class-list.ts";
import { useLatest } from "#ui/lib/latest.ts";
import { isSameName, nameHolds, normalizeName } from "#ui/lib/names.ts";
import { useSearchList } from "./search-list.ts";
import { useCreateNamed } from "./use-create-named.ts";

interface ComboProps extends FieldAttributes {
  name: string;
  /**
   * The id of the chosen record. The name shown is looked up in the choices, so an id that is not
   * among them shows as an empty field.
   */
  value: string;
  onChange: (id: string) => void;
  /** Offers no way to choose none. */
  required?: boolean;
}

interface NameComboProps extends ComboProps {
  choices: readonly Choice[];
  /** By their own names, where the choices are listed by longer ones. */
  named?: readonly Choice[];
  placeholder: string;
  ariaLabel: string;
  noneLabel: string;
  guide: string;
  create: {
    label: string;
    guide: string;
    /** Also while the shop's names are still being read: it may be among them. */
    isTaken: (name: string) => boolean;
    isRunning: boolean;
    /** Gives the new record. */
    run: (name: string) => Promise<{ id: string }>;
  };
}

/**
 * The two words stand for rows without a record. Code that needs a name or an id has to rule them
 * out first.
 */
type Row = Choice | "none" | "create";

/** Of one that is created from what was typed. */
const NAME_LENGTH = 120;

/** Chooses one of the shop's records by name, or creates the one that is missing. */
function NameCombo(props: NameComboProps) {
  const { choices, value, onChange, required, placeholder, ariaLabel, noneLabel, guide, create } = props;
  // When this is false, the create row is missing from the list and a plain line at the foot,
  // which cannot be chosen, takes its place.
  const canCreate = (search: string) => search !== "" && !create.isTaken(search) && !create.isRunning;

  const list = useSearchList<Row>({
    // The none row stays whatever is typed, and the create row comes last, after the names that
    // match.
    rowsFor: (search) => [
      ...(required ? [] : (["none"] as const)),
      ...choices.filter(({ name }) => nameHolds(name, search)),
      ...(canCreate(search) ? (["create"] as const) : []),
    ],
    // Picks the row to start on: the same name first, then a name that begins with the text, then
    // the first row that is not none. With the rows none, "Milk powder" and "Milk", typing "Milk"
    // gives index 2, although row 1 begins with it too.
    preferred: (rows, search) => {
      // Rows without a record keep their place as blanks, so that an index in names is also an
      // index in rows.
      const names = rows.map((row) => (typeof row === "string" ? "" : normalizeName(row.name)));
      const typed = normalizeName(search);
      const same = names.indexOf(typed);
      const begins = same < 0 ? names.findIndex((name) => name.startsWith(typed)) : same;
      // If "Oats" matches nothing and the rows are none and create, both searches give -1 and the
      // create row at index 1 is preferred.
      return begins < 0 ? rows.findIndex((row) => row !== "none") : begins;
    },
    // The listed names go first; the records' own names are tried only if those give no row.
    named: (search) => rowNamed(choices, search) ?? rowNamed(props.named ?? [], search),
    // list, choose and createNamed are declared by this statement or below it. That works because
    // they are read when a row is chosen; calling onChoose while useSearchList is still running
    // would throw.
    onChoose: (row) => {
      if (row === "create") void createNamed(list.search);
      else choose(row === "none" ? "" : row.id);
    },
  });

  const choose = (id: string) => {
    onChange(id);
    list.close();
  };
  // Holds the newest value and text, to compare with those that the callback below kept from its
  // own render. If "Milk" is being created and the text has become "Milky" by then, the new record
  // exists but is not chosen.
  const now = useLatest({ value, typed: list.typed });
  const createNamed = useCreateNamed(create.run, (id) => {
    // Whoever has typed or chosen something else meanwhile has thought again.
    if (now.current.value === value && now.current.typed === list.typed) choose(id);
  });

  const rowText = (row: Row): ReactNode => {
    if (row === "none") return <span className="text-ink-2">{noneLabel}</span>;
    if (row === "create") return <CreateLabel label={create.label} name={list.search} />;
    return (
      <>
        <span className="min-w-0 flex-1 truncate">
          <Matched text={row.name} search={list.search} />
        </span>
        {row.id === value && <Icon name="check" className="text-accent-ink" />}
      </>
    );
  };

  return (
    <div ref={list.anchorRef} className="relative">
      <TextInput
        id={props.id}
        name={props.name}
        aria-invalid={props["aria-invalid"]}
        aria-describedby={props["aria-describedby"]}
        aria-label={ariaLabel}
        aria-required={required}
        maxLength={NAME_LENGTH}
        placeholder={placeholder}
        className="truncate pr-8"
        value={list.isOpen || list.typed ? list.typed : (choices.find(({ id }) => id === value)?.name ?? "")}
        onChange={(event) => list.type(event.target.value)}
        {...list.field}
        guide={guide}
      />
      <Icon
        name="chevronDown"
        className="pointer-events-none absolute top-1/2 right-2 -translate-y-1/2 text-ink-3"
      />
      <Lookup
        anchorRef={list.anchorRef}
        open={list.isOpen}
        onClose={list.hide}
        onEscape={list.close}
        label={ariaLabel}
        id={list.listId}
        maxHeight={220}
        watch={list.rows.length}
      >
        {choices.length === 0 && list.search === "" && (
          <p className="flex h-8 items-center px-2 text-ink-3">{translate("common.noMatches")}</p>
        )}
        {list.rows.map((row, index) => (
          <LookupRow
            key={typeof row === "string" ? row : row.id}
            current={index === list.current}
            onPoint={() => list.point(index)}
            onChoose={() =>
              row === "create" ? createNamed(list.search) : choose(row === "none" ? "" : row.id)
            }
            guide={row === "create" ? create.guide : undefined}
            className={classList(row === "create" && "text-accent-ink")}
          >
            {rowText(row)}
          </LookupRow>
        ))}
        {!canCreate(list.search) && (
          <p
            className="menu-row h-8 cursor-default text-ink-3 hover:bg-transparent"
            {...guideId(create.guide)}
          >
            <CreateLabel label={create.label} name="" hint={list.search === ""} />
          </p>
        )}
      </Lookup>
    </div>
  );
}

/**
 * Serves both the create row, which passes the typed name, and the line at the foot, which passes
 * none and adds the hint only while nothing is typed.
 */
function CreateLabel({ label, name, hint = false }: { label: string; name: string; hint?: boolean }) {
  return (
    <>
      <Icon name="plus" />
      <span className="truncate">
        {name ? translate("inventory.form.createNamed", { action: label, name }) : label}
        {hint && ` ${translate("inventory.form.createHint")}`}
      </span>
    </>
  );
}

export function CategoryCombo(combo: ComboProps) {
  const create = useNewCategory();
  // The list is empty until the answer is there, so an empty list alone does not mean that the
  // shop has no categories. isPending tells the two apart.
  const { data: categories = [], isPending } = useCategories();
  return (
    <NameCombo
      {...combo}
      choices={useCategoriesByPath()}
      named={categories}
      placeholder={translate("inventory.form.categoryPlaceholder")}
      ariaLabel={translate("inventory.form.category")}
      noneLabel={translate("inventory.form.categoryNone")}
      guide="inventory.item-form.category-select"
      create={{
        label: translate("inventory.form.categoryCreate"),
        guide: "inventory.item-form.category-create",
        // A sub-category leaves the name free at the top.
        isTaken: (name) =>
          isPending || categories.some((category) => !category.parentId && isSameName(category.name, name)),
        isRunning: create.isPending,
        // Sends no parent, in step with isTaken, which compares with categories that have no
        // parent. Creating below a parent would need a check among other names.
        run: (name) => create.mutateAsync({ name }),
      }}
    />
  );
}

/**
 * Brands are listed by their own names, so no second list is passed for the search.
 */
export function BrandCombo(combo: ComboProps) {
  const create = useNewBrand();
  const { data: brands = [], isPending } = useBrands();
  return (
    <NameCombo
      {...combo}
      choices={brands}
      placeholder={translate("inventory.form.brandPlaceholder")}
      ariaLabel={translate("inventory.form.brand")}
      noneLabel={translate("inventory.form.brandNone")}
      guide="inventory.item-form.brand-combo"
      create={{
        label: translate("inventory.form.brandCreate"),
        guide: "inventory.item-form.brand-create",
        // Brands have no levels here: one brand of the same name is enough to block a new one.
        isTaken: (name) => isPending || brands.some((brand) => isSameName(brand.name, name)),
        isRunning: create.isPending,
        run: (name) => create.mutateAsync({ name }),
      }}
    />
  );
}
