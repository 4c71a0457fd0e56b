/*
 * Edits one list of address parts that holds two kinds: known ones, shown as buttons to switch on
 * and off, and the shop's own, shown as chips with a remove button. The editor keeps no copy of
 * the list; every click or addition works out a whole new list from `parts` and hands it to
 * onChange, and the screen follows when the parent passes it back. Only the text being typed for a
 * new part lives here, inside OwnPartInput.
 */
import { useState } from "react";
import { ADDRESS_PARTS, isAddressPart } from "#shared/rules/custom-fields.ts";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { TextInput } from "#ui/kit/fields/text-input.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { SettingsError } from "../kit/notice.tsx";

interface AddressPartsEditorProps {
  /**
   * Known and own parts mixed in one list; isAddressPart tells them apart.
   */
  parts: readonly string[];
  /**
   * Shows the error only while the list is empty, so it gives way to the hint as soon as one part
   * is chosen.
   */
  isProblem: boolean;
  onChange: (parts: string[]) => void;
}

const CHIP = "inline-flex h-6 items-center gap-1 rounded-(--radius) border px-2 text-label";

/** Which parts an address of the shop's own has: known ones, and parts that it names itself. */
export function AddressPartsEditor({ parts, isProblem, onChange }: AddressPartsEditorProps) {
  const ownParts = parts.filter((part) => !isAddressPart(part));
  // Keeps a known part when exactly one of two things holds: it is in the list, or it is the one
  // clicked. With known parts A, B and C and a list of C and A, clicking B gives A, B, C, and
  // clicking C gives A. Known parts thus come out in the order of ADDRESS_PARTS, with the shop's
  // own behind them.
  const toggle = (toggled: string) =>
    onChange([...ADDRESS_PARTS.filter((part) => parts.includes(part) !== (part === toggled)), ...ownParts]);
  const ownLabel = translate("settings.itemFields.addressOwnPartsLabel");

  return (
    <div className="flex flex-col gap-2">
      <fieldset
        className="flex flex-wrap items-center gap-1"
        {...guideId("settings.bill-fields.address-parts")}
      >
        <legend className="float-left pr-2 text-label font-medium text-ink-2">
          {translate("settings.itemFields.addressPartsLabel")}
        </legend>
        {ADDRESS_PARTS.map((part) => {
          const isChosen = parts.includes(part);
          return (
            <PlainButton
              key={part}
              aria-pressed={isChosen}
              className={classList(
                CHIP,
                isChosen
                  ? "border-accent bg-accent-soft font-medium text-accent-ink"
                  : "border-line-strong hover:bg-hover",
              )}
              onClick={() => toggle(part)}
              guide="settings.bill-fields.address-part"
            >
              {translate(`settings.itemFields.addressPart.${part}`)}
            </PlainButton>
          );
        })}
      </fieldset>
      <fieldset
        className="flex flex-wrap items-center gap-1"
        {...guideId("settings.bill-fields.address-own-parts")}
      >
        <legend className="float-left pr-2 text-label font-medium text-ink-2">{ownLabel}</legend>
        {ownParts.map((part) => (
          <span key={part} className={classList(CHIP, "border-line-strong pr-0.5")}>
            {part}
            <PlainButton
              aria-label={`${translate("common.remove")} ${part}`}
              className="inline-flex size-5 items-center justify-center rounded-(--radius-sm) text-ink-3 hover:text-ink"
              onClick={() => onChange(parts.filter((other) => other !== part))}
              guide="settings.bill-fields.address-own-part-remove"
            >
              <Icon name="close" size={14} />
            </PlainButton>
          </span>
        ))}
        <OwnPartInput
          onAdd={(part) => {
            // Own parts must differ, since the text is both the React key of a chip and what its
            // remove button filters by. Capitals do not count: with "Gate" in the list, "gate" is
            // dropped. So is a name that isAddressPart accepts, which would not show up as a chip
            // anyway.
            const isKnown = ownParts.some((own) => own.toLowerCase() === part.toLowerCase());
            if (!isAddressPart(part) && !isKnown) onChange([...parts, part]);
          }}
        />
      </fieldset>
      {isProblem && parts.length === 0 ? (
        <SettingsError>{translate("settings.itemFields.addressPartsEmpty")}</SettingsError>
      ) : (
        <p className="text-label text-ink-3">{translate("settings.itemFields.addressPartsHint")}</p>
      )}
    </div>
  );
}

/** Enter, a comma or leaving the box adds what was typed. */
function OwnPartInput({ onAdd }: { onAdd: (part: string) => void }) {
  const [typed, setTyped] = useState("");
  const label = translate("settings.itemFields.addressOwnPartAdd");
  function add() {
    // The box is emptied whether or not the part is taken. That also keeps Enter followed by
    // leaving the box from adding twice: the blur finds an empty text and calls nothing.
    const part = typed.trim();
    if (part) onAdd(part);
    setTyped("");
  }
  return (
    <div className="w-80">
      <TextInput
        value={typed}
        aria-label={label}
        placeholder={label}
        onChange={(event) => setTyped(event.target.value)}
        onBlur={add}
        onKeyDown={(event) => {
          if (event.key !== "Enter" && event.key !== ",") return;
          // Keeps the comma out of the emptied box, and Enter from submitting a form around it. A
          // pasted comma does not come through here, so a pasted "Gate, Floor" becomes one part.
          event.preventDefault();
          add();
        }}
      />
    </div>
  );
}
