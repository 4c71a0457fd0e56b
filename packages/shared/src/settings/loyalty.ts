/*
 * Defines the loyalty programme's settings and defaults, and the shapes in which its entries,
 * members, summary and bill quotes are exchanged. Settings may have gaps, while the rules sent
 * with a summary must be complete. Points are whole numbers throughout, and money is text in the
 * form of LoyaltyAmount, so the two are not mixed up by type.
 */
import { z } from "zod";
import { integerFromText, Uuid } from "#shared/commerce/fields.ts";
import { BoolFlag } from "#shared/money/text-forms.ts";
import type { WithDefaults } from "./defaults.ts";

export const LOYALTY_EARNING_METHODS = ["per_amount", "percent_of_bill"] as const;
export const LOYALTY_ROUNDINGS = ["down", "nearest"] as const;
export const LOYALTY_EARN_BASES = ["pre_gst", "bill_total"] as const;
/**
 * The type tells why points moved, not in which direction. Since the balance is the plain sum of
 * the entries, the direction has to be in the sign of their points.
 */
export const LOYALTY_TXN_TYPES = [
  "earn",
  "redeem",
  "expire",
  "adjust",
  "reverse",
  "restore",
  "unredeem",
] as const;
export type LoyaltyTxnType = (typeof LOYALTY_TXN_TYPES)[number];

/**
 * Money stays text, which avoids the rounding of binary fractions. "50", "50.00" and "-12.5" pass;
 * "12.345", ".5" and "1,000" fail. The form is not normalised, so "50" and "50.00" are equal
 * amounts but different strings.
 */
export const LoyaltyAmount = z
  .string()
  .regex(/^-?\d{1,10}(\.\d{1,2})?$/, "Amount must be a number with up to 2 decimals");

/**
 * The threshold is text and has to be compared as an amount: as strings, "10000" would sort before
 * "5000". A multiplier below 1 is refused, so a tier cannot lower what a customer earns.
 */
