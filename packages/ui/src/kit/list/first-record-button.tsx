import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { useCurrentCreateHandler } from "#ui/kit/shortcuts/create.ts";
import { useOnline } from "#ui/lib/online.ts";

/** Under a list that is still empty: the step that fills it, as the create key takes it. Nothing for who may not. */
export function FirstRecordButton() {
  const create = useCurrentCreateHandler();
  const isOnline = useOnline();
  if (!create || !isOnline) return null;
  return (
    <Button variant="ghost" icon="plus" onClick={() => void create()}>
      {translate("common.addTheFirst")}
    </Button>
  );
}
