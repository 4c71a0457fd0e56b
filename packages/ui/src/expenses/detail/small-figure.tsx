interface SmallFigureProps {
  label: string;
  value: string;
  sub?: string | undefined;
}

/** Stands beside the key figures where a word or a date answers. */
export const SmallFigure = ({ label, value, sub }: SmallFigureProps) => (
  <div className="min-w-0 border-l border-line px-4">
    <div className="truncate text-label text-ink-2">{label}</div>
    <div className="truncate text-read leading-7 font-semibold" title={value}>
      {value}
    </div>
    {sub && (
      <div className="truncate text-label text-ink-3" title={sub}>
        {sub}
      </div>
    )}
  </div>
);
