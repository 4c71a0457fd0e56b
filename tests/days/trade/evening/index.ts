import type { World } from "../world.ts";
import { checkAgreement } from "./agreement.ts";
import { checkAccounts } from "./ledgers.ts";
import { checkPapers, checkRung } from "./papers.ts";
import { checkBills, checkCustomers, checkSuppliers } from "./parties.ts";
import { checkGstReturns, checkStatements, checkTables } from "./reports.ts";
import { checkShelves, checkStockReport } from "./shelves.ts";

/** Holds everything that the shop says of itself against the plain sum. */
export async function checkEverything(world: World) {
  await checkAccounts(world);
  await checkCustomers(world);
  await checkSuppliers(world);
  await checkBills(world);
  checkRung(world);
  await checkPapers(world);
  await checkShelves(world);
  await checkStockReport(world);
  await checkStatements(world);
  await checkGstReturns(world);
  await checkTables(world);
  await checkAgreement(world);
}
