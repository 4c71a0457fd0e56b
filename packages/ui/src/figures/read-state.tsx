import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Spinner } from "#ui/kit/button/spinner.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";

/** Nothing for the first moment: most figures are there by then. */
export const FiguresLoading = () => (
  <div className="flex flex-1 animate-[appear_1ms_300ms_backwards] items-center justify-center py-16">
    <Spinner size="lg" />
  </div>
);

export const FiguresFailed = ({ message, onRetry }: { message: string; onRetry: () => unknown }) => (
  <ListNotice failed title={message}>
    <Button type="button" variant="ghost" onClick={() => void onRetry()}>
      {translate("common.retry")}
    </Button>
  </ListNotice>
);
