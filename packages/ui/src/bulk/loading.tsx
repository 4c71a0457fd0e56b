/*
 * Shows a page with a title and a way back where a grid is still to come. While `failure` is empty
 * it draws the bones of a table; once it holds a text key, that text appears with a way to try
 * again and a button back. Nothing is read here: the caller does the reading, and tells of its
 * outcome through `failure`.
 */
import { useNavigate } from "react-router";
import { useHideBanners, usePageHeader } from "#ui/frame/page-header.tsx";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { TableBones } from "#ui/kit/list/table.tsx";
import { RecordLayout } from "#ui/kit/record/record-layout.tsx";
import { RecordTitle } from "#ui/kit/record/record-title.tsx";
import type { BulkGridDescriptor } from "./columns.ts";

interface GridLoadingProps {
  titleKey: TextKey;
  /**
   * Only the way back is needed, so the whole descriptor of a grid fits as well.
   */
  descriptor: Pick<BulkGridDescriptor, "backKey" | "backRoute">;
  /**
   * The start of a guide name, to which `.back-btn` is added for the back button.
   */
  guide: string;
  /** Why there is no grid, once that is known. */
  failure?: TextKey | false;
  onRetry: () => void;
}

/** Stands where a grid will be, while what it needs is read. */
export function GridLoading(props: GridLoadingProps) {
  const { titleKey, guide, failure, onRetry } = props;
  const { backKey, backRoute } = props.descriptor;
  const navigate = useNavigate();
  // Shared by the layout and the button under a failure, so that both lead to the same list.
  const onBack = () => void navigate(backRoute);
  const title = translate(titleKey);
  usePageHeader({ title, hideChrome: true });
  useHideBanners();
  return (
    <div className="flex min-h-0 flex-1 flex-col bg-surface">
      <RecordLayout onBack={onBack} backLabel={translate(backKey)} backGuide={`${guide}.back-btn`}>
        <RecordTitle title={title} />
      </RecordLayout>
      {failure ? (
        <LoadFailed error={null} title={translate(failure)} refetch={onRetry}>
          <Button variant="ghost" onClick={onBack}>
            {translate("common.back")}
          </Button>
        </LoadFailed>
      ) : (
        <TableBones />
      )}
    </div>
  );
}
