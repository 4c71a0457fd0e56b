import type { GuideRow } from "./registry.ts";

export const notificationsGuides: GuideRow[] = [];
