import { useHasMultipleBranches } from "#ui/data/branches.ts";
import { useModuleChecker } from "#ui/session/modules.ts";
import { usePermissionChecker } from "#ui/session/permissions.ts";
import { usePlaceChecker } from "#ui/session/places.ts";
import type { NavAccess } from "./nav-rules.ts";

export function useNavAccess(): NavAccess {
  const whyClosed = usePlaceChecker();
  return {
    mayOpen: (path) => whyClosed(path) === null,
    can: usePermissionChecker(),
    hasModule: useModuleChecker(),
    multiBranch: useHasMultipleBranches(),
  };
}
