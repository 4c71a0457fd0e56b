/** Gate shown when this version is too old for the server. */
export const upgrade = {
  title: "This app is out of date",
  body: "The shop’s server no longer supports this version of {appName}. Install the latest version to carry on - nothing you have entered is lost.",
  manual: "This computer cannot update itself. Download the latest version and install it over this one.",
  updateNow: "Update now",
  updateNowNote: "{appName} downloads the new version and reopens on it.",
  downloading: "Downloading the update. {appName} reopens when it is ready…",
  download: "Download the latest version",
};
