/*
 * Reads the list of print templates and the HTML preview of one of them, kept fresh for one and
 * for five minutes, and offers the write that picks the default.
 */
import { useQuery } from "@tanstack/react-query";
import type { TemplateDocType } from "#shared/templates/definition.ts";
import { api } from "#ui/api/endpoints.ts";
import { useWrite } from "#ui/data/writes.ts";
import { TEMPLATE_QUERY_KEYS } from "./keys.ts";

export const useTemplateList = () =>
  useQuery({
    queryKey: TEMPLATE_QUERY_KEYS.list,
    queryFn: () => api.templates.list(),
    staleTime: 60_000,
  });

/** A layout filled with sample data. */
export const useTemplatePreview = (id: string | null, docType: TemplateDocType) =>
  useQuery({
    queryKey: TEMPLATE_QUERY_KEYS.preview(id ?? "none", docType),
    // The fallback is there for the type: `enabled` holds the query back while the id is null.
    queryFn: () => api.templates.preview(id ?? "", { docType, format: "html" }),
    staleTime: 300_000,
    enabled: id !== null,
  });

export const useSetDefaultTemplate = () => useWrite(api.templates.setDefault, "settings");
