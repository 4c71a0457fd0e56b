import type { ReactNode } from "react";
import { Spinner } from "#ui/kit/button/spinner.tsx";

/** While nothing can be shown yet. It appears only when that takes noticeably long. */
export function FullScreenSpinner({ children }: { children?: ReactNode }) {
  return (
    <div className="appear fixed inset-0 flex flex-col items-center justify-center gap-4 bg-surface [animation-delay:300ms] [animation-fill-mode:backwards]">
      <Spinner size="lg" />
      {children}
    </div>
  );
}
