import { useHeldBranchName } from "#ui/data/branch-view.ts";
import { translate } from "#ui/i18n/translate.ts";

/** The title of a record page. Where several branches might be meant, it names the one that gets the record. */
export function RecordTitle({ title, subtitle }: { title: string; subtitle?: string }) {
  const branch = useHeldBranchName();
  const about = [subtitle, branch && translate("common.forBranch", { branch })].filter(Boolean).join(" · ");
  return (
    <div className="flex min-w-0 items-baseline gap-2">
      <h1 className="flex-none text-title font-semibold whitespace-nowrap">{title}</h1>
      {about && (
        <span title={about} className="truncate text-label text-ink-3">
          {about}
        </span>
      )}
    </div>
  );
}
