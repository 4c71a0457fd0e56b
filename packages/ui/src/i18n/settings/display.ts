/**
 * Texts for app size and the offline bar. The web wording adds Shift because browsers keep plain
 * Ctrl/Cmd with + or − for their own zoom.
 */
export const displaySettings = {
  sizeDescDesktop: "How large the app is drawn here. Ctrl/Cmd with + or − also changes it.",
  sizeDescWeb: "How large the app is drawn here. Ctrl/Cmd+Shift with + or − also changes it.",
  resetDesc: "Back to 100%.",
  offlineNotice: "Show the offline bar",
  billingSidebarSection: "Sidebar while billing",
};
