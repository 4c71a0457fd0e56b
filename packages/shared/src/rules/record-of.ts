/** A value for each field of a list. */
export const recordOf = <Field extends string, Value>(
  fields: readonly Field[],
  valueFor: (field: Field) => Value,
) =>
  // fromEntries forgets which keys it was given.
  Object.fromEntries(fields.map((field) => [field, valueFor(field)])) as Record<Field, Value>;
