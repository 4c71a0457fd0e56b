/** Who is signed in. */
export const meQueryKey = ["me"] as const;
