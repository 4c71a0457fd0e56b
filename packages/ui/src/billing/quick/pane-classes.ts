// The regions of the quick grid touch: each is a column, parted from the next by one line.
export const QUICK_POS_PANE_HEADER_CLASS = "flex h-10 flex-none items-center gap-2 px-3";
export const QUICK_POS_PANE_TITLE_CLASS = "min-w-0 flex-1 truncate text-read font-semibold";
