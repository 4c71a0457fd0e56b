/*
 * Renders an option for each recurrence frequency, in the order of the shared list, for use inside
 * a select.
 */
import { RECURRENCE_FREQUENCIES } from "#shared/accounting/expenses.ts";
import { translate } from "#ui/i18n/translate.ts";
import { RECURRENCE_FREQUENCY_LABELS } from "./labels.ts";

export const FrequencyOptions = () =>
  RECURRENCE_FREQUENCIES.map((frequency) => (
    <option key={frequency} value={frequency}>
      {translate(RECURRENCE_FREQUENCY_LABELS[frequency])}
    </option>
  ));
