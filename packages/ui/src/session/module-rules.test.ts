/*
 * Pins down which modules a shop has under given switches, and which module a permission depends
 * on.
 */
import { expect, test } from "vitest";
import { moduleEnabled, permissionModule } from "./module-rules.ts";

// The first row is off through its parent: commission is on, but the salespersons module it rests
// on is not.
test.each([
  [{ salespersonEnabled: false, commissionEnabled: true }, "commission", false],
  [{}, "commission", true],
  [{ purchasingEnabled: false }, "purchasing", false],
  [{ purchasingEnabled: false }, "suppliers", true],
  [{ accountingEnabled: false }, "reports", true],
  [{}, "gst_compliance", true],
  [{}, "toString", false],
  [{}, "", false],
])("with the switches %j the module %s is there: %s", (switches, key, there) => {
  expect(moduleEnabled(switches, key)).toBe(there);
});

test("a permission counts only with its module, if it has one", () => {
  const permissions = [
    "reports.view",
    "reports.export",
    "commission.pay",
    "billing.invoice.create",
    "users.view",
  ];
  // "billing" is always on and "users" is no module, so both give null.
  expect(permissions.map(permissionModule)).toEqual([null, "reports", "commission", null, null]);
});
