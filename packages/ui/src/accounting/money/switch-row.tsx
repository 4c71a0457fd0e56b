/*
 * Shows a check box with a line of explanation beneath it, and hands its caller the new checked
 * state rather than the event; the state itself stays with the caller.
 */
import type { ReactNode } from "react";
import { CheckboxInput } from "#ui/kit/fields/checkbox-input.tsx";

interface SwitchRowProps {
  label: string;
  hint: ReactNode;
  checked: boolean;
  onChange: (checked: boolean) => void;
  guide?: string;
}

/** A check box with what it means. */
export const SwitchRow = ({ label, hint, checked, onChange, guide }: SwitchRowProps) => (
  <div>
    <CheckboxInput
      label={label}
      checked={checked}
      onChange={(event) => onChange(event.target.checked)}
      guide={guide}
    />
    <p className="pl-6 text-label text-ink-3">{hint}</p>
  </div>
);
