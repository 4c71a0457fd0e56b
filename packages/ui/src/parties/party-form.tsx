import { type ComponentProps, type ComponentType, type FormEvent, type ReactNode, useState } from "react";
import { useNavigate, useParams } from "react-router";
import { PARTY_DRAFT_FIELDS, type PartyDraft, pickDraftFields } from "#ui/data/party-draft.ts";
import { useHideBanners, usePageHeader } from "#ui/frame/page-header.tsx";
import { guideId } from "#ui/guides/registry.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { Icon } from "#ui/kit/icons/icon.tsx";
import { ListTabBar } from "#ui/kit/list/bars.tsx";
import { useShownInList } from "#ui/kit/list/list-state.ts";
import { DeleteRecordButton } from "#ui/kit/record/delete-record-button.tsx";
import { DetailPending } from "#ui/kit/record/detail-pending.tsx";
import { RecordLayout } from "#ui/kit/record/record-layout.tsx";
import { RecordTitle } from "#ui/kit/record/record-title.tsx";
import { FormBody } from "#ui/kit/record/sections.tsx";
import { useTypedSince } from "#ui/kit/record/typed-since.ts";
import { backToRow } from "#ui/kit/record/use-opened-record.ts";
import { useRecordForm } from "#ui/kit/record/use-record-form.ts";
import { ShortcutKey } from "#ui/kit/shortcuts/key-cap.tsx";
import { useFormParty } from "./use-form-party.ts";
import { inputOf, type PartyInput, type PartyKind, useSaveParty } from "./use-save-party.ts";

/** What a host gives a form that is a part of it. */
interface HostedForm<Saved> {
  onSaved?: ((saved: Saved) => void) | undefined;
  initial?: PartyDraft | undefined;
  onDraftChange?: (draft: PartyDraft) => void;
  header?: ReactNode;
}

interface PartyFormProps<Saved> extends HostedForm<Saved> {
  /** Whom to edit; embedded without one, the form makes a new party. */
  partyId?: string | undefined;
  /** Closes the form; with it the form is a part of its host, without it a page. */
  onDone?: ((isSaved: boolean) => void) | undefined;
}

export interface OpenPartyForm<Saved> extends HostedForm<Saved> {
  /** None for a new party. */
  id: string | undefined;
  isEmbedded: boolean;
  /** Without a save. */
  close: () => void;
  /** Of a host: leaves after one. */
  closeSaved: (() => void) | undefined;
  /** Where the page of a form that stands alone leads back to. */
  list: string;
}

/** The form as a page of its routes, and as a part of a host that says who is meant. */
export const partyForm = <Saved,>(list: string, Form: ComponentType<OpenPartyForm<Saved>>) =>
  function PartyForm({ partyId, onDone, ...host }: PartyFormProps<Saved>) {
    const isEmbedded = partyId !== undefined || onDone !== undefined;
    const routeId = useParams().id;
    const id = isEmbedded ? partyId : routeId;
    const navigate = useNavigate();
    const back = backToRow(list, routeId);
    const close = () => (onDone ? onDone(false) : void navigate(back));
    const closeSaved = onDone && (() => onDone(true));
    // The key: what one party's form holds must never be saved as another one.
    return <Form {...host} key={id} {...{ id, isEmbedded, close, closeSaved }} list={back} />;
  };

interface PartyFormOptions<Values, Input, Saved> {
  /** What is wrong with the values, beside the record as it was read. */
  check: (values: Values, stored: Input | undefined, record: Saved | undefined) => Record<string, string>;
  openTabOf?: (field: string) => void;
  remove: ComponentProps<typeof DeleteRecordButton>["remove"] & { isPending: boolean; isSuccess: boolean };
}

/** Reads the party, checks what is typed, saves it once, and asks before it is lost. */
export function usePartyForm<
  Values extends object,
  Input extends PartyInput,
  Saved extends { id: string; name: string; phone: string | null },
