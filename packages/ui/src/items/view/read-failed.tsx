/*
 * Shows a failed read as a notice with the error's text and a retry button; whatever the retry
 * returns, such as a promise, is not waited for.
 */
import { errorText } from "#ui/api/errors.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";

/** An empty table would say that there is nothing. */
export function ReadFailed({ error, onRetry }: { error: unknown; onRetry: () => unknown }) {
  return (
    <ListNotice failed title={errorText(error)}>
      <Button type="button" variant="ghost" onClick={() => void onRetry()}>
        {translate("common.retry")}
      </Button>
    </ListNotice>
  );
}
