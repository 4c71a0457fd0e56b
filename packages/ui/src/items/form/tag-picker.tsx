/*
 * Lets the user put tags on an item by searching existing ones or creating a new one. The chosen
 * ids belong to the caller; `useSearchList` holds the typed text, the open state and the current
 * row, while this component supplies the rows and says what choosing one does. Keyboard, pointer
 * and leaving the field all end in `add`, which reports the id and readies the field for the next
 * search. A new tag takes a detour through `createNamed` and then arrives at `add` as well.
 */
import { useNewTag, useTags } from "#ui/data/properties.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import type { FieldAttributes } from "#ui/kit/fields/form-field.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { Lookup, LookupRow, Matched } from "#ui/kit/popover/lookup.tsx";
import { MenuSectionLabel } from "#ui/kit/popover/menu-parts.tsx";
import { rowNamed } from "#ui/kit/popover/named-row.ts";
import { isSameName, normalizeName } from "#ui/lib/names.ts";
import { useSearchList } from "./search-list.ts";
import { useCreateNamed } from "./use-create-named.ts";

/**
 * Limits the existing tags only. The row for creating one is added afterwards, so the list can
 * have nine rows.
 */
const SUGGESTIONS = 8;

interface ItemTagPickerProps extends FieldAttributes {
  /**
   * The order matters: the chips follow it, and Backspace in an empty field removes the last id.
   */
  value: readonly string[];
  onAdd: (id: string) => void;
  onRemove: (id: string) => void;
}

/** The item's tags as chips, with a field that finds or creates further ones. */
export function ItemTagPicker({ value, onAdd, onRemove, ...field }: ItemTagPickerProps) {
  const { data: tags = [], isPending } = useTags();
  const createTag = useNewTag();
  // An id without a known tag, as while the tags are loading, gives no chip but stays in `value`.
  const chosen = value.flatMap((id) => tags.find((tag) => tag.id === id) ?? []);

  // The callbacks use `list`, `add` and `createNamed`, which are declared only afterwards. That
  // works because choosing happens in later events, not during this call.
  const list = useSearchList<(typeof tags)[number] | "create">({
    rowsFor: (search) => {
      const isTyped = ({ name }: { name: string }) => isSameName(name, search);
      const matches = tags
        .filter((tag) => !value.includes(tag.id) && normalizeName(tag.name).includes(normalizeName(search)))
        // Enter takes the tag of the typed name, so it must not be cut off.
        .sort((a, b) => Number(isTyped(b)) - Number(isTyped(a)))
        .slice(0, SUGGESTIONS);
      // Creating is offered only for a typed name, once the tags have loaded, and if no tag has
      // that name. All tags are checked, not just the matches, so the name of a tag already on the
      // item does not lead to a second one.
      return search && !isPending && !tags.some(isTyped) ? [...matches, "create"] : matches;
    },
    // A row for creating exists only if no tag has the typed name, so at most one kind of row can
    // be meant. If the text is merely part of some names, the result can be -1, and Enter chooses
    // nothing until the arrow keys or the pointer pick a row.
    preferred: (rows, search) => rows.findIndex((row) => row === "create" || isSameName(row.name, search)),
    // Looks among existing tags only, so leaving the field can choose a tag but does not create
    // one.
    named: (search) => rowNamed(tags, search),
    onChoose: (row) => (row === "create" ? void createNamed(list.search) : add(row.id)),
  });

  // Also receives the id of a newly created tag. It restarts the list instead of closing it, so
  // several tags can be added one after another.
  const add = (id: string) => {
    onAdd(id);
    list.restart();
  };
  const createNamed = useCreateNamed((name) => createTag.mutateAsync({ name }), add);

  return (
    <>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: the whole box leads to its input. */}
      <div
        ref={list.anchorRef}
        className="field-box input-field flex min-h-8 cursor-text flex-wrap items-center gap-1 py-0.5"
        onMouseDown={(event) => {
          // Only presses on the box itself count; those on a chip, its button or the input keep
          // their usual effect.
          if (event.target !== event.currentTarget) return;
          // Without this the press would take the focus from the input, and its blur would close
          // the list.
          event.preventDefault();
          event.currentTarget.querySelector("input")?.focus();
        }}
      >
        {chosen.map((tag) => (
          <span key={tag.id} className="badge badge-neutral h-6 gap-1 pr-0.5">
            <TagDot color={tag.color} />
            {tag.name}
            <PlainButton
              tabIndex={-1}
              aria-label={translate("inventory.form.removeTag", { name: tag.name })}
              className="rounded-(--radius-sm) p-0.5 hover:bg-press"
              onClick={() => onRemove(tag.id)}
            >
              <Icon name="close" size={12} />
            </PlainButton>
          </span>
        ))}
        <input
          {...field}
          name="tags"
          maxLength={60}
          aria-label={translate("inventory.form.tags")}
          placeholder={translate("inventory.form.tagsPlaceholder")}
          className="field-bare h-6 min-w-24"
          value={list.typed}
          onChange={(event) => list.type(event.target.value)}
          {...list.field}
          onKeyDown={(event) => {
            // Undefined if no tag is chosen, and then Backspace has nothing to remove.
            const last = value.at(-1);
            // Held down to empty the search, it stops there.
            if (event.key === "Backspace" && list.typed === "" && last && !event.repeat) onRemove(last);
            // This handler replaces the one spread in from `list.field`, so it must pass the key
            // on; otherwise the arrows and Enter would no longer work the list.
            list.field.onKeyDown(event);
          }}
          {...guideId("inventory.item-form.tags-input")}
        />
      </div>
      <Lookup
        anchorRef={list.anchorRef}
        open={list.isOpen && list.rows.length > 0}
        onClose={list.hide}
        onEscape={list.close}
        label={translate("inventory.form.tags")}
        id={list.listId}
        watch={list.rows.length + value.length}
      >
        {list.rows[0] !== "create" && (
          <MenuSectionLabel>{translate("inventory.form.tagsExisting")}</MenuSectionLabel>
        )}
        {list.rows.map((row, index) => (
          <LookupRow
            key={row === "create" ? row : row.id}
            current={index === list.current}
            onPoint={() => list.point(index)}
            onChoose={() => (row === "create" ? createNamed(list.search) : add(row.id))}
            className={row === "create" && index > 0 ? "mt-1 border-t border-line" : undefined}
          >
            {row === "create" ? (
              <>
                <Icon name="plus" />
                {translate("inventory.form.tagCreate", { name: list.search })}
              </>
            ) : (
              <>
                <TagDot color={row.color} />
                <span className="min-w-0 truncate">
                  <Matched text={row.name} search={list.search} />
                </span>
              </>
            )}
          </LookupRow>
        ))}
      </Lookup>
    </>
  );
}

function TagDot({ color }: { color: string }) {
  // A tag with an empty colour gets the accent colour, so its dot stays visible.
  return <span className="size-2 flex-none rounded-full" style={{ background: color || "var(--accent)" }} />;
}
