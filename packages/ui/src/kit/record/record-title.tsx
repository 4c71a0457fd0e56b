export function RecordTitle({ title, subtitle }: { title: string; subtitle?: string }) {
  return (
    <div className="flex min-w-0 items-baseline gap-2">
      <h1 className="flex-none text-title font-semibold whitespace-nowrap">{title}</h1>
      {subtitle && (
        <span title={subtitle} className="truncate text-label text-ink-3">
          {subtitle}
        </span>
      )}
    </div>
  );
}
