export interface LabelSize {
  id: "40x25" | "50x30" | "58x40" | "30x20";
  widthMm: number;
  heightMm: number;
}

/** The first is the one to start with. */
export const LABEL_SIZES = [
  { id: "40x25", widthMm: 40, heightMm: 25 },
  { id: "50x30", widthMm: 50, heightMm: 30 },
  { id: "58x40", widthMm: 58, heightMm: 40 },
  { id: "30x20", widthMm: 30, heightMm: 20 },
] as const satisfies readonly LabelSize[];

/** On every side, as a share of the height. */
export const labelMarginMm = ({ heightMm }: LabelSize) => heightMm * 0.07;

export const LABELS_PER_ROW_CHOICES = [1, 2, 3] as const;
export const DEFAULT_LABELS_PER_ROW = 2;

const MIN_LABEL_COPIES = 1;
export const MAX_LABEL_COPIES = 999;

export const clampLabelCopies = (copies: number) =>
  Number.isFinite(copies)
    ? Math.min(Math.max(Math.trunc(copies), MIN_LABEL_COPIES), MAX_LABEL_COPIES)
    : MIN_LABEL_COPIES;
