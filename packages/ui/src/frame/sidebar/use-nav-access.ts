import { useHasMultipleBranches } from "#ui/data/branches.ts";
import { useModuleChecker, useShopModules } from "#ui/session/modules.ts";
import { usePermissionChecker } from "#ui/session/permissions.ts";
import type { NavAccess } from "./nav-rules.ts";

export const useNavAccess = (): NavAccess => ({
  can: usePermissionChecker(),
  modules: useShopModules(),
  moduleOk: useModuleChecker(),
  multiBranch: useHasMultipleBranches(),
});
