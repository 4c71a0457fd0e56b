import {
  type ComponentProps,
  type ComponentType,
  type ReactNode,
  useEffect,
  useEffectEvent,
  useState,
} from "react";
import { useNavigate, useParams } from "react-router";
import { api } from "#ui/api/endpoints.ts";
import { useFresh } from "#ui/data/fresh-record.ts";
import { PARTY_DRAFT_FIELDS, type PartyDraft, partyDraftOf, pickDraftFields } from "#ui/data/party-draft.ts";
import { readOf } from "#ui/data/reads.ts";
import { useWrite } from "#ui/data/writes.ts";
import { useHideBanners, usePageHeader } from "#ui/frame/page-header.tsx";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { createUnreadTexts, KeepsUnread, type UnreadTexts } from "#ui/kit/fields/unread-texts.tsx";
import { ListTabBar } from "#ui/kit/list/bars.tsx";
import { useShownInList } from "#ui/kit/list/list-state.ts";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { DeleteRecordButton } from "#ui/kit/record/delete-record-button.tsx";
import { DetailPending } from "#ui/kit/record/detail-pending.tsx";
import { useDraft } from "#ui/kit/record/draft.ts";
import { useEditing } from "#ui/kit/record/editing.ts";
import { RecordLayout } from "#ui/kit/record/record-layout.tsx";
import { RecordTitle } from "#ui/kit/record/record-title.tsx";
import { FormBody } from "#ui/kit/record/sections.tsx";
import { backToRow } from "#ui/kit/record/use-opened-record.ts";
import { ShortcutKey } from "#ui/kit/shortcuts/key-cap.tsx";
import { inputOf, type PartyFormKind, type SaveParty } from "./use-save-party.ts";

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
  save: SaveParty<Input, Saved>;
  /** For a failed save without words of its own. */
  failure?: TextKey;
}

/** Reads the party, checks what is typed, saves it once, and asks before it is lost. */
export function usePartyForm<
  Values extends object,
  Input extends object,
  Saved extends { id: string; name: string; phone: string | null; isTakenBack?: true },
>(
  kind: PartyFormKind<Values, Input, Saved>,
  opened: OpenPartyForm<Saved>,
  { check, save, ...options }: PartyFormOptions<Values, Input, Saved>,
) {
  const { id, isEmbedded, closeSaved, list, onSaved, initial, onDraftChange } = opened;
  const { section } = kind;
  const record = useFresh(readOf(kind.get, id));
  const stored = record.row && inputOf(kind, record.row);
  const title = translate(`${section}.form.${id ? "titleEdit" : "titleNew"}`);
  usePageHeader({ title: record.row?.name ?? title, hideChrome: true, enabled: !isEmbedded });
  useHideBanners(!isEmbedded);

  const toast = useToast();
  const showInList = useShownInList(section);
  const remove = useWrite((partyId: string) => api[section].delete(partyId));
  const [blank] = useState<Values>({ ...kind.defaults, ...pickDraftFields(initial, PARTY_DRAFT_FIELDS) });
  const editing = useEditing<Values, Saved>(useDraft(record.row ? kind.toValues(record.row) : blank), {
    check: (values) => check(values, stored, record.row),
    ...options,
    tellsOnLeave: true,
    isHosted: isEmbedded,
    send: (values) => save(kind.toInput(values, id !== undefined), stored),
    isToldAside: true,
    done(saved) {
      const wasKnown = id !== undefined || saved.isTakenBack;
      toast({ tone: "success", message: translate(`${section}.form.${wasKnown ? "saved" : "created"}`) });
      onSaved?.(saved);
      if (!id && !isEmbedded) showInList(saved.name, saved.phone, kind.wordOf?.(saved));
      return closeSaved ?? list;
    },
  });
  // Over a stored record it is laid as if somebody had typed it there.
  const isRead = record.row !== undefined;
  const layInitial = useEffectEvent(() => {
    if (id && initial) editing.change(pickDraftFields(initial, PARTY_DRAFT_FIELDS) as Partial<Values>);
  });
  useEffect(() => {
    if (isRead) layInitial();
  }, [isRead]);
  const form = {
    ...editing,
    change(fields: Partial<Values>) {
      editing.change(fields);
      onDraftChange?.(partyDraftOf({ ...fields }));
    },
  };
  const isBusy = form.isBusy || remove.isPending || remove.isSuccess;
  const [unread] = useState(createUnreadTexts);
  const { openTabOf } = options;
  const frame = { kind, opened, title, record, form, isBusy, remove, unread, openTabOf };
  return { form, record, frame };
}

interface PartyFormFrameProps<Saved> {
  frame: {
    kind: Pick<PartyFormKind<never, never, Saved>, "section" | "guide">;
    opened: OpenPartyForm<Saved>;
    title: string;
    record: { row?: Saved | undefined; error: Error | null; retry: () => unknown };
    form: Pick<ReturnType<typeof useEditing>, "frame" | "onSubmit" | "leaveTo" | "isDirty">;
    isBusy: boolean;
    unread: UnreadTexts;
    openTabOf: ((field: string) => void) | undefined;
    remove: ComponentProps<typeof DeleteRecordButton>["remove"];
  };
  /** In place of the title. */
  title?: ReactNode;
  status: ReactNode;
  /** Before the buttons, in place of what tells of unsaved changes. */
  note?: ReactNode;
  saveLabel?: string;
  tabs: ReactNode;
  /** The open one, which begins at its top. */
  tab?: string;
  /** The fields, once there is something to fill them with. */
  children: () => ReactNode;
}

/** The bar over a party's form, its tabs, and its fields. */
export function PartyFormFrame<Saved extends { name: string }>(props: PartyFormFrameProps<Saved>) {
  const { frame, status, note, tabs, tab, children, saveLabel = translate("common.save") } = props;
  const { kind, opened, title, record, form, isBusy, remove } = frame;
  const { section, guide } = kind;
  const { id, close, closeSaved, list, header } = opened;
  const isUnread = id !== undefined && !record.row;
  return (
    <form
      noValidate
      ref={form.frame}
      className="flex h-full min-h-0 flex-1 flex-col"
      onSubmit={form.onSubmit}
    >
      <RecordLayout onBack={close} backGuide={`${guide}.back-btn`}>
        {props.title ?? <RecordTitle title={title} subtitle={record.row?.name} />}
        {status}
        {id && form.isDirty && !note && (
          <span className="text-label text-warning-ink">{translate("common.unsavedChanges")}</span>
        )}
        <span className="flex-1" />
        {note}
        {id && (
          <DeleteRecordButton
            section={section}
            guide={guide}
            disabled={isBusy || isUnread}
            id={id}
            remove={remove}
            onDeleted={closeSaved ?? (() => form.leaveTo(list))}
          />
        )}
        <Button variant="ghost" onClick={close} guide={`${guide}.discard-btn`}>
          {translate("common.cancel")}
        </Button>
        <Button icon="check" loading={isBusy} disabled={isUnread} guide={`${guide}.save-btn`}>
          {saveLabel} <ShortcutKey id="save" />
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
        <KeepsUnread unread={frame.unread} show={(place) => frame.openTabOf?.(place.split(".")[0] ?? place)}>
          <FormBody key={tab} inert={isBusy}>
            {children()}
          </FormBody>
        </KeepsUnread>
      )}
    </form>
  );
}
