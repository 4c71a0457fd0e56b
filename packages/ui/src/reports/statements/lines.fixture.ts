import type { StatementNode } from "#shared/reports/statements.ts";

/** A line of a statement of which a test says only what it is about. */
export const statementLine = (name: string, more: Partial<StatementNode> = {}): StatementNode => ({
  key: name,
  kind: "account",
  accountId: null,
  code: null,
  name,
  computed: null,
  parentKey: null,
  depth: 0,
  rate: null,
  ...more,
});
