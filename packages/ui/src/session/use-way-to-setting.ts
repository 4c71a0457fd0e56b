import { useNavigate } from "react-router";
import { SETTINGS_PATHS } from "#ui/paths/settings.ts";
import { usePermission } from "./permissions.ts";

/** Leads to a setting by its label, where it glows; null for who may not change the shop's settings. */
export function useWayToSetting(): ((panel: string, label: string) => void) | null {
  const navigate = useNavigate();
  const canChange = usePermission("settings.global");
  if (!canChange) return null;
  return (panel, label) =>
    void navigate(SETTINGS_PATHS.panel(panel), { state: { setting: { panel, label } } });
}
