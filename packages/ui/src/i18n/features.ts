/** Notice for a switched-off module. */
export const features = {
  unavailable: "This feature is not on for your shop.",
};
