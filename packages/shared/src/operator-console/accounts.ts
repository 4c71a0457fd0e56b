/*
 * Describes the requests and answers by which the operator console handles shops, their tags, the
 * people in them and the installers. Request schemas cap lengths and list sizes, while answers
 * mainly check shape and keep many times as plain text. Larger answers spread the shape of smaller
 * ones, so a field added to OpsAccountSchema also becomes required in OpsAccountDetailSchema.
 * Where an answer field is nullable, null passes but a missing key does not.
 */
import { z } from "zod";
import { trimmed, Uuid } from "#shared/commerce/fields.ts";
import { EditionSchema } from "#shared/server/build-settings.ts";
import { ClientSurfaceSchema } from "#shared/server/headers.ts";
import { Count, filled, pagedQueryFields } from "./fields.ts";

/**
 * The literal tuple feeds both the enum and its type, so a colour added here is accepted wherever
 * OpsTagColorSchema is used.
 */
export const OPS_TAG_COLORS = ["slate", "blue", "green", "amber", "red", "purple", "teal", "pink"] as const;
export const OpsTagColorSchema = z.enum(OPS_TAG_COLORS);
export const OPS_TAG_NAME_MAX = 40;
export const OPS_TAG_DESCRIPTION_MAX = 160;

/** As an account carries it. */
export const OpsAccountTagSchema = z.object({
  id: Uuid,
  name: z.string(),
  /** Null for a tag that the staff made. */
  systemKey: z.string().nullable(),
  color: OpsTagColorSchema.nullable(),
});

export const OpsTagSchema = z.object({
  ...OpsAccountTagSchema.shape,
  accounts: Count,
  description: z.string().nullable(),
});

/**
 * The name is trimmed before its length is checked: blanks alone fail with "Enter a name", and 40
 * letters with blanks around them still pass. Colour and description may be null or left out.
 */
export const CreateOpsTagSchema = z.object({
  name: filled(OPS_TAG_NAME_MAX, "Enter a name"),
  color: OpsTagColorSchema.nullish(),
  description: trimmed(OPS_TAG_DESCRIPTION_MAX).nullish(),
});
/**
 * Each key may be left out, but a name that is sent still has to be filled. A null colour stays
 * null after parsing and a missing one stays missing, so the two can be told apart.
 */
export const UpdateOpsTagSchema = CreateOpsTagSchema.partial();

/**
 * One action applies to 1 to 200 shops. An id that is listed twice passes and stays twice in the
 * parsed list.
 */
export const OpsTagAssignSchema = z.object({
  action: z.enum(["add", "remove"]),
  tenantIds: z.array(Uuid).min(1).max(200),
});
export const OpsTagAssignResultSchema = z.object({ changed: Count });

export const ACCOUNT_STATUSES = ["active", "suspended", "closed"] as const;
export const AccountStatusSchema = z.enum(ACCOUNT_STATUSES);

/** A shop that uses the system. */
export const OpsAccountSchema = z.object({
  tenantId: Uuid,
  name: z.string(),
  slug: z.string().nullable(),
  edition: EditionSchema,
  status: AccountStatusSchema,
  tags: z.array(OpsAccountTagSchema),
  userCount: Count,
  deviceCount: Count,
  /** To the shop's customers. */
  messagesSent: Count,
  lastSeenAt: z.string().nullable(),
  createdAt: z.string(),
});

export const OPS_ACCOUNT_SORTS = ["created", "name", "users", "lastSeen"] as const;
/**
 * Parsing an empty query yields sort "created", direction "desc", limit 25 and withTotal false, so
 * the reader of a parsed query needs no fallbacks for these.
 */
export const OpsAccountListQuerySchema = z.object({
  search: trimmed(120).optional(),
  edition: EditionSchema.optional(),
  tagId: Uuid.optional(),
  sort: z.enum(OPS_ACCOUNT_SORTS).default("created"),
  ...pagedQueryFields,
});

