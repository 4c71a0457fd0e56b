import { translate } from "#ui/i18n/translate.ts";
import { branchViewStore, effectiveBranchId } from "./branch-view.ts";

const branchInView = () => effectiveBranchId(branchViewStore.getState());

/** For what is read page by page: with another branch in view meanwhile, some of the pages would be that one's. */
export async function ofOneBranch<Answer>(read: () => Answer | Promise<Answer>): Promise<Answer> {
  const branch = branchInView();
  const answer = await read();
  if (branchInView() !== branch) throw new Error(translate("reports.loadError"));
  return answer;
}
