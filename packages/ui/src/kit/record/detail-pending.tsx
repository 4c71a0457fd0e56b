import type { ReactNode } from "react";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { FieldBones } from "./field-bones.tsx";

interface DetailPendingProps {
  error: Error | null;
  /** Asks for the record once more after an error. */
  refetch?: () => unknown;
  /** Without it, the error speaks for itself. */
  title?: string;
}

/** Stands in the place of a record that is not there yet, or cannot be read. */
export function DetailPending({ error, refetch, title }: DetailPendingProps): ReactNode {
  if (error && refetch) return <LoadFailed error={error} refetch={refetch} title={title} />;
  return <FieldBones />;
}