/** Null for a person whom nobody has seen since this is written down. */
const lastActiveFields = {
  lastActiveAt: z.string().nullable(),
  lastActiveSurface: ClientSurfaceSchema.nullable(),
};
/**
 * Spread into both the users of a shop and the people across shops. Each of the three can be null,
 * so a display has to cope with a person who has none of them.
 */
const personFields = {
  name: z.string().nullable(),
  email: z.string().nullable(),
  phone: z.string().nullable(),
};

export const OpsAccountUserSchema = z.object({
  userId: z.string(),
  ...personFields,
  /** In this shop. */
  role: z.string(),
  ...lastActiveFields,
  createdAt: z.string(),
});

export const OpsAccountDocumentSchema = z.object({
  templateId: Uuid,
  templateName: z.string(),
  docType: z.string(),
  medium: z.string(),
  scope: z.enum(["global", "custom"]),
  isDefault: z.boolean(),
  /** Set when the shop chose the template itself. */
  pinnedAt: z.string().nullable(),
  assignedAt: z.string(),
});

export const OpsAccountDetailSchema = z.object({
  ...OpsAccountSchema.shape,
  gstin: z.string().nullable(),
  city: z.string().nullable(),
  /** The GST code of the shop's state. */
  state: z.string().nullable(),
  users: z.array(OpsAccountUserSchema),
  documents: z.array(OpsAccountDocumentSchema),
});

export const OpsUserMembershipSchema = z.object({
  /** Null while the shop was never fully set up. */
  tenantId: Uuid.nullable(),
  organizationId: z.string(),
  organizationName: z.string(),
  role: z.string(),
  joinedAt: z.string(),
});

/** A person, who may belong to several shops. */
export const OpsUserSchema = z.object({
  id: z.string(),
  ...personFields,
  emailVerified: z.boolean(),
  membershipCount: Count,
  /** The oldest membership first. */
  shops: z.array(z.object({ tenantId: Uuid.nullable(), name: z.string() })),
  ...lastActiveFields,
  createdAt: z.string(),
});

export const OpsUserDetailSchema = z.object({
  ...OpsUserSchema.shape,
  memberships: z.array(OpsUserMembershipSchema),
  sessions: z.array(
    z.object({
      id: z.string(),
      ipAddress: z.string().nullable(),
      userAgent: z.string().nullable(),
      createdAt: z.string(),
      expiresAt: z.string(),
    }),
  ),
});

/**
 * People have their own sort words: "created" and "name" work for accounts but are refused here.
 */
export const OPS_USER_SORTS = ["joined", "lastActive"] as const;
export const OpsUserListQuerySchema = z.object({
  search: trimmed(120).optional(),
  tenantId: Uuid.optional(),
  sort: z.enum(OPS_USER_SORTS).default("joined"),
  ...pagedQueryFields,
});

export const INSTALLER_KINDS = ["server", "counter"] as const;
export const InstallerKindSchema = z.enum(INSTALLER_KINDS);

/**
 * The schema does not tie the nullable fields to `available`; a reader has to check each of them
 * for null as well.
 */
export const OpsInstallerSchema = z.object({
  kind: InstallerKindSchema,
  fileName: z.string().nullable(),
  version: z.string().nullable(),
  sizeBytes: z.int().nullable(),
  publishedAt: z.iso.datetime({ offset: true }).nullable(),
  available: z.boolean(),
});

export const OpsInstallersSchema = z.object({
  /** False where installer files have no place to lie. */
  configured: z.boolean(),
  /** "staging" or "production" */
  channel: z.string(),
  /** How long a link to an installer works. */
  linkMinutes: z.int(),
  installers: z.array(OpsInstallerSchema),
});

export const OpsInstallerLinkRequestSchema = z.object({ note: trimmed(200).optional() });
/**
 * The expiry must be a full ISO time with "Z" or an offset such as "+05:30"; a time without a zone
 * is refused, since it would not name one moment.
 */
export const OpsInstallerLinkSchema = z.object({
  url: z.url(),
  expiresAt: z.iso.datetime({ offset: true }),
});
