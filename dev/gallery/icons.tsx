/*
 * Draws contact sheets of the icons: the logo with one grid for each of the two icon tables, and,
 * as a separate component, one grid for each category group. The captions and drawings come from
 * the tables themselves, so an icon added to a table appears without a change here. Both
 * components hand their icons the same `size`, read from the address once as the module loads.
 */
import type { ReactNode } from "react";
import { CATEGORY_ICON_GROUPS } from "#shared/commerce/category-icons.ts";
import { appIcons } from "#ui/kit/icons/app-icons.ts";
import { baseIcons } from "#ui/kit/icons/base-icons.ts";
import { BrandLogo } from "#ui/kit/icons/brand-logo.tsx";
import { CategoryIcon } from "#ui/kit/icons/category-icon.tsx";
import { Icon, type IconName } from "#ui/kit/icons/icon.tsx";
import { Specimen } from "./specimen.tsx";

/** `&size=40` shows the drawings large. */
const size = Number(new URLSearchParams(location.search).get("size") ?? 16);

/**
 * Object.keys is typed as plain strings, so the cast brings the icon names back. It holds only
 * while a table has no key outside IconName.
 */
const names = (table: Partial<Record<IconName, unknown>>) => Object.keys(table) as IconName[];

function Sheet({ title, children }: { title: string; children: ReactNode }) {
  return (
    <Specimen title={title} wide>
      <div className="grid grid-cols-11 gap-y-3">{children}</div>
    </Specimen>
  );
}

function Named({ name, children }: { name: string; children: ReactNode }) {
  return (
    <div className="flex flex-col items-center gap-1 text-center text-cap text-ink-3">
      <span className="text-ink">{children}</span>
      {name}
    </div>
  );
}

export function Icons() {
  const sheet = (title: string, table: Partial<Record<IconName, unknown>>) => (
    <Sheet title={title}>
      {names(table).map((name) => (
        <Named key={name} name={name}>
          <Icon name={name} size={size} />
        </Named>
      ))}
    </Sheet>
  );
  return (
    <>
      <Specimen title="Logo" wide>
        <BrandLogo title="Tobrenk" className="h-8.5 self-start" />
      </Specimen>
      {sheet("Every screen", baseIcons)}
      {sheet("Areas", appIcons)}
    </>
  );
}

export function CategoryIcons() {
  // The key picks the drawing while the label is the caption, unlike the sheets above, where one
  // name does both.
  return CATEGORY_ICON_GROUPS.map((group) => (
    <Sheet key={group.key} title={group.label}>
      {group.icons.map(({ key, label }) => (
        <Named key={key} name={label}>
          <CategoryIcon name={key} size={size} />
        </Named>
      ))}
    </Sheet>
  ));
}