export const LoyaltyTierSchema = z.object({
  id: z.string().min(1).max(40),
  name: z.string().trim().min(1).max(40),
  colour: z
    .string()
    .regex(/^#[0-9a-fA-F]{6}$/, "Colour must be a 6-digit hex value")
    .optional(),
  minLifetimeSpend: LoyaltyAmount,
  earnMultiplier: z.number().min(1).max(20),
});
export type LoyaltyTier = z.infer<typeof LoyaltyTierSchema>;

/**
 * Sets only the upper bound. Each use adds its own lower one: 1 where zero would make no sense as
 * a unit, 0 where zero is a valid setting. Used bare, it would accept negative numbers.
 */
const points = z.int().max(1_000_000);

/**
 * Every key may be absent, and a gap is not filled by parsing. Both earnPerAmount and earnPercent
 * can be stored at once, so switching earningMethod need not discard the value of the other.
 */
export const LoyaltySettingsSchema = z
  .object({
    enabled: z.boolean(),
    programName: z.string().trim().max(60),
    pointName: z.string().trim().max(20),
    earningMethod: z.enum(LOYALTY_EARNING_METHODS),
    earnPerAmount: points.min(1),
    earnPercent: z.number().min(0.5).max(100),
    /** 0 caps nothing; so it is with `maxRedeemPercent`. */
    capPointsPerBill: points.min(0),
    rounding: z.enum(LOYALTY_ROUNDINGS),
    earnBase: z.enum(LOYALTY_EARN_BASES),
    reverseOnReturn: z.boolean(),
    redeemBlockPoints: points.min(1),
    redeemBlockValue: LoyaltyAmount,
    redeemInBlocks: z.boolean(),
    minRedeemPoints: points.min(0),
    maxRedeemPercent: z.int().min(0).max(100),
    expiryMonths: z.int().min(0).max(120),
    tiers: z.array(LoyaltyTierSchema).max(10),
  })
  .partial();
export type LoyaltySettings = z.infer<typeof LoyaltySettingsSchema>;

/**
 * All keys need a value here, so a new setting without a default fails to compile. The tiers stand
 * in rising order of minLifetimeSpend, and the first begins at "0", so a customer who has spent
 * nothing already meets its threshold.
 */
export const LOYALTY_SETTINGS_DEFAULTS: WithDefaults<LoyaltySettings> = {
  enabled: false,
  programName: "Rewards",
  pointName: "point",
  earningMethod: "per_amount",
  earnPerAmount: 100,
  earnPercent: 2,
  capPointsPerBill: 500,
  rounding: "down",
  earnBase: "pre_gst",
  reverseOnReturn: true,
  redeemBlockPoints: 100,
  redeemBlockValue: "50.00",
  redeemInBlocks: false,
  minRedeemPoints: 100,
  maxRedeemPercent: 20,
  expiryMonths: 12,
  tiers: [
    { id: "bronze", name: "Bronze", colour: "#cd7f32", minLifetimeSpend: "0", earnMultiplier: 1 },
    { id: "silver", name: "Silver", colour: "#adb5bd", minLifetimeSpend: "10000", earnMultiplier: 1.5 },
    { id: "gold", name: "Gold", colour: "#ffd700", minLifetimeSpend: "50000", earnMultiplier: 2 },
  ],
};

/** One entry of a customer's points; the balance is the plain sum of them. */
export const LoyaltyTransactionSchema = z.object({
  id: Uuid,
  customerId: Uuid,
  customerName: z.string(),
  type: z.enum(LOYALTY_TXN_TYPES),
  points: z.int(),
  billId: Uuid.nullable(),
  billNumber: z.string().nullable(),
  amount: LoyaltyAmount.nullable(),
  note: z.string().nullable(),
  createdAt: z.string(),
});
export type LoyaltyTransaction = z.infer<typeof LoyaltyTransactionSchema>;

/**
 * A change may be positive or negative, such as 50 or -50, but not zero. The note is mandatory and
 * is trimmed first, so spaces alone do not count as one.
 */
export const LoyaltyAdjustSchema = z.object({
  customerId: Uuid,
  points: z.int().refine((change) => change !== 0, "An adjustment of zero points does nothing"),
  note: z.string().trim().min(1).max(200),
  idempotencyKey: Uuid.optional(),
});

/**
 * The tier fields are nullable one by one, so the schema itself does not promise that they are
 * null together. Points and lifetimeEarned are separate figures.
 */
export const LoyaltyMemberSchema = z.object({
  customerId: Uuid,
  customerName: z.string(),
  phone: z.string().nullable(),
  points: z.int(),
  lifetimeEarned: z.int(),
  lifetimeSpend: LoyaltyAmount,
  tierId: z.string().nullable(),
  tierName: z.string().nullable(),
  tierColour: z.string().nullable(),
  lastActivityAt: z.string().nullable(),
});
export type LoyaltyMember = z.infer<typeof LoyaltyMemberSchema>;

/**
 * All filters are optional, and an empty query is valid. The limit is bounded to between 1 and 200
 * when given; no default page size is set here.
 */
export const LoyaltyMembersQuerySchema = z
  .object({
    search: z.string().trim().max(120),
    tierId: z.string().max(40),
    cursor: z.string(),
    limit: integerFromText(1, 200),
    withTotal: BoolFlag,
  })
  .partial();
export type LoyaltyMembersQuery = z.infer<typeof LoyaltyMembersQuerySchema>;

/**
 * Nothing is optional, unlike in the settings these fields come from by name. Settings with gaps
 * must be completed from the defaults before they fit.
 */
export const LoyaltyRulesSchema = z.object({
  earningMethod: z.enum(LOYALTY_EARNING_METHODS),
  earnPerAmount: z.int(),
  earnPercent: z.number(),
  redeemBlockPoints: z.int(),
  redeemBlockValue: LoyaltyAmount,
  expiryMonths: z.int(),
  pointName: z.string(),
});
export type LoyaltyRules = z.infer<typeof LoyaltyRulesSchema>;

/**
 * Counts of points are whole numbers, whereas liabilityValue and redeemedValue are money in text
 * form. Each entry of tierCounts carries its own name and colour, so a reader need not look up the
 * tier in the settings.
 */
export const LoyaltySummarySchema = z.object({
  rules: LoyaltyRulesSchema,
  pointsOutstanding: z.int(),
  liabilityValue: LoyaltyAmount,
  pointsIssued: z.int(),
  pointsIssuedPrevious: z.int(),
  pointsRedeemed: z.int(),
  redeemedValue: LoyaltyAmount,
  activeMembers: z.int(),
  redeemedThisMonth: z.int(),
  tierCounts: z.array(
    z.object({
      tierId: z.string(),
      tierName: z.string(),
      colour: z.string().nullable(),
      count: z.int(),
    }),
  ),
});
export type LoyaltySummary = z.infer<typeof LoyaltySummarySchema>;

/** What a bill being composed would earn, and how much of it may be paid in points. */
export const LoyaltyQuoteSchema = z.object({
  enabled: z.boolean(),
  programName: z.string(),
  pointName: z.string(),
  earns: z.int(),
  balance: z.int().nullable(),
  tierName: z.string().nullable(),
  earnMultiplier: z.number(),
  redeemablePoints: z.int(),
  redeemableValue: LoyaltyAmount,
  redeemBlockPoints: z.int().optional(),
  redeemBlockValue: LoyaltyAmount.optional(),
  redeemInBlocks: z.boolean().optional(),
  minRedeemPoints: z.int().optional(),
});
/**
 * The balance and tier name can be null, but their keys must be present. The last four fields may
 * be missing altogether, so a reader has to handle undefined for them.
 */
export type LoyaltyQuote = z.infer<typeof LoyaltyQuoteSchema>;
