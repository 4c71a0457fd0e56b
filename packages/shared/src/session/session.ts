import { z } from "zod";
import { ModulesSettingsSchema } from "#shared/settings/modules.ts";
import { SecuritySettingsSchema } from "#shared/settings/security.ts";

/** Who is signed in, where they work and what they may do. */
export const MeResponseSchema = z.object({
  user: z.object({
    id: z.string(),
    name: z.string(),
    phone: z.string().nullable(),
    email: z.string().nullable(),
    username: z.string().nullable(),
    /** A sign-up by phone creates none: the one-time code is the credential. */
    hasPassword: z.boolean(),
  }),
  tenantId: z.string().nullable(),
  organizationId: z.string().nullable(),
  roleId: z.string().nullable(),
  roleName: z.string().nullable(),
  branchIds: z.array(z.string()),
  permissions: z.array(z.string()),
  /** These two travel with every session: a cashier needs them and may not read the shop's settings. */
  modules: ModulesSettingsSchema,
  security: SecuritySettingsSchema,
});
export type MeResponse = z.infer<typeof MeResponseSchema>;
