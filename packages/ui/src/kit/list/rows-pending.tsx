import { LoadFailed } from "./load-failed.tsx";

const ROWS = [0, 1, 2, 3, 4, 5];

interface RowsPendingProps {
  /** Why they cannot be read. */
  error?: unknown;
  refetch?: () => unknown;
  title?: string;
}

/** In place of rows that are not there yet: grey bars, or what happened and "Retry". */
export const RowsPending = ({ error, refetch, title }: RowsPendingProps) =>
  error && refetch ? (
    <LoadFailed error={error} refetch={refetch} title={title} />
  ) : (
    ROWS.map((row) => (
      <div key={row} aria-hidden="true" className="flex h-11 items-center justify-between gap-8 px-4">
        <span className="bone w-2/5" />
        <span className="bone w-1/5" />
      </div>
    ))
  );
