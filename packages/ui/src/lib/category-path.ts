interface Category {
  id: string;
  name: string;
  parentId: string | null;
}

/** More than any shop nests; ends a chain of categories that leads back to itself. */
const MAX_LEVELS = 8;

/** "Food › Snacks"; "" for an unknown category. */
export function categoryPath(id: string, categories: readonly Category[]): string {
  const names: string[] = [];
  let category = categories.find((candidate) => candidate.id === id);
  while (category && names.length < MAX_LEVELS) {
    names.unshift(category.name);
    const { parentId } = category;
    category = categories.find((candidate) => candidate.id === parentId);
  }
  return names.join(" › ");
}

/** Whoever asks for Food means its snacks too. */
export function withSubCategories(ids: readonly string[], categories: readonly Category[]): string[] {
  const wanted = new Set(ids);
  // The walk reaches what is added on the way.
  for (const id of wanted) for (const sub of categories) if (sub.parentId === id) wanted.add(sub.id);
  return [...wanted];
}
