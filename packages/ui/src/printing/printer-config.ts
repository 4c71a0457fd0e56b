import { queryOptions, useQuery } from "@tanstack/react-query";
import { DEFAULT_PRINTER_CONFIG, type SystemPrinter } from "#shared/printing/config.ts";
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

/** The printers that this computer lists; one that cannot list them has none. */
export function useSystemPrinters() {
  const { print } = usePlatform();
  return useQuery({
    queryKey: [...PRINT_QUERY_KEYS.all, "system-printers"],
    queryFn: () => print.listPrinters().catch((): SystemPrinter[] => []),
    gcTime: 0,
    staleTime: 0,
  });
}
