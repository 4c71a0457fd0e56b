/*
 * Shows the form for a bank, cash or other account within the new account screen. The rules for
 * the kind and the name typed so far go into useAccountForm, which owns the values and the saving.
 * The name is reported back as it changes, so the screen can hand it to the next form. Leaving
 * always goes through onDone, which is told whether anything was saved.
 */
import { type ReactNode, useEffect, useEffectEvent } from "react";
import type { PartyDraft } from "#ui/data/party-draft.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { useToast } from "#ui/kit/overlay/toast.tsx";
import { RecordLayout } from "#ui/kit/record/record-layout.tsx";
import { RecordTitle } from "#ui/kit/record/record-title.tsx";
import { FormBody, SectionCard } from "#ui/kit/record/sections.tsx";
import { AccountFormFields } from "./account-form-fields.tsx";
import { type LedgerKind, NEW_ACCOUNT_GROUP_RULES } from "./new-account-kinds.ts";
import { useAccountForm } from "./use-account-form.ts";

/**
 * The kind is fixed while this is mounted: the screen mounts a new form for another kind.
 */
interface NewLedgerAccountProps {
  kind: LedgerKind;
  /**
   * Read when the form opens; later changes to it do not overwrite what is typed.
   */
  initialName: string;
  header: ReactNode;
  /**
   * True after a successful save, false for the back and cancel buttons.
   */
  onDone: (isSaved: boolean) => void;
  onDraftChange: (draft: PartyDraft) => void;
}

export function NewLedgerAccount(props: NewLedgerAccountProps) {
  const { kind, initialName, header, onDone, onDraftChange } = props;
  const toast = useToast();
  // Null means a new account. The group rule limits the parents on offer and picks the one filled
  // in at first.
  const form = useAccountForm(
    null,
    () => {
      toast({ tone: "success", message: translate("accounting.newAccount.created") });
      onDone(true);
    },
    { ...NEW_ACCOUNT_GROUP_RULES[kind], name: initialName },
  );
  // Calls the latest onDraftChange without making it a dependency. The parent may pass a new
  // function on each render, and an effect that depended on it would update the draft, render the
  // parent and run again.
  const tellName = useEffectEvent((name: string) => onDraftChange({ name }));
  // Runs on mount too, which just reports the initial name back.
  useEffect(() => tellName(form.values.name), [form.values.name]);
  return (
    <form noValidate className="flex h-full min-h-0 flex-1 flex-col" onSubmit={form.onSubmit}>
      <RecordLayout onBack={() => onDone(false)} backGuide="accounting.account-new.back-btn">
        <RecordTitle title={translate(`accounting.newAccount.title.${kind}`)} />
        <span className="flex-1" />
        <Button variant="ghost" onClick={() => onDone(false)} guide="accounting.account-new.cancel-btn">
          {translate("common.cancel")}
        </Button>
        <Button
          icon="check"
          loading={form.isBusy}
          disabled={!form.canSave}
          guide="accounting.account-new.save-btn"
        >
          {translate("accounting.coa.create")}
        </Button>
      </RecordLayout>
      {header}
      <FormBody>
        <SectionCard title={translate("accounting.newAccount.sectionAccount")}>
          <AccountFormFields form={form} allowGroup={kind === "other"} />
        </SectionCard>
      </FormBody>
    </form>
  );
}
