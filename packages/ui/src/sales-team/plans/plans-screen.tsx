/*
 * Shows the commission plans in a list, with an editor beside it for the one chosen. One state
 * holds both the chosen id and a number that serves as the editor's key: a new number builds a
 * fresh editor, the same number keeps the one on screen. Choosing a row or starting a new plan
 * first asks whether typed changes may be left, while Cancel closes at once. A save moves the
 * chosen id to the saved plan but keeps the number, so the editor carries on with it.
 */
import { useState } from "react";
import { Link, useNavigate } from "react-router";
import type { CommissionPlanResponse, CreateCommissionPlan } from "#shared/commerce/commission-plans.ts";
import { api } from "#ui/api/endpoints.ts";
import { useCommissionPlans, useCreateCommissionPlan } from "#ui/data/commission.ts";
import { useUpdate } from "#ui/data/writes.ts";
import { usePageHeader } from "#ui/frame/page-header.tsx";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { PlainButton } from "#ui/kit/button/plain-button.tsx";
import { FirstRecordButton } from "#ui/kit/list/first-record-button.tsx";
import { LoadFailed } from "#ui/kit/list/load-failed.tsx";
import { ListNotice } from "#ui/kit/list/notices.tsx";
import { RowsPending } from "#ui/kit/list/rows-pending.tsx";
import { askDeed } from "#ui/kit/overlay/deed.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { moveFocusByArrows } from "#ui/kit/popover/arrow-focus.ts";
import type { Changes } from "#ui/kit/record/changes.ts";
import { mayLeaveTyped } from "#ui/kit/record/departure.ts";
import { RecordLayout } from "#ui/kit/record/record-layout.tsx";
import { useCreateShortcut } from "#ui/kit/shortcuts/create.ts";
import { ShortcutKey } from "#ui/kit/shortcuts/key-cap.tsx";
import { classList } from "#ui/kit/theme/class-list.ts";
import { SALES_TEAM_ROUTES } from "#ui/paths/sales-team.ts";
import { usePermission } from "#ui/session/permissions.ts";
import { planSummaryLabel } from "../plan-terms.ts";
import { PlanTypePill } from "../plan-type-pill.tsx";
import { CommissionPlanEditor } from "./plan-editor.tsx";

const GUIDE = "commission.commission-plans";
/**
 * Takes the place of an id in chosen. No plan is found under it, so the editor is given null and
 * its save creates a plan.
 */
const NEW = "new";

interface Opened {
  /** The id of a plan, or that of a new one. */
  chosen: string | null;
  /** Each opening of the editor has its own. */
  opening: number;
}

