import { BILLING_SIDEBAR_GUIDE_IDS } from "#ui/data/billing-sidebar.ts";
import { type GuideRow, guide, guidesOf } from "../registry.ts";

/** What is kept on this computer alone: its printers and how it shows things. */
export const counterSettingsGuides: GuideRow[] = [
  ...guidesOf("settings.printer", [
    ["paper", "select", "Paper", "The paper in this printer. It decides what the printer can be used for."],
    ["use-for", "select", "Use for", "Each use has one printer on this computer. Choosing another printer moves the use to it."],
    ["test", "button", "Test printer", "Prints a test page on this printer."],
    ["refresh", "button", "Refresh", "Asks this computer for its printers again."],
    ["add-network", "button", "Add network printer", "Adds a receipt printer that is reached over the shop's network by its IP address. Printers installed on this computer are listed by themselves."],
    ["edit", "button", "Edit network printer", "Changes a network printer's name, address, port or roll."],
    ["remove", "button", "Remove printer", "Takes the printer, and what it was used for, from this computer's list."],
    ["network-modal", "modal", "Network printer", "Name, address, port and paper roll of a receipt printer on the network."],
    ["host", "input", "Printer address", "The IP address on the printer's own self-test page."],
    ["port", "input", "Port", "9100 on nearly every receipt printer."],
    ["page-silent", "input", "Print documents without asking", "{appName} prints on the chosen printer at once. Off asks for the printer each time. Holds for this computer."],
  ]),
  ...guidesOf("settings.display", [
    ["scale-stepper", "input", "Display size", "Makes everything larger or smaller on this computer."],
    ["reset-btn", "button", "Reset display size", "Goes back to 100%."],
    ["offline-notice", "input", "Show the offline bar", "Tells when THIS device works from older data. Other tills keep their own setting."],
  ]),
  ...Object.values(BILLING_SIDEBAR_GUIDE_IDS).map((screen) => guide(`settings.display.billing-sidebar-${screen}`, "input", `Sidebar while billing - ${screen}`, "Keeps the side menu open on this screen, on this computer. On by default.")),
  guide("settings.shortcuts.search", "input", "Search shortcuts", "Finds a shortcut by its keys or by what it does."),
];
