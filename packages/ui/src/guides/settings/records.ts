/*
 * Supplies the help text for settings panels that manage lists of records. Groups of rows are
 * spread one after another into a single flat array, each under its own id prefix. Price tiers,
 * addresses and devices pass that prefix as a plain string; the posting rules pass an object,
 * because their id, accounting.rules, and their screen, settings-accounting, are named separately.
 * Control names need to be unique only within a prefix, which is why add, rename and row can turn
 * up in more than one group.
 */
import { type Control, type GuideRow, type GuideType, guidesOf } from "../registry.ts";

/**
 * Builds the row for one field of the address form, with "modal-" before its name. The type falls
 * back to input, which suits all the fields but one: addressField("state", "State", "select")
 * gives modal-state as a select, while addressField("city", "City") gives modal-city as an input.
 * The address name has its own row below, since its sentence is about searching and not about
 * filling a field; calling this with "name" would repeat modal-name. The Control return type keeps
 * the array a fixed row of four values, where plain inference would widen it to a list of strings.
 */
const addressField = (name: string, label: string, type: GuideType = "input"): Control => [`modal-${name}`, type, label, "Filled into the address field of the same name."];

/** Panels that keep a list of records: price tiers, saved addresses, devices, posting rules. */
export const recordSettingsGuides: GuideRow[] = [
  ...guidesOf("settings.price-tiers", [
    ["add", "button", "Add price tier", "A rate list under which items can carry their own price."],
    ["edit-modal", "modal", "Price tier", "Names a tier."],
    ["status", "select", "Tier status", "A tier that is off is no longer offered. Its prices stay."],
    ["rename", "button", "Rename price tier", "Issued invoices keep the old name."],
    ["delete", "button", "Delete price tier", "Asks first. Retail and the default tier cannot be deleted."],
    ["delete-modal", "modal", "Delete price tier", "Says how many item prices go with it."],
  ]),
  ...guidesOf("settings.saved-addresses", [
    ["add", "button", "Add address", "Keeps an address to fill documents from."],
    ["search", "input", "Search addresses", "Finds addresses by name or phone."],
    ["row", "panel", "Saved address", "An address that documents can be filled from."],
    ["edit", "button", "Edit address", "Documents that were filled from it keep what they say."],
    ["delete", "button", "Delete address", "Asks first."],
    ["delete-confirm", "modal", "Delete address", "Documents that were filled from it keep what they say."],
    ["modal", "modal", "Saved address", "Adds or changes an address."],
    ["modal-name", "input", "Address name", "What the address is searched by."],
    addressField("line1", "Address 1"),
    addressField("line2", "Address 2"),
    addressField("area", "Area"),
    addressField("city", "City"),
    addressField("state", "State", "select"),
    addressField("pincode", "PIN code"),
    addressField("phone", "Phone"),
    addressField("gstin", "GSTIN"),
    ["modal-custom-name", "input", "Field name", "The name of a field of your own."],
    ["modal-custom-value", "input", "Field value", "What the field of your own holds."],
    ["modal-custom-remove", "button", "Remove field", "Takes a field of your own away."],
    ["modal-custom-add", "button", "Add field", "Adds a field of your own, such as a transporter ID."],
    ["modal-discard", "button", "Discard address", "Closes without saving."],
    ["modal-save", "button", "Save address", "Offers the address in documents at once."],
  ]),
  ...guidesOf("settings.devices", [
    ["type-filter", "select", "Device type", "Shows only counters, phones or browsers."],
    ["status-filter", "select", "Device status", "A revoked device keeps its row, as the record of which machine held a counter code."],
    ["rename", "button", "Rename device", "The counter code is not affected: it never changes for the life of the device."],
    ["revoke", "button", "Revoke device", "Stops a machine from billing, for good. Asks first."],
    ["revoke-modal", "modal", "Revoke device", "Says what happens to the machine’s bills and counter code."],
    ["rename-modal", "modal", "Rename device", "What the shop calls the machine."],
  ]),
  ...guidesOf({ id: "accounting.rules", screen: "settings-accounting" }, [
    ["rate-ledgers", "button", "Show ledgers rate-wise", "Shows Sales and GST split by rate - Sales @18% Local, Output CGST @9% - in the trial balance and statements, for all past entries too. Nothing is reposted and no total changes."],
    ["rate-split", "button", "Split by", "By rate and supply, or by rate alone."],
    ["rate-returns", "button", "Returns", "In the ledger of the sale, or in their own."],
    ["row", "table", "Posting rule", "One kind of automatic entry and its account."],
    ["account-select", "select", "Posting account", "Point this entry at another account of the same kind. A GST entry can only move to another account of its own head."],
  ]),
];
