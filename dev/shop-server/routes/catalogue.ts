/*
 * Serves the lists that items draw on: brands, units, tags, categories and price tiers. Each list
 * hands `collection` its table, schemas and hooks; the hooks refuse clashing input, fill in what a
 * new row lacks, add item counts to replies and prepare a removal. Items hold the ids of these
 * rows, so before a row goes, its hook either rewrites the items that point to it or refuses.
 * Counting and rewriting go through two shared helpers that take a test for the items meant.
 */
import {
  BrandResponseSchema,
  CreateBrandSchema,
  DeleteBrandQuerySchema,
  UpdateBrandSchema,
} from "#shared/commerce/brands.ts";
import {
  CategoryResponseSchema,
  CreateCategorySchema,
  UpdateCategorySchema,
} from "#shared/commerce/categories.ts";
import {
  CreatePriceTierSchema,
  PriceTierResponseSchema,
  UpdatePriceTierSchema,
} from "#shared/commerce/price-tiers.ts";
import { suggestCategoryIcon } from "#shared/commerce/suggest-category-icon.ts";
import {
  CreateTagSchema,
  leastUsedTagColor,
  TagResponseSchema,
  UpdateTagSchema,
} from "#shared/commerce/tags.ts";
import { CreateUnitSchema, UnitResponseSchema, UpdateUnitSchema } from "#shared/commerce/units.ts";
import type { Call } from "../call.ts";
import { collection, refuseTwin } from "../engine.ts";
import { conflict } from "../refusal.ts";
import { route } from "../router.ts";
import type { ItemRow, Shop } from "../store.ts";

const access = { view: "shop", create: "inventory.item.manage", edit: "inventory.item.manage" };

/**
 * Counted afresh from the items for each reply, so there is no stored number to keep in step when
 * items change.
 */
const countItems = ({ shop }: Call, test: (item: ItemRow) => boolean) => shop.items.all().filter(test).length;

/**
 * The changes are laid over a copy of the item, so fields they don't name keep their values. They
 * are worked out per item because a list of tags or prices differs from one item to the next.
 */
function changeItems(
  shop: Shop,
  test: (item: ItemRow) => boolean,
  changes: (item: ItemRow) => Partial<ItemRow>,
): void {
  for (const item of shop.items.all()) if (test(item)) shop.items.put({ ...item, ...changes(item) });
}

