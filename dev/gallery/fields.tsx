import { useState } from "react";
import { CheckboxInput } from "#ui/kit/fields/checkbox-input.tsx";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { OtpInput } from "#ui/kit/fields/otp-input.tsx";
import { PhoneInput } from "#ui/kit/fields/phone-input.tsx";
import { PrefixedInput } from "#ui/kit/fields/prefixed-input.tsx";
import { SegmentedControl } from "#ui/kit/fields/segmented-control.tsx";
import { SelectInput } from "#ui/kit/fields/select-input.tsx";
import { TextArea } from "#ui/kit/fields/text-area.tsx";
import { INPUT_SIZES, TextInput } from "#ui/kit/fields/text-input.tsx";
import { ToggleSwitch } from "#ui/kit/fields/toggle-switch.tsx";
import { GstRateOptionElements } from "#ui/kit/popover/gst-rates.tsx";
import { Specimen, States } from "./specimen.tsx";

const sizes = Object.keys(INPUT_SIZES) as (keyof typeof INPUT_SIZES)[];
const CHOICES = [
  { value: "with", label: "With GST" },
  { value: "without", label: "Without GST" },
];

export function Fields() {
  const [code, setCode] = useState("4071");
  const [price, setPrice] = useState("with");
  const [on, setOn] = useState(true);
  return (
    <>
      <Specimen title="Form field">
        <div className="grid grid-cols-3 gap-3">
          <FormField label="At rest">
            {(field) => <TextInput {...field} defaultValue="Nimbora Stores" />}
          </FormField>
          <FormField label="Focused">
            {(field) => <TextInput {...field} defaultValue="Nimbora Stores" autoFocus />}
          </FormField>
          <FormField label="Read only">
            {(field) => <TextInput {...field} defaultValue="DL-109" readOnly />}
          </FormField>
          <FormField label="Wrong" required error="GSTIN has 15 characters. This has 14.">
            {(field) => <TextInput {...field} mono defaultValue="27AAAAA0000A1Z" />}
          </FormField>
          <FormField label="Empty" optionalNote="optional" hint="Filled for you. You can change it.">
            {(field) => <TextInput {...field} placeholder="Scan now" />}
          </FormField>
          <FormField label="Disabled">
            {(field) => <TextInput {...field} defaultValue="Retail" disabled />}
          </FormField>
          <FormField label="Amount">
            {(field) => (
              <PrefixedInput {...field} prefix="₹" className="text-right" defaultValue="1,24,500.00" />
            )}
          </FormField>
          <FormField label="Margin">
            {(field) => (
              <PrefixedInput
                {...field}
                prefix="%"
                side="right"
                className="text-right"
                defaultValue="18.1"
                readOnly
              />
            )}
          </FormField>
          <FormField label="Selling price" error="Higher than the MRP of 112.00.">
            {(field) => <PrefixedInput {...field} prefix="₹" className="text-right" defaultValue="118.00" />}
          </FormField>
        </div>
      </Specimen>

      <Specimen title="Choices">
        <div className="grid grid-cols-3 gap-3">
          <FormField label="Native select">
            {(field) => (
              <SelectInput {...field} defaultValue="18">
                <GstRateOptionElements />
              </SelectInput>
            )}
          </FormField>
          <FormField label="Wrong" error="Choose a category.">
            {(field) => (
              <SelectInput {...field}>
                <option value="">Select…</option>
              </SelectInput>
            )}
          </FormField>
          <FormField label="Disabled">
            {(field) => (
              <SelectInput {...field} disabled>
                <option>Pieces</option>
              </SelectInput>
            )}
          </FormField>
        </div>
        <States>
          <SegmentedControl ariaLabel="Prices are" value={price} onChange={setPrice} options={CHOICES} />
          <SegmentedControl ariaLabel="Small" size="sm" value={price} onChange={setPrice} options={CHOICES} />
          <SegmentedControl ariaLabel="Fixed" inert value="with" onChange={setPrice} options={CHOICES} />
        </States>
        <States>
          <CheckboxInput label="On" defaultChecked />
          <CheckboxInput label="Off" />
          <CheckboxInput
            label="Some"
            ref={(box) => {
              if (box) box.indeterminate = true;
            }}
          />
          <CheckboxInput label="Disabled" disabled defaultChecked />
        </States>
        <States>
          <ToggleSwitch label="Track lots" checked={on} onChange={setOn} />
          <ToggleSwitch label="Off" checked={false} onChange={setOn} />
          <ToggleSwitch label="Mixed" checked={false} indeterminate onChange={setOn} />
          <ToggleSwitch label="Disabled" checked disabled onChange={setOn} />
        </States>
      </Specimen>

      <Specimen title="Text input sizes">
        <div className="grid grid-cols-3 items-end gap-3">
          {sizes.map((size) => (
            <FormField key={size} label={size}>
              {(field) => <TextInput {...field} inputSize={size} defaultValue="2,399.00" />}
            </FormField>
          ))}
          <FormField label="Amount, empty">
            {(field) => <TextInput {...field} inputSize="amount" placeholder="Cash received" />}
          </FormField>
        </div>
        <FormField label="Notes">
          {(field) => <TextArea {...field} defaultValue={"Call before delivery.\nBack gate after 6 pm."} />}
        </FormField>
      </Specimen>

      <Specimen title="Sign-in">
        <FormField label="Mobile number">{(field) => <PhoneInput {...field} />}</FormField>
        <FormField label="Wrong" error="Enter all 10 digits.">
          {(field) => <PhoneInput {...field} defaultValue="00000 010" />}
        </FormField>
        <OtpInput label="Enter the 6-digit code" value={code} onChange={setCode} />
      </Specimen>
    </>
  );
}
