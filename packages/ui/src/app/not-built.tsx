import { usePageHeader } from "#ui/frame/page-header.tsx";

/** In the place of a screen that is still to come. */
export function NotBuilt({ title }: { title: string }) {
  usePageHeader(title);
  return <p className="p-4 text-ink-2">{title}: this screen is not built yet.</p>;
}