/** How salespersons earn on their bills. */
export function CommissionPlansScreen() {
  const navigate = useNavigate();
  const canCreate = usePermission("salespersons.create");
  const title = translate("nav.commissionPlans");
  usePageHeader({ title, hideChrome: true });

  // A failed load is reported only when there are no plans to show, so a list that is already
  // there stays in view.
  const { data, isPending, isError, error, refetch } = useCommissionPlans();
  // Empty both before loading and when there are no plans. The count and the empty notice
  // therefore ask for data itself as well.
  const plans = data ?? [];
  const [{ chosen, opening }, setOpened] = useState<Opened>({ chosen: null, opening: 0 });
  // The list may not have a new plan yet: saved once more, it must not become a second one.
  const [lastSaved, setLastSaved] = useState<CommissionPlanResponse | null>(null);
  // The list comes first, so its own copy of a plan wins over the last saved one as soon as it has
  // it.
  const plan = [...plans, ...(lastSaved ? [lastSaved] : [])].find(({ id }) => id === chosen) ?? null;
  // Each call raises the number, even for the same id: choosing "new" again at opening 3 gives 4,
  // and with it an empty editor.
  const choose = (id: string | null) => setOpened((now) => ({ chosen: id, opening: now.opening + 1 }));
  // Nothing changes unless the answer is yes. The question must be settled before choose runs,
  // because the new key discards the editor and what was typed in it.
  const leaveFor = async (id: string) => (await mayLeaveTyped()) && choose(id);
  const startNew = () => void leaveFor(NEW);
  // Follows the same permission as the button for a new plan: without it, no handler is given.
  useCreateShortcut(canCreate ? startNew : null);

  const create = useCreateCommissionPlan();
  const update = useUpdate(api.commissionPlans.update);
  const toast = useToast();

  async function save(input: CreateCommissionPlan, changes: Changes<CreateCommissionPlan>) {
    // An existing plan is sent only its changes, a new one the whole input. If the request fails,
    // the error passes on to the editor's form, and nothing below runs: no state changes and no
    // toast appears.
    const saved = plan
      ? await update.mutateAsync({ id: plan.id, input: changes })
      : await create.mutateAsync(input);
    setLastSaved(saved);
    // The same editor goes on with it; one more new plan stays itself.
    setOpened((now) => (now.opening === opening ? { ...now, chosen: saved.id } : now));
    // Here plan is still the value from before the save, so the first save of a new plan is
    // announced as created and later ones as updated.
    toast({
      tone: "success",
      message: translate(plan ? "commission.editor.updated" : "commission.editor.created"),
    });
    // The editor makes this its stored state, against which further edits are compared.
    return saved;
  }

  const askDelete = (id: string) =>
    askDeed({
      title: translate("commission.editor.deleteTitle"),
      text: translate("commission.editor.deleteBody"),
      // The request is awaited before the state is touched, so a plan that could not be deleted
      // stays open.
      run: async () => {
        await api.commissionPlans.delete(id);
        // Another plan may have been opened while the request ran. The editor closes only if it
        // still shows the deleted one.
        setOpened((now) => (now.chosen === id ? { ...now, chosen: null } : now));
      },
      done: translate("commission.editor.deleted"),
      guide: `${GUIDE}.confirm-delete-btn`,
    });

  // The key on the editor ties its life to the opening number and not to the plan's id. With the
  // id as key, the first save of a new plan would replace the editor in the middle of its work, as
  // the id goes from "new" to the saved one.
  return (
    <div className="flex min-h-0 min-w-0 flex-1 flex-col">
      <RecordLayout onBack={() => void navigate(SALES_TEAM_ROUTES.list)} backGuide={`${GUIDE}.back-btn`}>
        <Link to={SALES_TEAM_ROUTES.list} className="text-ink-2 hover:text-ink">
          {translate("nav.salespersons")}
        </Link>
        <span className="text-ink-3">/</span>
        <h1 className="text-title font-semibold">{title}</h1>
      </RecordLayout>
      <div className="flex min-h-0 flex-1">
        <section className="flex w-80 flex-none flex-col border-r border-line">
          <header className="flex h-11 flex-none items-center justify-between border-b border-line px-4">
            <h2 className="text-read font-semibold">
              {translate("commission.list.plans")}{" "}
              {data && <span className="text-label font-normal text-ink-3">({plans.length})</span>}
            </h2>
            {canCreate && (
              <Button variant="ghost" icon="plus" onClick={startNew} guide={`${GUIDE}.new-plan-btn`}>
                {translate("commission.editor.newPlan")} <ShortcutKey id="create" />
              </Button>
            )}
          </header>
          {/* biome-ignore lint/a11y/noStaticElementInteractions: the buttons inside are what is worked. */}
          <div className="min-h-0 flex-1 overflow-y-auto" onKeyDown={moveFocusByArrows}>
            {isPending && <RowsPending />}
            {isError && plans.length === 0 && (
              <LoadFailed
                error={error}
                title={translate("commission.list.loadError")}
                refetch={() => void refetch()}
              />
            )}
            {data && plans.length === 0 && (
              <ListNotice
                icon="commission"
                title={translate("commission.list.empty")}
                hint={translate("commission.list.emptyHint")}
              >
                <FirstRecordButton />
              </ListNotice>
            )}
            {plans.map((listed) => (
              <PlanRow
                key={listed.id}
                plan={listed}
                isChosen={listed.id === chosen}
                onChoose={() => void leaveFor(listed.id)}
              />
            ))}
          </div>
        </section>
        {chosen === null ? (
          <ListNotice
            icon="commission"
            title={translate("commission.editor.emptyLabel")}
            hint={translate("commission.editor.emptyHint")}
          />
        ) : (
          <CommissionPlanEditor
            key={opening}
            plan={plan}
            save={save}
            onDelete={() => plan && void askDelete(plan.id)}
            onCancel={() => choose(null)}
          />
        )}
      </div>
    </div>
  );
}

interface PlanRowProps {
  plan: CommissionPlanResponse;
  isChosen: boolean;
  /**
   * The screen asks about typed changes before it follows this, so a click does not always change
   * the row that is chosen.
   */
  onChoose: () => void;
}

/**
 * While a new plan is being written no row is marked, as "new" matches no listed id. aria-current
 * is left out of the other rows instead of being set to false. The name may be cut short to fit,
 * so its full text is also given as the title.
 */
const PlanRow = ({ plan, isChosen, onChoose }: PlanRowProps) => (
  <PlainButton
    aria-current={isChosen || undefined}
    className={classList(
      "block w-full border-b border-line-soft px-4 py-2 text-left -outline-offset-2 hover:bg-hover",
      isChosen && "bg-accent-soft shadow-[inset_3px_0_0_var(--accent)]",
    )}
    onClick={onChoose}
    guide={`${GUIDE}.plan-item`}
  >
    <span className="flex items-center justify-between gap-2">
      <span className="truncate font-medium" title={plan.name}>
        {plan.name}
      </span>
      <PlanTypePill type={plan.type} />
    </span>
    <span className="block truncate text-label text-ink-3">
      {planSummaryLabel(plan)} · {plan.assignedSalespersonCount} {translate("commission.list.salespersons")}
    </span>
  </PlainButton>
);
