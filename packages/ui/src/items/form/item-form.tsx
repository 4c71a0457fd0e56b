/*
 * Shows the form that creates or edits one item and decides when what was typed may be saved. The
 * values, the refusals and the baseline live in the object that useItemForm gives; the sections
 * receive that object and work on it. A submit goes through fixed steps: check the fields, wait
 * for the units if the item still lacks one, ask what needs a yes, and only then call save.
 * Without an item the form is for a new one, so deleting, the unsaved mark and the questions about
 * units drop out. Leaving, deleting and a finished save all end in onDone.
 */
import { type FormEvent, useEffect, useLayoutEffect, useRef, useState } from "react";
import { flushSync } from "react-dom";
import type { ItemWithCostResponse } from "#shared/commerce/items.ts";
import { errorText } from "#ui/api/errors.ts";
import { useItemFieldConfig } from "#ui/data/field-config.ts";
import { useUnits } from "#ui/data/properties.ts";
import { agreesToOddPrices, givenAwayText } from "#ui/goods/odd-prices.ts";
import { useTellLate } from "#ui/goods/use-tell-left-out.ts";
import { fillPlaceholders, translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { KeepsUnread } from "#ui/kit/fields/unread-texts.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { Note } from "#ui/kit/overlay/note.tsx";
import { agreesTo } from "#ui/kit/overlay/question.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { changedFields } from "#ui/kit/record/changes.ts";
import { RecordLayout } from "#ui/kit/record/record-layout.tsx";
import { RecordTitle } from "#ui/kit/record/record-title.tsx";
import { FormBody } from "#ui/kit/record/sections.tsx";
import { ShortcutKey } from "#ui/kit/shortcuts/key-cap.tsx";
import { useLatest } from "#ui/lib/latest.ts";
import { formatQty } from "#ui/lib/money-format.ts";
import { unitShortLabel } from "#ui/lib/unit-label.ts";
import { useGstStart } from "#ui/session/gst-start.ts";
import { putAway } from "../put-away.tsx";
import { ItemAdvancedTab } from "./advanced-tab.tsx";
import { BasicInfoSection } from "./basic-info.tsx";
import { focusField, type ItemFormTab, labelledFields, tabOfField } from "./field-places.ts";
import { ItemFormTabs } from "./form-tabs.tsx";
import { givenAway } from "./given-away.ts";
import { IdentificationSection } from "./identification.tsx";
import { ItemInventoryTab } from "./inventory-tab.tsx";
import { PricingSection } from "./pricing-section.tsx";
import { StatusMenu } from "./status-menu.tsx";
import { useItemForm } from "./use-item-form.ts";
import { useItemPhoto } from "./use-item-photo.ts";
import { useProposals } from "./use-proposals.ts";
import { useSaveItem } from "./use-save-item.ts";
import { useScannedBarcode } from "./use-scanned-barcode.ts";
import { useItemFormSituation } from "./use-situation.ts";
import { type ItemFormValues, withAnswers, withoutFormulas } from "./values.ts";

interface ItemFormProps {
  title: string;
  subtitle?: string;
  /** The item that is edited. */
  item?: ItemWithCostResponse;
  /** Of the item that is edited or copied. */
  imageUrl?: string | null;
  /**
   * The values that the form opens with, also for a new item.
   */
  start: ItemFormValues;
  onSaved?: (item: ItemWithCostResponse) => void;
  /**
   * Gets true after a delete too, and false when the user goes back or discards.
   */
  onDone: (isSaved: boolean) => void;
  /** Told whether leaving would lose something. */
  onTyped: (hasTyped: boolean) => void;
}

export function ItemForm({
  title,
  subtitle,
  item,
  imageUrl,
  start,
  onSaved,
  onDone,
  onTyped,
}: ItemFormProps) {
  const formRef = useRef<HTMLFormElement>(null);
  const form = useItemForm(start, useItemFormSituation(!item));
  const { proposePrice } = useProposals(form);
  const { values, situation, refusals } = form;
  const [tab, setTab] = useState<ItemFormTab>("details");
  // Set at a submit and not while typing, so a tab stays in this list until the next submit, even
  // if its fields have been corrected by then.
  const [wrongTabs, setWrongTabs] = useState<readonly ItemFormTab[]>([]);
  const photo = useItemPhoto({
    itemId: item?.id,
    imageUrl,
    // The key of the picture becomes a form value like the others, so it goes out with the next
    // save and not by itself.
    onUploaded: (imageKey) => form.change({ imageKey }),
  });
  // A delete that went through closes the form as a save does. If putAway does not confirm it, the
  // form stays open with what was typed.
  const askDelete = async (deleted: ItemWithCostResponse) => {
    const guide = "inventory.item-form.confirm-delete-btn";
    if (await putAway({ way: "delete", item: deleted, guide })) onDone(true);
  };
  // A new item gets its unit with the shop's list of them.
  const units = useUnits();
  // True only while the list of units has not been read and no unit is set. An item that already
  // has its unit never waits for the list.
  const lacksUnit = !units.data && !values.unitId;
  const { customFields = [] } = useItemFieldConfig().data ?? {};
  const { rateIsPicked } = useGstStart();
  // Remembers a save that was asked for before the units had arrived. The effect below submits
  // again as soon as lacksUnit is false.
  const [waits, setWaits] = useState(false);
  const toast = useToast();
  const tellLate = useTellLate();
  // Inside a callback, values stays what its own render saw, while latest.current is what the form
  // holds when the callback runs. The difference between the two is what was typed in between.
  const latest = useLatest(values);
  const { save, isSaving } = useSaveItem({
    item,
    seesCost: situation.seesCost,
    onSaved,
    onDone(isSaved) {
      // A price that was corrected behind the save key would go with the form unseen.
      const changed = Object.keys(changedFields(values, latest.current));
      const late = labelledFields(changed, situation).map(({ label }) => label);
      tellLate(values.name, late);
      onDone(isSaved);
    },
  });

  // A layout effect, so the name has the focus before the form is first painted. The empty list
  // keeps later renders from pulling the focus back.
  useLayoutEffect(() => focusField(formRef.current, "name"), []);
  useScannedBarcode(formRef, form);
  // Submits the form anew instead of calling save, so the fields are checked again with whatever
  // was typed or filled in during the wait. Clearing waits first makes one wait lead to one
  // submit.
  useEffect(() => {
    if (!waits || lacksUnit) return;
    setWaits(false);
    formRef.current?.requestSubmit();
  }, [waits, lacksUnit]);
  // A photo on its way counts as typed, because its key reaches the values only when the upload
  // ends.
  const hasTyped = form.isChanged || photo.isUploading;
  // Runs again when either dependency changes, so the parent should pass the same onTyped function
  // from render to render; a new one each time would be called after each render.
  useLayoutEffect(() => onTyped(hasTyped), [onTyped, hasTyped]);

  const goTo = (name: string) => {
    // Only the open tab is on the page. flushSync draws the tab of the field at once; with a plain
    // setTab, focusField would still search the old tab and miss the field.
    flushSync(() => setTab(tabOfField(name)));
    focusField(formRef.current, name);
    // A field that has the focus already does not come into view by itself.
    document.activeElement?.scrollIntoView({ block: "center" });
  };

  const submit = (event: FormEvent) => {
    event.preventDefault();
    // The form may stand in a dialog of a bill, which is a form itself.
    event.stopPropagation();
    // The keys are field names, and their order matters: the first one gets the focus.
    const wrong = Object.keys(form.check());
    // Several wrong fields on one tab name that tab once: three on details and one on inventory
    // give two tabs.
    setWrongTabs([...new Set(wrong.map(tabOfField))]);
    const [first] = wrong;
    // Wrong fields come before the missing unit, so nobody waits for a list only to be refused
    // afterwards. While a save is running, a further submit ends here without effect.
    if (first) goTo(first);
    else if (lacksUnit) void waitForUnit();
    else if (!isSaving) void saveAsked();
  };

  // A success needs nothing more here, because the list arrives in units.data and the effect above
  // carries on. After a failure waits is cleared, so the save is given up and the user can press
  // the button again.
  const waitForUnit = async () => {
    setWaits(true);
    const { error } = await units.refetch();
    if (!error) return;
    setWaits(false);
    toast({ tone: "error", message: errorText(error) });
  };

  // Puts its questions one after another, and a no to any of them ends the save with the form left
  // as it is. The values are those of the submitted render throughout, so text typed while a
  // question is open is not part of this save.
  const saveAsked = async () => {
    const { baseline } = form;
    // Without a price unit of its own, an item is priced by its main unit. Going from no price
    // unit to kg on an item kept in kg is therefore no change and asks nothing.
    const priceUnitOf = (all: ItemFormValues) => all.priceUnitId || all.unitId;
    // A new unit asks its own question only, even where the price unit moves along with it. For a
    // new item there is no saved unit to compare with, so both questions are skipped.
    if (item && values.unitId !== baseline.unitId) {
      if (!(await askToChangeUnit(item, values.unitCode))) return;
    } else if (item && priceUnitOf(values) !== priceUnitOf(baseline)) {
      const codeOf = (all: ItemFormValues) =>
        unitShortLabel(units.data?.find(({ id }) => id === priceUnitOf(all))?.code);
      if (!(await askToChangePriceUnit(codeOf(baseline), codeOf(values)))) return;
    }
    // Unlike the questions about units, this one is put for new items as well.
    if (!(await agreesToOddPrices(givenAway(values, baseline, situation).map(givenAwayText)))) return;
    // Reached only after the questions have been agreed to. A new item is left out, as it has no
    // id to pass yet.
    if (item && form.isFilled("gstRate")) rateIsPicked([item.id], values.gstRate);
    // Baseline and values go through the same conversion, so that handling formulas on one side
    // only cannot pass for a change.
    const typed = (all: ItemFormValues) => withoutFormulas(all, customFields);
    save(typed(baseline), withAnswers(typed(values), customFields), photo.waiting);
  };

  return (
    <form ref={formRef} noValidate className="flex min-h-0 flex-1 flex-col bg-surface" onSubmit={submit}>
      <RecordLayout onBack={() => onDone(false)} backGuide="inventory.item-form.back-btn">
        <RecordTitle title={title} subtitle={subtitle} />
        <StatusMenu status={values.status} onChange={(status) => form.change({ status })} />
        <span className="flex-1" />
        {item && form.isChanged && (
          <span className="flex items-center gap-1.5 text-label whitespace-nowrap text-warning-ink">
            <span className="size-1.5 rounded-full bg-current" />
            {translate("common.unsavedChanges")}
          </span>
        )}
        {item && (
          <Button
            variant="danger"
            onClick={() => void askDelete(item)}
            guide="inventory.item-form.delete-btn"
          >
            {translate("common.delete")}
          </Button>
        )}
        <Button
          variant="ghost"
          leftIcon={item && <Icon name="clipboard" />}
          onClick={() => onDone(false)}
          guide="inventory.item-form.discard-btn"
        >
          {translate(item ? "common.discard" : "common.cancel")}
        </Button>
        <Button
          type="submit"
          // Saved before its photo has arrived, the item would keep the old one.
          loading={isSaving || waits || photo.isUploading}
          icon="check"
          guide="inventory.item-form.save-btn"
        >
          {translate("common.save")} <ShortcutKey id="save" />
        </Button>
      </RecordLayout>
      <ItemFormTabs tab={tab} wrongTabs={wrongTabs} onChange={setTab} />
      <KeepsUnread unread={form.unread} show={(place) => setTab(tabOfField(place))}>
        <FormBody key={tab}>
          <WrongFieldsNote fields={labelledFields(Object.keys(refusals), situation)} onGoTo={goTo} />
          {tab === "details" && (
            <>
              <BasicInfoSection form={form} photo={photo} />
              <IdentificationSection form={form} />
              <PricingSection form={form} item={item} onCost={proposePrice} onGoTo={goTo} />
            </>
          )}
          {tab === "inventory" && <ItemInventoryTab form={form} item={item} />}
          {tab === "advanced" && <ItemAdvancedTab form={form} />}
        </FormBody>
      </KeepsUnread>
    </form>
  );
}

/** A stock counted in pieces would be one in dozens, at the price of a piece. */
async function askToChangeUnit({ uom, currentStock }: ItemWithCostResponse, unitCode: string) {
  // The old unit comes from the saved item and the new one from the form. An item without a stock
  // figure is asked about with 0.
  const words = {
    before: unitShortLabel(uom),
    after: unitShortLabel(unitCode),
    stock: formatQty(currentStock ?? "0"),
  };
  return agreesTo({
    title: translate("inventory.form.changeUnit.title"),
    text: translate("inventory.form.changeUnit.text", words),
    yes: translate("inventory.form.changeUnit.change"),
    no: translate("inventory.form.changeUnit.keep"),
  });
}

/**
 * Takes labels that are ready to show, where askToChangeUnit makes its own from unit codes. Both
 * share the texts of their yes and no buttons, so a new wording there shows in both questions.
 */
async function askToChangePriceUnit(before: string, after: string) {
  return agreesTo({
    title: translate("inventory.form.changePriceUnit.title"),
    text: translate("inventory.form.changePriceUnit.text", { before, after }),
    yes: translate("inventory.form.changeUnit.change"),
    no: translate("inventory.form.changeUnit.keep"),
  });
}

/**
 * The name is what goTo finds the field by; the label is what the user reads.
 */
interface WrongFieldsNoteProps {
  fields: readonly { name: string; label: string }[];
  onGoTo: (name: string) => void;
}

/** After a refused save: which fields to correct, each a way to it. */
function WrongFieldsNote({ fields, onGoTo }: WrongFieldsNoteProps) {
  if (fields.length === 0) return null;
  // One field and several fields have texts of their own; the count is filled in below, when the
  // note is drawn.
  const text = translate(fields.length === 1 ? "inventory.form.notSavedOne" : "inventory.form.notSaved");
  return (
    <Note tone="danger" className="mt-3 max-w-[58rem] flex-none">
      {fillPlaceholders(text, { count: fields.length })}{" "}
      {fields.map(({ name, label }, index) => (
        <span key={name}>
          {index > 0 && ", "}
          <PlainButton className="underline underline-offset-2" onClick={() => onGoTo(name)}>
            {label}
          </PlainButton>
        </span>
      ))}
    </Note>
  );
}
