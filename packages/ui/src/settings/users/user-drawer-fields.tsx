/*
 * Draws the fields of the user drawer for viewing, editing and inviting. Values come in through
 * form and each edit goes up through onChange as a partial change, so the caller owns what is
 * typed. The mode decides what takes input: name, phone and email only while inviting, status only
 * while editing, role, branch and platform access in both. Edition capabilities and the values in
 * the form decide which fields appear at all. Login method and PIN are drawn without any tie to
 * the form.
 */
import type { ReactNode } from "react";
import type { Branch } from "#shared/commerce/branches.ts";
import {
  DEFAULT_PLATFORM_ACCESS,
  InviteMemberSchema,
  type RoleResponse,
  type TeamMember,
} from "#shared/staff/team.ts";
import type { TextKey } from "#ui/i18n/catalog.ts";
import { translate } from "#ui/i18n/translate.ts";
import { Button } from "#ui/kit/button/button.tsx";
import { FormField } from "#ui/kit/fields/form-field.tsx";
import { PhoneInput } from "#ui/kit/fields/phone-input.tsx";
import { SegmentedControl } from "#ui/kit/fields/segmented-control.tsx";
import { Options, SelectField } from "#ui/kit/fields/select-field.tsx";
import { TextField } from "#ui/kit/fields/text-field.tsx";
import { textLimit } from "#ui/kit/fields/text-limit.ts";
import { ToggleSwitch } from "#ui/kit/fields/toggle-switch.tsx";
import { Avatar } from "#ui/kit/record/avatar.tsx";
import { useEditionCapabilities } from "#ui/session/modules.ts";
import { textOptions } from "../kit/texts.ts";
import { RoleField } from "./role-field.tsx";
import type { InviteErrors, StaffForm } from "./staff-form.ts";
import type { UserDrawerMode } from "./user-drawer.tsx";

/**
 * Each name is both a flag in platformAccess and the end of a text key, so a new one needs both.
 * The switches appear in this order.
 */
const PLATFORMS = ["desktop", "web", "mobile"] as const;
/**
 * Each value ends a text key of its own. The select that lists them starts at "default", which
 * therefore has to stay among them.
 */
const LOGIN_METHODS = ["default", "password", "otp", "pin"] as const;
/** Stands for no single branch. */
const ALL_BRANCHES_VALUE = "__all";

interface UserDrawerFieldsProps {
  mode: UserDrawerMode;
  /**
   * Null leaves out the avatar row and the username. Whether fields can be filled hangs on mode,
   * not on this.
   */
  member: TeamMember | null;
  /**
   * Its branchId has three states: undefined hides the branch field, null means all branches, and
   * a string is the id of one branch. Without platformAccess the switches are left out too.
   */
  form: StaffForm;
  /**
   * Shown at name, phone and email only; an error under another key would not be seen here.
   */
  errors: InviteErrors;
  roles: readonly RoleResponse[];
  /**
   * Closed branches stay in the choice, marked as closed, so a person who belongs to one still has
   * a matching option.
   */
  branches: readonly Branch[];
  /**
   * Gets only the fields that changed, and the caller has to merge them into the rest.
   */
  onChange: (changes: Partial<StaffForm>) => void;
}