>(
  kind: PartyKind<Values, Input, Saved>,
  opened: OpenPartyForm<Saved>,
  { check, openTabOf, remove }: PartyFormOptions<Values, Input, Saved>,
) {
  const { isEmbedded, closeSaved, list, onSaved, initial, onDraftChange } = opened;
  const { id, record, keep } = useFormParty(opened.id, kind.keyOf, kind.get);
  const stored = record.row && inputOf(kind, record.row);
  const title = translate(`${kind.section}.form.${id ? "titleEdit" : "titleNew"}`);
  usePageHeader({ title: record.row?.name ?? title, hideChrome: true, enabled: !isEmbedded });
  useHideBanners(!isEmbedded);

  const [blank] = useState<Values>({ ...kind.defaults, ...pickDraftFields(initial, PARTY_DRAFT_FIELDS) });
  const { form, isDirty, leaveTo, submit } = useRecordForm<Values>({
    stored: record.row ? kind.toValues(record.row) : blank,
    check: (values) => check(values, stored, record.row),
    onDraftChange,
    isEmbedded,
  });
  const done = closeSaved ?? (() => leaveTo(list));
  const showInList = useShownInList(kind.section);
  const hasTypedSince = useTypedSince(form.values);
  const {
    save,
    isBusy: isSaving,
    goOn,
  } = useSaveParty(kind, id, (saved) => {
    onSaved?.(saved);
    if (!id && !isEmbedded) showInList(saved.name, saved.phone);
    // Over a bill, whoever types on means the bill.
    if (isEmbedded || !hasTypedSince()) return done();
    keep(saved);
    goOn();
  });
  const isBusy = isSaving || remove.isPending || remove.isSuccess;
  const onSubmit = submit((values) => save(kind.toInput(values, id !== undefined), stored), openTabOf);
  const frame = { kind, opened: { ...opened, id }, title, record, isDirty, isBusy, remove, onSubmit, done };
  return { form, record, frame };
}

interface PartyFormFrameProps<Saved> {
  frame: {
    kind: Pick<PartyKind<never, PartyInput, Saved>, "section" | "guide">;
    opened: OpenPartyForm<Saved>;
    title: string;
    record: { row?: Saved | undefined; error: Error | null; retry: () => unknown };
    isDirty: boolean;
    isBusy: boolean;
    remove: PartyFormOptions<never, never, never>["remove"];
    onSubmit: (event: FormEvent<HTMLFormElement>) => void;
    done: () => void;
  };
  status: ReactNode;
  tabs: ReactNode;
  /** The open one, which begins at its top. */
  tab?: string;
  /** The fields, once there is something to fill them with. */
  children: () => ReactNode;
}

/** The bar over a party's form, its tabs, and its fields. */
export function PartyFormFrame<Saved extends { name: string }>(props: PartyFormFrameProps<Saved>) {
  const { frame, status, tabs, tab, children } = props;
  const { kind, opened, title, record, isDirty, isBusy, remove, onSubmit, done } = frame;
  const { section, guide } = kind;
  const { id, close, header } = opened;
  const isUnread = id !== undefined && !record.row;
  return (
    <form noValidate className="flex h-full min-h-0 flex-1 flex-col" onSubmit={onSubmit}>
      <RecordLayout onBack={close} backLabel={translate("common.back")} backGuide={`${guide}.back-btn`}>
        <RecordTitle title={title} subtitle={record.row?.name} />
        {status}
        {id && isDirty && (
          <span className="text-label text-warning-ink">{translate("common.unsavedChanges")}</span>
        )}
        <span className="flex-1" />
        {id && (
          <DeleteRecordButton
            section={section}
            guide={guide}
            disabled={isBusy || isUnread}
            id={id}
            remove={remove}
            onDeleted={done}
          />
        )}
        <Button type="button" variant="ghost" onClick={close} {...guideId(`${guide}.discard-btn`)}>
          {translate("common.cancel")}
        </Button>
        <Button
          leftIcon={<Icon name="check" />}
          loading={isBusy}
          disabled={isUnread}
          {...guideId(`${guide}.save-btn`)}
        >
          {translate("common.save")} <ShortcutKey id="save" />
        </Button>
      </RecordLayout>
      {header}
      <ListTabBar>{tabs}</ListTabBar>
      {isUnread ? (
        <DetailPending
          error={record.error}
          title={translate(`${section}.form.loadError`)}
          refetch={record.retry}
        />
      ) : (
        <FormBody key={tab}>{children()}</FormBody>
      )}
    </form>
  );
}
