import type { z } from "zod";
import { MoneyAccountBundleSchema } from "#shared/accounting/money-accounts.ts";
import {
  ALL_BRANCHES,
  BRANCH_HEADER,
  CLIENT_SURFACE_HEADER,
  type ClientSurface,
  ClientSurfaceSchema,
} from "#shared/server/headers.ts";
import { type SettingsBundle, settingsBundleFrom } from "#shared/settings/registry.ts";
import type { Member, Person, Session } from "./people.ts";
import { forbidden, invalid, Refusal } from "./refusal.ts";
import type { Practice, Shop } from "./store.ts";
import type { Switches } from "./switches.ts";

/** What every request meets besides the shop's data. */
export interface Frame {
  practice: Practice;
  switches: Switches;
  /** The newest one-time code by phone number. */
  codes: Map<string, string>;
  origin: string;
  say: (line: string) => void;
}

interface Incoming {
  params: Record<string, string>;
  query: Record<string, string>;
  headers: Record<string, string | string[] | undefined>;
  body: unknown;
  session: Session | undefined;
  now?: Date;
}

export const NOT_ON_THIS_DEVICE = "You may not work on this kind of device";

/** One request, with everything that its answer may need. */
export class Call {
  readonly frame: Frame;
  readonly query: Record<string, string>;
  readonly body: unknown;
  readonly now: Date;
  /** Set-Cookie texts for the reply. */
  readonly cookies: string[] = [];
  session: Session | undefined;
  readonly #params: Record<string, string>;
  readonly #headers: Incoming["headers"];

  constructor(frame: Frame, incoming: Incoming) {
    this.frame = frame;
    this.#params = incoming.params;
    this.query = incoming.query;
    this.#headers = incoming.headers;
    this.body = incoming.body;
    this.session = incoming.session;
    this.now = incoming.now ?? new Date();
  }

  get practice(): Practice {
    return this.frame.practice;
  }

  get time(): string {
    return this.now.toISOString();
  }

  param(name: string): string {
    return this.#params[name] ?? "";
  }

  header(name: string): string | undefined {
    const value = this.#headers[name];
    return Array.isArray(value) ? value[0] : value;
  }

  /** The body, checked with the record that the counter uses too. */
  read<Schema extends z.ZodType>(schema: Schema): z.output<Schema> {
    return checked(schema, this.body);
  }

  filters<Schema extends z.ZodType>(schema: Schema): z.output<Schema> {
    return checked(schema, this.query);
  }

  get person(): Person {
    const person = this.practice.people.get(this.session?.personId);
    if (!person) throw new Refusal(401, "UNAUTHORIZED", "Sign in to continue");
    return person;
  }

  get shop(): Shop {
    const shop = this.practice.shops.get(this.session?.tenantId ?? "");
    if (shop) return shop;
    // Throws when nobody is signed in, which is another answer than having no shop.
    void this.person;
    throw forbidden("You don't belong to a shop yet");
  }

  /** What kind of device asks. */
  get surface(): ClientSurface {
    return ClientSurfaceSchema.catch("desktop").parse(this.header(CLIENT_SURFACE_HEADER));
  }

  get member(): Member {
    const member = this.shop.members.get(this.person.id);
    if (member?.status !== "active") throw forbidden("You no longer work in this shop");
    if (!member.platformAccess[this.surface]) throw forbidden(NOT_ON_THIS_DEVICE);
    return member;
  }

  get settings(): SettingsBundle {
    return settingsOf(this.shop);
  }

  may(permission: string): boolean {
    return this.shop.roles.get(this.member.roleId)?.permissionKeys.includes(permission) ?? false;
  }

  /** A customer's documents, for whoever may see what he does elsewhere; else those of the own branches. */
  get customerBranches(): string[] {
    return this.may("customers.activity.cross_branch") ? this.partyBranches : this.viewedBranches;
  }

  refuseWithout(permission: string): void {
    if (!this.may(permission)) throw forbidden("You don't have permission to do this");
  }

  /** Whose records this person sees: those of a branch that was closed stay in every figure. */
  get ownBranches(): string[] {
    return branchesOf(this.shop, this.member).map(({ id }) => id);
  }

  /** What lists show: the branch asked for, or every branch of the person. */
  get viewedBranches(): string[] {
    const asked = this.header(BRANCH_HEADER);
    if (!asked || asked === ALL_BRANCHES) return this.ownBranches;
    if (!this.ownBranches.includes(asked)) throw forbidden("You don't work at that branch");
    return [asked];
  }

  /** Those of the viewed branches. */
  inView<Row extends { branchId: string }>(rows: readonly Row[]): Row[] {
    const branches = this.viewedBranches;
    return rows.filter(({ branchId }) => branches.includes(branchId));
  }

  /** A customer or a supplier deals with the whole shop, also where this person doesn't work. */
  get partyBranches(): string[] {
    const isWhole = (this.header(BRANCH_HEADER) ?? ALL_BRANCHES) === ALL_BRANCHES;
    return isWhole ? this.shop.branches.all().map(({ id }) => id) : this.viewedBranches;
  }

  /** Whoever works at one branch changes nothing of another, nor what several have in common: null. */
  refuseOtherBranch(branchId: string | null | undefined): void {
    const own = this.member.branchId;
    if (own && branchId !== own) throw forbidden("This belongs to another branch");
  }

  /** Where a write lands. */
  get branchId(): string {
    const branch = this.viewedBranches.find((id) => this.shop.branches.get(id)?.isActive);
    if (!branch) throw forbidden("You don't work at any open branch");
    return branch;
  }
}

const bundles = new WeakMap<Shop, { revision: string; bundle: SettingsBundle }>();

export function settingsOf(shop: Shop): SettingsBundle {
  const revision = `${shop.settings.revision} ${shop.moneyAccounts.revision}`;
  const known = bundles.get(shop);
  if (known?.revision === revision) return known.bundle;
  const stored = Object.fromEntries(shop.settings.all().map(({ key, value }) => [key, value]));
  const accounts = shop.moneyAccounts.all().map((account) => MoneyAccountBundleSchema.parse(account));
  const bundle = settingsBundleFrom(stored, shop.slug, null, accounts);
  bundles.set(shop, { revision, bundle });
  return bundle;
}

const branchesOf = (shop: Shop, { branchId }: Member) =>
  shop.branches.all().filter(({ id }) => !branchId || branchId === id);

/** Where somebody works. */
export const openBranchesOf = (shop: Shop, member: Member) =>
  branchesOf(shop, member).flatMap(({ id, isActive }) => (isActive ? id : []));

export function checked<Schema extends z.ZodType>(schema: Schema, value: unknown): z.output<Schema> {
  const result = schema.safeParse(value);
  if (result.success) return result.data;
  const [issue] = result.error.issues;
  const message = issue?.message ?? "not as expected";
  const field = issue?.path.join(".");
  // "Enter a valid 15-character GSTIN" says itself what it is about; "must be a number" does not.
  const isSentence = /^[A-Z][^:]*$/.test(message);
  throw invalid(field && !isSentence ? `${field}: ${message}` : message);
}
