/*
 * Checks account codes as text, trimmed before the digits are counted.
 */
import { z } from "zod";

export const AccountCodeSchema = z
  .string()
  .trim()
  .regex(/^\d{4,8}$/, "must be a numeric account code of 4 to 8 digits");
