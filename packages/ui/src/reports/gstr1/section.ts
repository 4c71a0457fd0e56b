import { GSTR1_SECTIONS, type Gstr1Section, type Gstr1SectionState } from "#shared/reports/gstr1.ts";

export const sectionCount = (sections: readonly Gstr1SectionState[], wanted: Gstr1Section) =>
  sections.find(({ section }) => section === wanted)?.count ?? 0;

/** Stays where there is something to see, else leads to the first section that holds anything. */
export function sectionWithRecords(
  current: Gstr1Section,
  sections: readonly Gstr1SectionState[],
): Gstr1Section {
  if (sectionCount(sections, current) > 0) return current;
  return GSTR1_SECTIONS.find((section) => sectionCount(sections, section) > 0) ?? current;
}
