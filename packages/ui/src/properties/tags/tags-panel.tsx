/*
 * Shows the tags in the shared names panel and supplies what is particular to them: texts, the
 * colour dot, the dialog and the deletion. The panel calls back with a name to create, or with a
 * tag to edit or delete. TagDialog holds the name and colour being typed and hands them to
 * PropertyDialog through read, which decides between creating and updating. Both places read the
 * tags with useTags; the dialog needs them to propose a colour.
 */
import { useId, useState } from "react";
import { leastUsedTagColor, TAG_COLOR_PALETTE, type TagResponse } from "#shared/commerce/tags.ts";
import { api } from "#ui/api/endpoints.ts";
import { useNewTag, useTags } from "#ui/data/properties.ts";
import { useUpdate, useWrite } from "#ui/data/writes.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { askDeed } from "#ui/kit/overlay/deed.tsx";
import { NamesPanel } from "../names-panel.tsx";
import { PropertyDialog } from "../property-dialog.tsx";
import { RequiredTextField, useRequiredText } from "../required-text.tsx";

export function TagsPanel({ canManage }: { canManage: boolean }) {
  // Used for tags made by name alone; no colour is sent with them. The dialog creates through
  // useNewTag and does send one.
  const { mutateAsync: createTag } = useWrite(api.tags.create);
  return (
    <NamesPanel
      guide="inventory.tags"
      noun="tag"
      longest={60}
      deleteGuide="inventory.tags.row-delete-btn"
      texts={{
        title: "inventory.properties.tabTags",
        add: "inventory.properties.bulk.newTag",
        single: "inventory.properties.bulk.newTag",
        bulk: "inventory.properties.bulk.addTags",
        bulkHint: "inventory.properties.bulk.addTagsSub",
        names: "inventory.properties.bulk.tagNamesLabel",
        placeholder: "inventory.properties.bulk.tagsPlaceholder",
        search: "inventory.tags.searchPlaceholder",
        empty: "inventory.tags.empty",
      }}
      icon="tag"
      canManage={canManage}
      list={useTags()}
      create={(name) => createTag({ name })}
      mark={({ color }) => <span className="size-2.5 flex-none rounded-full" style={{ background: color }} />}
      editor={(tag, close) => <TagDialog tag={tag} onClose={close} />}
      remove={deleteTag}
    />
  );
}

/** Without a tag it adds one. */
function TagDialog({ tag, onClose }: { tag: TagResponse | null; onClose: () => void }) {
  // Empty until the tags are loaded, so the proposal below then rests on no colours at all.
  const { data: tags = [] } = useTags();
  // Worked out once, when the dialog mounts: the tag's own colour, or for a new tag one that the
  // others use least. Tags that load or change later do not move the choice under the user's
  // hands.
  const [color, setColor] = useState(() => tag?.color ?? leastUsedTagColor(tags.map((other) => other.color)));
  const name = useRequiredText(tag?.name);
  const colorLabel = translate("inventory.tags.colorLabel");

  return (
    <PropertyDialog
      title={translate(tag ? "inventory.tags.editTag" : "inventory.properties.bulk.newTag")}
      entry={tag}
      read={() => {
        // Null when the name is blank; take() has then already marked and focused the field.
        const typed = name.take();
        // A null passes straight through and PropertyDialog saves nothing. For an existing tag
        // this is also read at the start, so a colour left alone is not among the changes.
        return typed && { name: typed, color };
      }}
      create={useNewTag()}
      update={useUpdate(api.tags.update)}
      done={translate("inventory.tags.saved")}
      onClose={onClose}
      saveGuide="inventory.tags.save-btn"
    >
      <RequiredTextField
        label={translate("inventory.tags.nameLabel")}
        placeholder={translate("inventory.tags.namePlaceholder")}
        text={name}
        maxLength={60}
        guide="inventory.tags.name-input"
      />
      <div className="flex flex-col gap-1">
        <span className="text-label font-medium text-ink-2">{colorLabel}</span>
        <TagColorChips
          value={color}
          onChange={setColor}
          label={colorLabel}
          guide="inventory.tags.color-picker"
        />
      </div>
    </PropertyDialog>
  );
}

/**
 * Asks first. The texts are translated at each call, not when the module loads.
 */
const deleteTag = ({ id }: TagResponse) =>
  askDeed({
    title: translate("inventory.tags.deleteConfirmTitle"),
    text: translate("inventory.tags.deleteConfirmBody"),
    // Handed over as a function, so that putting the question deletes nothing yet.
    run: () => api.tags.delete(id),
    done: translate("inventory.tags.deleted"),
    guide: "inventory.tags.confirm-delete-btn",
  });

interface TagColorChipsProps {
  value: string;
  onChange: (color: string) => void;
  label: string;
  guide: string;
}

/**
 * The dialog owns the colour; a chip only reports the one picked. A tag whose colour is not in the
 * palette shows no chip as checked and keeps that colour until one is picked.
 */
function TagColorChips({ value, onChange, label, guide }: TagColorChipsProps) {
  // The browser lets one radio per name be checked, so each picker needs a name of its own.
  const name = useId();
  return (
    <div role="radiogroup" aria-label={label} className="flex flex-wrap gap-2.5 p-1" {...guideId(guide)}>
      {TAG_COLOR_PALETTE.map((color) => (
        <input
          key={color}
          type="radio"
          name={name}
          aria-label={color}
          className="size-5.5 appearance-none rounded-full outline-offset-2 checked:outline-2 checked:outline-ink"
          style={{ background: color }}
          checked={color === value.toLowerCase()}
          onChange={() => onChange(color)}
        />
      ))}
    </div>
  );
}
