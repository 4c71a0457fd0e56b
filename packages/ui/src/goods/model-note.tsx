/** "XL · Blue", behind a name that other goods may share. */
export const ModelNote = ({ model }: { model: string | null | undefined }) =>
  model ? <span className="flex-none text-label font-normal text-ink-3">{model}</span> : null;
