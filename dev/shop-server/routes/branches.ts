/*
 * Serves a shop's branches, its GST registrations, the settings for which lists the branches
 * share, and the invoice series of each branch. A branch points to a registration and a series
 * points to a branch, so a new branch first makes or finds its registration. Invoice codes and
 * series prefixes meet in one check for twin numbers, which is handed the rows as they would stand
 * after the change and runs before the branch or series itself is written. The sharing settings
 * are one object on the shop, set along with the second branch or through their own route.
 */
import { randomUUID } from "node:crypto";
import type { z } from "zod";
import {
  type BranchList,
  CreateBranchSchema,
  CreateGstRegistrationSchema,
  type GstRegistration,
  UpdateBranchSchema,
  UpdateBranchSharingSchema,
  UpdateGstRegistrationSchema,
} from "#shared/commerce/branches.ts";
import {
  CreateInvoiceSeriesSchema,
  InvoiceSeriesSchema,
  MAX_INVOICE_SERIES_PER_BRANCH,
  UpdateInvoiceSeriesSchema,
} from "#shared/commerce/invoice-series.ts";
import { gstStateName } from "#shared/documents/gst-states.ts";
import { type Call, checked } from "../call.ts";
import { collection, named, refuseTwin } from "../engine.ts";
import { conflict } from "../refusal.ts";
import { route } from "../router.ts";
import type { Shop } from "../store.ts";
import type { Table } from "../table.ts";
import { refuseTwinNumbers } from "../trade/twin-numbers.ts";

/**
 * The lock is worked out on each read and not stored: with one branch it is false, with two it is
 * true.
 */
const branchList = ({ shop }: Call): BranchList => ({
  branches: shop.branches.all(),
  registrations: shop.registrations.all(),
  sharing: shop.sharing,
  sharingLocked: shop.branches.size > 1,
});

/**
 * Used by the registration route and by a new branch that brings its own registration. Fields left
 * out are stored as null, and a state that was sent wins over the one worked out from the GSTIN.
 */
function register(shop: Shop, given: z.output<typeof CreateGstRegistrationSchema>): GstRegistration {
  const { gstin = null, state = null, gstFrom = null, compositionRate = null, scheme } = given;
  refuseTwin(shop.registrations, null, "gstin", gstin);
  return shop.registrations.put({
    id: randomUUID(),
    gstin,
    state: state ?? gstStateName(gstin),
    gstFrom,
    compositionRate,
    scheme,
    isActive: true,
  });
}

/** Where each branch has its own list, what is there when the second one comes is the first one's. */
function keepForFirst({ sharing, items, customers, suppliers }: Shop, ownerBranchId: string): void {
  // The cast is needed because TypeScript can't prove that a literal fits Partial of a generic
  // row.
  const keep = <Row extends { id: string; ownerBranchId?: string | null }>(table: Table<Row>) => {
    for (const { id } of table.all()) table.change(id, { ownerBranchId } as Partial<Row>);
  };
  // Reads the sharing settings from the shop, so the caller must store the new ones first. A
  // shared list is left without an owner.
  if (sharing.items === "separate") keep(items);
  if (sharing.customers === "separate") keep(customers);
  if (sharing.suppliers === "separate") keep(suppliers);
}

