import { Spinner } from "#ui/kit/button/spinner.tsx";

/** While nothing can be shown yet. It appears only when that takes noticeably long. */
export function FullScreenSpinner() {
  return (
    <div className="appear fixed inset-0 flex items-center justify-center bg-surface [animation-delay:300ms] [animation-fill-mode:backwards]">
      <Spinner size="lg" />
    </div>
  );
}
