import type { ComponentType } from "react";
import { Buttons } from "./buttons.tsx";
import { CustomerForm, Customers } from "./customers.tsx";
import { Fields } from "./fields.tsx";
import { Figures } from "./figures.tsx";
import { Filters } from "./filters.tsx";
import { CategoryIcons, Icons } from "./icons.tsx";
import { Lists } from "./lists.tsx";
import { Overlays } from "./overlays.tsx";
import { Popups } from "./popups.tsx";
import { Records } from "./records.tsx";
import { Widgets } from "./widgets.tsx";

/** The pages of the gallery: `?group=` and the name. */
export const GROUPS: Record<string, ComponentType> = {
  buttons: Buttons,
  fields: Fields,
  popups: Popups,
  overlays: Overlays,
  lists: Lists,
  filters: Filters,
  records: Records,
  figures: Figures,
  customers: Customers,
  "customer-form": CustomerForm,
  widgets: Widgets,
  icons: Icons,
  categories: CategoryIcons,
};
