import { translate } from "#ui/i18n/translate.ts";

/** The column that a list has while `useBranchLabeler` gives labels. */
export const branchColumn = <Row>(labelOf: (row: Row) => string) => ({
  label: translate("words.branch"),
  width: 110,
  look: "text-label text-ink-2",
  title: labelOf,
  cell: labelOf,
});
