import { LoadFailed } from "#ui/kit/list/load-failed.tsx";

const FIGURES = [0, 1, 2, 3];
const LINES = ["w-1/2", "w-3/4", "w-2/3", "w-5/6", "w-2/5", "w-3/5"];

/** Grey bars in the shape of key figures and what stands under them. */
export const FiguresLoading = () => (
  <div aria-hidden="true" className="flex w-full flex-1 flex-col gap-8 p-4">
    <div className="flex gap-12">
      {FIGURES.map((figure) => (
        <div key={figure} className="flex flex-col gap-2">
          <span className="bone w-16" />
          <span className="bone h-5 w-28" />
        </div>
      ))}
    </div>
    <div className="flex flex-col gap-5">
      {LINES.map((width) => (
        <span key={width} className={`bone ${width}`} />
      ))}
    </div>
  </div>
);

export const FiguresFailed = ({ message, onRetry }: { message: string; onRetry: () => unknown }) => (
  <LoadFailed error={null} title={message} refetch={onRetry} />
);
