import type { MeResponse } from "#shared/session/session.ts";
import { MODULES_SETTINGS_DEFAULTS } from "#shared/settings/modules.ts";
import { errorText, isForbiddenError } from "#ui/api/errors.ts";
import { translate } from "#ui/i18n/translate.ts";
import { HOME_PATHS } from "#ui/paths/session.ts";
import { leftScreen } from "./left-screen.ts";
import { useMe } from "./me.ts";
import { moduleEnabled, permissionModule } from "./module-rules.ts";

type Session = MeResponse | null | undefined;

/** What a role may do counts only while the shop has the module for it. */
export function isPermitted(session: Session, permission: string): boolean {
  if (!session?.permissions.includes(permission)) return false;
  const module = permissionModule(permission);
  return module === null || moduleEnabled(session.modules ?? MODULES_SETTINGS_DEFAULTS, module);
}

export const homePathOf = (session: Session) =>
  isPermitted(session, "reports.view") ? HOME_PATHS.owner : HOME_PATHS.shift;

/** Whoever comes back goes on where they were; everybody else begins at their home. */
export function startPathOf(session: Session): string {
  const left = leftScreen();
  return left && left.userId === session?.user.id ? left.path : homePathOf(session);
}

/** For screens that ask for many rights. */
export function usePermissionChecker(): (permission: string) => boolean {
  const session = useMe().data;
  return (permission) => isPermitted(session, permission);
}

export const usePermission = (permission: string) => isPermitted(useMe().data, permission);

/** Rights that others are of no use without: there a role may look complete, and a refusal says which one it lacks. */
const RIGHTS_TO_READ = {
  "billing.view": "features.rights.bills",
  "inventory.view": "features.rights.items",
} as const;

/** What the first of these rights is called that the person lacks. */
export function useLackingRight(rights: readonly string[]): string | null {
  const may = usePermissionChecker();
  const lacking = Object.entries(RIGHTS_TO_READ).find(([right]) => rights.includes(right) && !may(right));
  return lacking ? translate(lacking[1]) : null;
}

/** What a screen shows for a failure to read what needs this right. */
export function useReadFailure(right: keyof typeof RIGHTS_TO_READ): (error: unknown) => string {
  const name = useLackingRight([right]);
  return (error) =>
    name && isForbiddenError(error) ? translate("features.missingRight", { right: name }) : errorText(error);
}

export const useHomePath = () => homePathOf(useMe().data);