export function UserDrawerFields(props: UserDrawerFieldsProps) {
  const { mode, member, form, errors, roles, branches, onChange } = props;
  const capabilities = useEditionCapabilities();
  const isInvite = mode === "invite";
  const isView = mode === "view";
  // Used twice: as the visible label and as the spoken name of the control.
  const statusLabel = translate("settings.users.colStatus");
  // Afterwards these are the person's own: to read and to copy, not to stop at.
  const fixed = isInvite ? undefined : { readOnly: true, tabIndex: -1 };
  // In a field that cannot be filled, an example reads as the person's own number.
  const example = (text: TextKey) => (isInvite ? translate(text) : undefined);

  // A phone number on file is shown even where the edition has no phone sign-in; without a number
  // the field then disappears. The branch select can only hold strings, so null becomes
  // ALL_BRANCHES_VALUE on the way in and turns back into null when picked. Status is blocked in
  // two layers: while inviting the whole field is dimmed and inert, while viewing only the control
  // is inert, so the value stays clearly readable.
  return (
    <>
      {member && (
        <div className="flex items-center gap-3">
          <Avatar name={member.name} />
          {capabilities.cloudFiles && (
            <Button variant="ghost" disabled title={translate("settings.users.drawer.photoLater")}>
              {translate("settings.users.drawer.changePhoto")}
            </Button>
          )}
        </div>
      )}
      <TextField
        label={translate("settings.users.drawer.name")}
        error={errors.name}
        value={form.name}
        maxLength={textLimit(InviteMemberSchema, "name")}
        {...fixed}
        placeholder={example("settings.users.drawer.namePlaceholder")}
        onChange={(name) => onChange({ name })}
        guide="settings.users.drawer-name"
      />
      {member?.username && (
        <TextField
          label={translate("settings.users.local.username")}
          mono
          value={member.username}
          readOnly
          tabIndex={-1}
        />
      )}
      {(capabilities.phoneAuth || form.phone) && (
        <FormField label={translate("settings.users.drawer.phone")} error={errors.phone}>
          {(field) => (
            <PhoneInput
              {...field}
              inputSize="md"
              value={form.phone}
              {...fixed}
              placeholder={example("auth.login.phonePlaceholder")}
              onChange={(event) => onChange({ phone: event.target.value })}
              guide="settings.users.drawer-mobile"
            />
          )}
        </FormField>
      )}
      <TextField
        label={translate("settings.users.drawer.email")}
        optionalNote={translate("common.optionalNote")}
        error={errors.email}
        type="email"
        value={form.email}
        {...fixed}
        placeholder={example("settings.users.drawer.emailPlaceholder")}
        onChange={(email) => onChange({ email })}
      />
      <RoleField
        roles={roles}
        value={form.roleId}
        onChange={(roleId) => onChange({ roleId })}
        hint={translate("settings.users.drawer.roleHint")}
        disabled={isView}
        guide="settings.users.drawer-role"
      />
      {form.branchId !== undefined && (
        <SelectField
          label={translate("settings.users.drawer.branch")}
          hint={translate("settings.users.drawer.branchHint")}
          value={form.branchId ?? ALL_BRANCHES_VALUE}
          disabled={isView}
          onChange={(picked) => onChange({ branchId: picked === ALL_BRANCHES_VALUE ? null : picked })}
          guide="settings.users.drawer-branch"
        >
          <option value={ALL_BRANCHES_VALUE}>{translate("settings.users.allBranches")}</option>
          {branches.map(({ id, name, isActive }) => (
            <option key={id} value={id}>
              {isActive ? name : `${name} · ${translate("settings.branches.closed")}`}
            </option>
          ))}
        </SelectField>
      )}
      {capabilities.phoneAuth && <LoginMethodToCome />}
      {capabilities.cloudSync && <PinToCome />}
      <Inert isInert={isInvite}>
        <FormField label={statusLabel}>
          {() => (
            <SegmentedControl
              ariaLabel={statusLabel}
              value={form.status}
              options={textOptions(["active", "inactive"] as const, "settings.users.status_")}
              onChange={(status) => onChange({ status })}
              inert={mode !== "edit"}
            />
          )}
        </FormField>
      </Inert>
      {form.platformAccess && (
        <PlatformAccessField access={form.platformAccess} disabled={isView} onChange={onChange} />
      )}
    </>
  );
}

/** Shown dimmed, and takes no keys. */
const Inert = ({ isInert = true, children }: { isInert?: boolean; children: ReactNode }) => (
  <div
    inert={isInert}
    aria-disabled={isInert || undefined}
    className={isInert ? "opacity-[0.38]" : undefined}
  >
    {children}
  </div>
);

/**
 * The select is uncontrolled and has no change handler, so nothing here reaches the form. Inert is
 * used without isInert, which then defaults to true.
 */
const LoginMethodToCome = () => (
  <Inert>
    <SelectField label={translate("settings.users.drawer.loginMethod")} disabled defaultValue="default">
      <Options of={LOGIN_METHODS} text={(method) => translate(`settings.users.drawer.login_${method}`)} />
    </SelectField>
  </Inert>
);

/**
 * Has neither a value nor a change handler, so it shows its placeholder and hands no digits on.
 */
const PinToCome = () => (
  <Inert>
    <TextField
      label={translate("settings.users.drawer.pin")}
      optionalNote={translate("settings.users.drawer.pinDigits")}
      hint={translate("settings.users.drawer.pinHint")}
      readOnly
      maxLength={6}
      placeholder={translate("settings.users.drawer.pinPlaceholder")}
    />
  </Inert>
);

interface PlatformAccessFieldProps {
  /**
   * Never undefined here: UserDrawerFields draws the switches only when the form has a
   * platformAccess.
   */
  access: NonNullable<StaffForm["platformAccess"]>;
  disabled: boolean;
  /**
   * Gets the complete set of flags on each switch, not just the one that was turned.
   */
  onChange: (changes: Pick<StaffForm, "platformAccess">) => void;
}

/** A flag that an older server left out counts as on. */
function PlatformAccessField({ access, disabled, onChange }: PlatformAccessFieldProps) {
  // The defaults go first so that given flags win. With { web: false }, web is off while desktop
  // and mobile take their defaults.
  const full = { ...DEFAULT_PLATFORM_ACCESS, ...access };
  // A switch sends a copy of full with its own flag replaced. The drawer merges changes at the top
  // level only, so a lone flag would push out the other two. Flags filled in from the defaults are
  // sent along as well.
  return (
    <fieldset className="flex flex-col gap-2">
      <legend className="pb-1 text-label font-medium text-ink-2">
        {translate("settings.users.drawer.access")}
      </legend>
      {PLATFORMS.map((platform) => (
        <ToggleSwitch
          key={platform}
          label={translate(`settings.users.drawer.access_${platform}`)}
          checked={full[platform]}
          disabled={disabled}
          onChange={(on) => onChange({ platformAccess: { ...full, [platform]: on } })}
        />
      ))}
      <p className="text-label text-ink-3">{translate("settings.users.drawer.accessHint")}</p>
    </fieldset>
  );
}
