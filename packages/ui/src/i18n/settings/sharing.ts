/**
 * Hints for shared links and messages; estimate links stop at three months.
 */
export const sharingSettings = {
  expiryDesc_estimate: "How long a shared estimate link works - at most 3 months.",
  messageHint: "Without {link}, the link goes on its own line. Automatic sends use our message.",
  showMessageDesc: "Off sends the message below as is.",
};