export const branchRoutes = [
  route("GET /branches", "shop", branchList),
  route("POST /branches", "branches.manage", (call) => {
    const { newRegistration, registrationId, sharing, invoiceCode, ...input } = call.read(CreateBranchSchema);
    const { shop } = call;
    call.refuseOtherBranch(null);
    // A new registration wins when an id is sent as well.
    const registration = newRegistration
      ? register(shop, newRegistration)
      : shop.registrations.find(registrationId ?? "");
    // The id is made before the row is stored, so that the planned branch can stand among the
    // existing ones in the number check.
    const id = randomUUID();
    const numbered = { id, registrationId: registration.id, invoiceCode: invoiceCode ?? null };
    refuseTwinNumbers(call, { branches: [...shop.branches.all(), numbered] });
    const [first] = shop.branches.all();
    // Runs before the new branch is put, so a size of 1 means the second branch is on its way.
    // Sharing sent with the first or the third branch has no effect here.
    if (sharing && first && shop.branches.size === 1) {
      shop.sharing = sharing;
      keepForFirst(shop, first.id);
    }
    // The code follows the number of branches: with one there, the new one is B2. Values from the
    // input are spread after the defaults, so they win over them.
    return shop.branches.put({
      id,
      code: `B${shop.branches.size + 1}`,
      invoiceCode: invoiceCode ?? null,
      registrationId: registration.id,
      isActive: true,
      numberMode: "counter_offline",
      ...named(input),
      name: input.name,
      isTrading: input.isTrading,
    });
  }),
  route("PATCH /branches/{id}", "branches.manage", (call) => {
    const { shop } = call;
    const known = shop.branches.find(call.param("id"));
    call.refuseOtherBranch(known.id);
    const input = call.read(UpdateBranchSchema);
    // The default steps in only when the code was not sent; an explicit null passes through and
    // clears it.
    const { invoiceCode = known.invoiceCode } = input;
    // The branch is swapped for its changed copy, so it isn't compared with its own old code.
    const numbered = shop.branches.all().map((one) => (one.id === known.id ? { ...one, invoiceCode } : one));
    refuseTwinNumbers(call, { branches: numbered });
    // Closed branches don't count: with two branches of which one is closed, the other has to stay
    // open.
    const others = shop.branches.all().filter((branch) => branch.isActive && branch.id !== known.id);
    if (input.isActive === false && others.length === 0)
      throw conflict("The last open branch can't be closed");
    return shop.branches.change(known.id, named(input));
  }),
  route("PUT /branches/sharing", "branches.manage", (call) => {
    call.refuseOtherBranch(null);
    call.shop.sharing = { ...call.shop.sharing, ...call.read(UpdateBranchSharingSchema) };
    return branchList(call);
  }),
  route("POST /gst-registrations", "branches.manage", (call) => {
    call.refuseOtherBranch(null);
    return register(call.shop, call.read(CreateGstRegistrationSchema));
  }),
  route("PATCH /gst-registrations/{id}", "branches.manage", (call) => {
    const { registrations } = call.shop;
    const known = registrations.find(call.param("id"));
    // Several branches can share one registration, so the caller is checked against each branch
    // that uses it.
    for (const { id, registrationId } of call.shop.branches.all())
      if (registrationId === known.id) call.refuseOtherBranch(id);
    const registration = { ...known, ...named(call.read(UpdateGstRegistrationSchema)) };
    refuseTwin(registrations, known, "gstin", registration.gstin);
    const { gstin, state, ...rest } = registration;
    // What must fit together is the whole registration, not the part that was sent.
    checked(CreateGstRegistrationSchema, { ...rest, gstin: gstin ?? undefined, state: state ?? undefined });
    // Stored after the checks, on the merged row, so a refused change leaves the old registration
    // in place.
    registrations.put(registration);
    // Counters hold the registration with the branch.
    for (const branch of call.shop.branches.all()) {
      if (branch.registrationId === registration.id) call.shop.branches.touch(branch.id);
    }
    return registration;
  }),

  ...collection({
    path: "/invoice-series",
    table: (shop) => shop.invoiceSeries,
    record: InvoiceSeriesSchema,
    create: CreateInvoiceSeriesSchema,
    update: UpdateInvoiceSeriesSchema,
    access: { view: "shop", create: "branches.manage", edit: "branches.manage" },
    list: { under: "series" },
    workOut(call, input, known) {
      const { shop } = call;
      // On an edit the checks go by the branch the series already belongs to, not by the input.
      const branchId = known?.branchId ?? String(input.branchId);
      call.refuseOtherBranch(branchId);
      const others = shop.invoiceSeries
        .all()
        .filter((own) => own.branchId === branchId && own.id !== known?.id);
      // Nothing filters on state, so retired series count towards the limit too.
      if (!known && others.length >= MAX_INVOICE_SERIES_PER_BRANCH)
        throw conflict("This branch has five series already");
      if (!known && others.some((own) => own.prefix === input.prefix))
        throw conflict("Another series has this prefix");
      if (!known) {
        const added = { branchId, prefix: String(input.prefix) };
        // The prefix test above looks within one branch; this one is given the series of the whole
        // shop.
        refuseTwinNumbers(call, { series: [...shop.invoiceSeries.all(), added] });
      }
      // Keeps one default in a branch: making B the default clears A. It comes after the refusals,
      // so a refused request leaves A as it was.
      if (input.isDefault) {
        for (const other of others)
          if (other.isDefault) shop.invoiceSeries.change(other.id, { isDefault: false });
      }
      return {};
    },
    beforeRemove(call, series) {
      call.refuseOtherBranch(series.branchId);
      if (series.used) throw conflict("This series has numbered invoices; retire it instead");
    },
  }),
];
