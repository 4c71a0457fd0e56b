import { queryOptions, useQuery } from "@tanstack/react-query";
import { DEFAULT_PRINTER_CONFIG } from "#shared/printing/config.ts";
import { usePlatform } from "#ui/platform/context.tsx";
import type { Platform } from "#ui/platform/platform.ts";
import { PRINT_QUERY_KEYS } from "./keys.ts";

/** Read once; whoever stores another configuration refreshes it. */
export const printerConfigQuery = (print: Platform["print"]) =>
  queryOptions({
    queryKey: PRINT_QUERY_KEYS.printerConfig,
    queryFn: async () => (print.supported ? print.getConfig() : DEFAULT_PRINTER_CONFIG),
    staleTime: Number.POSITIVE_INFINITY,
  });

export const usePrinterConfig = () => useQuery(printerConfigQuery(usePlatform().print));
