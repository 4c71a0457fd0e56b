/*
 * Checks the branch input schemas and the GSTIN typing check by what they refuse or return. Most
 * cases go through refusals, which gives each issue as its path, a colon and the message, so the
 * expected lists pin the wording and the field that gets the blame. An empty list means that the
 * input passed.
 */
import { expect, test } from "vitest";
import {
  BranchSharingSchema,
  CreateBranchSchema,
  DEFAULT_BRANCH_SHARING,
  UpdateBranchSchema,
} from "./branches.ts";
import { isGstinMistyped } from "./gstin.ts";
import { ID, refusals } from "./refusals.fixture.ts";

const CHOOSE = "registrationId: Choose an existing GST registration or add a new one";
const TAKES_NONE = "newRegistration.gstin: A registered scheme needs a GSTIN; unregistered takes none";
/**
 * Lower case with spaces around it on purpose: the cases that accept it also show that the text is
 * trimmed and capitalised before the pattern is tried.
 */
const gstin = " 33abcde1234f1z5 ";

test.each([
  ["on a known registration", { registrationId: ID }, []],
  ["on a new one", { newRegistration: { gstin } }, []],
  ["on none", {}, [CHOOSE]],
  ["on both", { registrationId: ID, newRegistration: { gstin } }, [CHOOSE]],
  ["unregistered", { newRegistration: { scheme: "unregistered" } }, []],
  ["unregistered with a GSTIN", { newRegistration: { scheme: "unregistered", gstin } }, [TAKES_NONE]],
  ["registered without", { newRegistration: {} }, [TAKES_NONE]],
  [
    "with a wrong GSTIN",
    { newRegistration: { gstin: "33" } },
    ["newRegistration.gstin: Enter a valid 15-character GSTIN"],
  ],
  [
    "with a long code",
    { registrationId: ID, invoiceCode: "KBTN" },
    ["invoiceCode: Use 1–3 letters or digits"],
  ],
])("a branch %s", (_name, branch, expected) => {
  // The name is valid in every case, so a refusal can come only from the fields of the case
  // itself.
  expect(refusals(CreateBranchSchema, { name: "Kumbakonam", ...branch })).toEqual(expected);
});

test("codes are turned to capitals, and an edit fills nothing in", () => {
  expect(UpdateBranchSchema.parse({ invoiceCode: " kb " })).toEqual({ invoiceCode: "KB" });
});

test("a branch sets its own prices only for items that it shares", () => {
  const sharing = { ...DEFAULT_BRANCH_SHARING, itemPrice: "perBranch" };
  expect(refusals(BranchSharingSchema, sharing)).toEqual([]);
  // Only items differs from the accepted sharing above, so the refusal is due to the pair of
  // values and not to perBranch alone.
  expect(refusals(BranchSharingSchema, { ...sharing, items: "separate" })).toEqual([
    "itemPrice: Prices per branch need items shared by every branch",
  ]);
});

test("a GSTIN with one wrong character is told from a right one, an unfinished one is not judged", () => {
  // In turn: a right one, one with another last character, one with the digits 39 swapped to 93,
  // and one of only 14 characters.
  const typed = ["27AAPFU0939F1ZV", "27AAPFU0939F1ZW", "27AAPFU0993F1ZV", "27AAPFU0939F1Z"];
  expect(typed.map(isGstinMistyped)).toEqual([false, true, true, false]);
});