export const catalogueRoutes = [
  ...collection({
    path: "/inventory/brands",
    table: (shop) => shop.brands,
    record: BrandResponseSchema,
    create: CreateBrandSchema,
    update: UpdateBrandSchema,
    access,
    list: "plain",
    workOut({ shop }, { name }, known) {
      // The brand being edited is passed along so that it can keep its own name.
      refuseTwin(shop.brands, known, "name", name);
      return {};
    },
    reply: (call, brand) => ({ ...brand, itemCount: countItems(call, (item) => item.brandId === brand.id) }),
    beforeRemove(call, brand) {
      // Items move to the brand named in the query; without one they are left with no brand.
      const { reassignToId = null } = call.filters(DeleteBrandQuerySchema);
      changeItems(
        call.shop,
        (item) => item.brandId === brand.id,
        () => ({ brandId: reassignToId }),
      );
    },
  }),
  ...collection({
    path: "/inventory/units",
    table: (shop) => shop.units,
    record: UnitResponseSchema,
    create: CreateUnitSchema,
    update: UpdateUnitSchema,
    access,
    list: "plain",
    workOut({ shop }, { code }, known) {
      if (known) return {};
      refuseTwin(shop.units, null, "code", code);
      // Filled in for a new unit only, so an edit doesn't switch a unit back on that was switched
      // off.
      return { isActive: true };
    },
    reply: (call, unit) => ({ ...unit, itemCount: countItems(call, (item) => item.unitId === unit.id) }),
    beforeRemove(call, unit) {
      if (unit.isSystem) throw conflict("A built-in unit can only be switched off");
      // Unlike a brand or a tag, a unit is not taken off its items: a single item that uses it is
      // enough to refuse.
      if (countItems(call, (item) => item.unitId === unit.id) > 0)
        throw conflict("Items still use this unit");
    },
  }),
  ...collection({
    path: "/inventory/tags",
    table: (shop) => shop.tags,
    record: TagResponseSchema,
    create: CreateTagSchema,
    update: UpdateTagSchema,
    access,
    list: "plain",
    workOut({ shop }, { name, color }, known) {
      refuseTwin(shop.tags, known, "name", name);
      // The colours go in with their repeats, since how often each one occurs decides the choice.
      // An edit that sends no colour keeps the present one.
      return known || color ? {} : { color: leastUsedTagColor(shop.tags.all().map((tag) => tag.color)) };
    },
    reply: (call, tag) => ({ ...tag, itemCount: countItems(call, (item) => item.tagIds.includes(tag.id)) }),
    beforeRemove({ shop }, tag) {
      const without = (item: ItemRow) => ({ tagIds: item.tagIds.filter((id) => id !== tag.id) });
      changeItems(shop, (item) => item.tagIds.includes(tag.id), without);
    },
  }),
  ...collection({
    path: "/inventory/categories",
    table: (shop) => shop.categories,
    record: CategoryResponseSchema,
    create: CreateCategorySchema,
    update: UpdateCategorySchema,
    access,
    list: "plain",
    // The icon is suggested from the name when a new category comes without one; spreading `false`
    // adds nothing. Renaming a category later leaves its icon alone.
    workOut: (_call, { name, icon }, known) =>
      known ? {} : { isActive: true, ...(!icon && { icon: suggestCategoryIcon(String(name)) }) },
    beforeRemove({ shop }, category) {
      // Direct subcategories go with their parent, and the ids are gathered before any row is
      // removed. Deleting a category with two subcategories clears the category of the items in
      // all three.
      const subs = shop.categories.all().filter(({ parentId }) => parentId === category.id);
      const gone = [category, ...subs].map(({ id }) => id);
      for (const { id } of subs) shop.categories.remove(id);
      changeItems(
        shop,
        (item) => item.categoryId !== null && gone.includes(item.categoryId),
        () => ({ categoryId: null }),
      );
    },
  }),
  route("GET /inventory/categories/counts", "shop", ({ shop }) => {
    // Items without a category are skipped, and a category without items doesn't appear in the
    // answer. An item counts for its own category and not for the parent.
    const counts = new Map<string, number>();
    for (const { categoryId } of shop.items.all()) {
      if (categoryId) counts.set(categoryId, (counts.get(categoryId) ?? 0) + 1);
    }
    return [...counts].map(([categoryId, itemCount]) => ({ categoryId, itemCount }));
  }),
  ...collection({
    path: "/price-tiers",
    table: (shop) => shop.priceTiers,
    record: PriceTierResponseSchema,
    create: CreatePriceTierSchema,
    update: UpdatePriceTierSchema,
    access: { view: "shop", create: "settings.global", edit: "settings.global" },
    list: "plain",
    workOut({ shop }, { name, isDefault, isActive }, known) {
      refuseTwin(shop.priceTiers, known, "name", name);
      // A name that wasn't sent, or is sent unchanged, passes; a form that returns the whole tier
      // can therefore still edit the other fields.
      if (known?.isBuiltin && (isActive === false || (name !== undefined && name !== known.name))) {
        throw conflict("The built-in price tier stays as it is");
      }
      // Another tier has to become the default before this one can be switched off.
      if (known?.isDefault && isActive === false)
        throw conflict("The default price tier can't be switched off");
      // Comes after the refusals, so a refused edit can't take the default away from another tier.
      // If Retail is the default and Wholesale is sent with `isDefault`, Retail loses it here.
      for (const tier of shop.priceTiers.all()) {
        if (isDefault && tier.isDefault && tier.id !== known?.id)
          shop.priceTiers.change(tier.id, { isDefault: false });
      }
      return known ? {} : { isActive: true };
    },
    reply: (call, tier) => ({
      ...tier,
      itemPriceCount: countItems(call, (item) => item.tierPrices.some((price) => price.tierId === tier.id)),
    }),
    beforeRemove({ shop }, tier) {
      if (tier.isBuiltin || tier.isDefault) throw conflict("This price tier can't be deleted");
      // Prices for the other tiers stay on the item; those of the deleted tier go, so none is left
      // pointing to a missing tier.
      const without = (item: ItemRow) => ({
        tierPrices: item.tierPrices.filter((price) => price.tierId !== tier.id),
      });
      changeItems(shop, (item) => item.tierPrices.some((price) => price.tierId === tier.id), without);
    },
  }),
];
