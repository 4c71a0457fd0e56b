/**
 * Holds the schema of the local SQLite file as a list of steps, each a piece of SQL under a key
 * made of a number and a name. The texts are put together when the module loads, and two helpers
 * write out what several tables share. The list at the end turns the keys into records, and
 * migrateLocalDb runs those whose number the file has not recorded, in the order in which they
 * stand here. Later steps alter, rebuild or read the tables of earlier ones, so a new file goes
 * through them from the first on.
 */
export interface Migration {
  /**
   * The identity of a step: schema_migrations has it as primary key, and migrateLocalDb looks for
   * exactly this number, not for the highest one. Gaps do no harm, as between 7 and 10, and a step
   * with a lower number than those recorded would still run. A number must not be used twice. On a
   * new file both steps would be pending, and the second would fail on the primary key and be
   * rolled back; on a file that has the number recorded, a further step under it would be skipped
   * without a word.
   */
  version: number;
  /**
   * Written to schema_migrations beside the number and compared with nothing. A step whose name is
   * changed here does not run again, and a file that has run it keeps the name from that day, so
   * two counters may show different names for the same number. To tell whether a file has a step,
   * ask for the version.
   */
  name: string;
  sql: string;
}

// A migration that has run on a counter never runs there again: change the schema by adding one at the end.
// Ids and times (ISO, UTC) are text, money, quantities and rates decimal text, flags 0 or 1, structures JSON text.

/** What stands on the lines of every kind of document since its first version. */
const linesOf = (documents: string, table: string, key: string, further = "") => `CREATE TABLE ${table} (
      id TEXT PRIMARY KEY,
      ${key} TEXT NOT NULL REFERENCES ${documents} (id) ON DELETE CASCADE,
      item_id TEXT,
      name TEXT NOT NULL,
      quantity TEXT NOT NULL,
      uom TEXT NOT NULL,
      base_quantity TEXT NOT NULL,
      uom_factor TEXT NOT NULL DEFAULT '1',
      unit_price TEXT NOT NULL,
      discount TEXT NOT NULL DEFAULT '0.00',
      gst_rate TEXT NOT NULL,
      gst_type TEXT NOT NULL,
      ${further}
      tax_amount TEXT NOT NULL,
      line_total TEXT NOT NULL,
      line_no INTEGER NOT NULL
    );`;

/** The same change of the counter's own bills and of the mirrored ones. */
const ofBothBills = (change: (bill: "bill" | "mirror_bill") => string) =>
  change("bill") + change("mirror_bill");

/**
 * The order of writing is the order of running. JavaScript keeps it for keys like these, but would
 * put a key of digits alone, such as "48", ahead of them. The order counts: step 12 gives
 * local_series its document_type, step 19 renames financial_year to period_key, and step 32 reads
 * both, where a next_seq of 8 becomes a printed_seq of 7. A change to linesOf reaches new files
 * only. Step 18 therefore adds bill_discount_share by ALTER TABLE, and it fills after_tax_discount
 * from discount_amount, as upsertBills does for rows without that field.
 */
const MIGRATIONS = {
  "1 mirror_outbox_cursors": `
    CREATE TABLE schema_migrations (
      version INTEGER PRIMARY KEY,
      name TEXT NOT NULL,
      applied_at TEXT NOT NULL
    );
    CREATE TABLE meta (
      key TEXT PRIMARY KEY,
      value TEXT NOT NULL
    );
    CREATE TABLE sync_state (
      table_name TEXT PRIMARY KEY,
      cursor TEXT,
      last_pull_at TEXT,
      last_full_pull_at TEXT
    );

    CREATE TABLE items (
      id TEXT PRIMARY KEY,
      name TEXT NOT NULL,
      alias_code TEXT,
      barcode TEXT,
      hsn_code TEXT,
      uom TEXT NOT NULL,
      selling_price TEXT NOT NULL,
      mrp TEXT,
      min_selling_price TEXT,
      gst_rate TEXT NOT NULL,
      gst_type TEXT NOT NULL,
      item_type TEXT,
      category_id TEXT,
      status TEXT NOT NULL DEFAULT 'active',
      updated_at TEXT NOT NULL,
      deleted_at TEXT
    );
    CREATE INDEX items_name_idx ON items (name);
    CREATE INDEX items_barcode_idx ON items (barcode) WHERE barcode IS NOT NULL;
    CREATE INDEX items_alias_idx ON items (alias_code) WHERE alias_code IS NOT NULL;

    CREATE TABLE customers (
      id TEXT PRIMARY KEY,
      name TEXT NOT NULL,
      phone TEXT,
      dues_balance TEXT NOT NULL DEFAULT '0.00',
      local_origin INTEGER NOT NULL DEFAULT 0,
      updated_at TEXT NOT NULL,
      deleted_at TEXT
    );
    CREATE INDEX customers_phone_idx ON customers (phone) WHERE phone IS NOT NULL;

    CREATE TABLE settings (
      key TEXT PRIMARY KEY,
      value TEXT NOT NULL,
      updated_at TEXT NOT NULL
    );

    CREATE TABLE users (
      id TEXT PRIMARY KEY,
      name TEXT NOT NULL,
      pin_hash TEXT,
      pin_updated_at TEXT,
      failed_attempts INTEGER NOT NULL DEFAULT 0,
      locked_until TEXT,
      updated_at TEXT NOT NULL,
      deleted_at TEXT
    );

    CREATE TABLE stock_hints (
      item_id TEXT PRIMARY KEY REFERENCES items (id) ON DELETE CASCADE,
      qty_hint TEXT NOT NULL,
      updated_at TEXT NOT NULL
    );

    CREATE TABLE bills (
      id TEXT PRIMARY KEY,
      number TEXT NOT NULL,
      series_code TEXT NOT NULL,
      financial_year TEXT NOT NULL,
      seq INTEGER NOT NULL,
      doc_type TEXT NOT NULL DEFAULT 'invoice',
      customer_id TEXT,
      customer_name TEXT,
      subtotal TEXT NOT NULL,
      discount_amount TEXT NOT NULL DEFAULT '0.00',
      tax_amount TEXT NOT NULL,
      round_off TEXT NOT NULL DEFAULT '0.00',
      total TEXT NOT NULL,
      status TEXT NOT NULL,
      created_at_client TEXT NOT NULL,
      created_at TEXT,
      finalized_at TEXT,
      synced_at TEXT,
      idempotency_key TEXT NOT NULL UNIQUE
    );
    CREATE INDEX bills_created_idx ON bills (created_at_client);
    CREATE INDEX bills_unsynced_idx ON bills (synced_at) WHERE synced_at IS NULL;

    ${linesOf("bills", "bill_items", "bill_id")}
    CREATE INDEX bill_items_bill_idx ON bill_items (bill_id);

    CREATE TABLE payments (
      id TEXT PRIMARY KEY,
      bill_id TEXT REFERENCES bills (id) ON DELETE CASCADE,
      customer_id TEXT,
      mode TEXT NOT NULL,
      amount TEXT NOT NULL,
      reference TEXT,
      created_at_client TEXT NOT NULL,
      synced_at TEXT,
      idempotency_key TEXT NOT NULL UNIQUE
    );
    CREATE INDEX payments_unsynced_idx ON payments (synced_at) WHERE synced_at IS NULL;

    CREATE TABLE outbox (
      id TEXT PRIMARY KEY,
      sort_key INTEGER NOT NULL,
      idempotency_key TEXT NOT NULL UNIQUE,
      method TEXT NOT NULL,
      url TEXT NOT NULL,
      body TEXT,
      status TEXT NOT NULL DEFAULT 'pending'
        CHECK (status IN ('pending', 'sending', 'done', 'quarantined')),
      attempts INTEGER NOT NULL DEFAULT 0,
      next_attempt_at TEXT,
      last_error TEXT,
      depends_on TEXT REFERENCES outbox (id) ON DELETE SET NULL,
      created_at TEXT NOT NULL
    );
    CREATE INDEX outbox_queue_idx ON outbox (status, sort_key);
    CREATE UNIQUE INDEX outbox_sort_key_uq ON outbox (sort_key);
  `,
  "2 settings_keyed_by_server_id": `
    DROP TABLE settings;
    CREATE TABLE settings (
      id TEXT PRIMARY KEY,
      scope TEXT NOT NULL,
      scope_id TEXT NOT NULL DEFAULT '',
      key TEXT NOT NULL,
      value TEXT NOT NULL,
      updated_at TEXT NOT NULL
    );
    CREATE UNIQUE INDEX settings_scope_key_uq ON settings (scope, scope_id, key);
  `,
  "3 outbox_entity_pointer": `
    ALTER TABLE outbox ADD COLUMN entity_table TEXT;
    ALTER TABLE outbox ADD COLUMN entity_id TEXT;
  `,
  "4 local_document_series": `
    CREATE TABLE local_series (
      series_code TEXT NOT NULL,
      financial_year TEXT NOT NULL,
      next_seq INTEGER NOT NULL,
      PRIMARY KEY (series_code, financial_year)
    );
  `,
  "5 user_permissions": `
    ALTER TABLE users ADD COLUMN permissions TEXT NOT NULL DEFAULT '[]';
    ALTER TABLE users ADD COLUMN role_name TEXT;
    ALTER TABLE users ADD COLUMN branch_ids TEXT NOT NULL DEFAULT '[]';
  `,
  "6 price_tiers": `
    CREATE TABLE price_tiers (
      id TEXT PRIMARY KEY,
      name TEXT NOT NULL,
      is_default INTEGER NOT NULL DEFAULT 0,
      updated_at TEXT NOT NULL,
      deleted_at TEXT
    );
    CREATE TABLE item_prices (
      item_id TEXT NOT NULL,
      tier_id TEXT NOT NULL,
      price TEXT NOT NULL,
      updated_at TEXT NOT NULL,
      PRIMARY KEY (item_id, tier_id)
    );
    CREATE INDEX item_prices_tier_idx ON item_prices (tier_id);
    ALTER TABLE customers ADD COLUMN default_price_tier_id TEXT;
  `,
  "7 device_session_tokens": `
    CREATE TABLE device_tokens (
      user_id TEXT PRIMARY KEY,
      token TEXT NOT NULL,
      expires_at TEXT NOT NULL,
      updated_at TEXT NOT NULL
    );
  `,
  "10 local_origin_customers": `
    ALTER TABLE customers ADD COLUMN idempotency_key TEXT;
    ALTER TABLE customers ADD COLUMN synced_at TEXT;
    ALTER TABLE customers ADD COLUMN server_id TEXT;
    CREATE UNIQUE INDEX customers_idempotency_uq ON customers (idempotency_key)
      WHERE idempotency_key IS NOT NULL;
  `,
  "11 mirror_bills": `
    CREATE TABLE mirror_bills (
      id TEXT PRIMARY KEY,
      updated_at TEXT NOT NULL,
      number TEXT,
      series_code TEXT,
      financial_year TEXT,
      seq INTEGER,
      status TEXT NOT NULL,
      customer_id TEXT,
      customer_name TEXT,
      customer_phone TEXT,
      subtotal TEXT NOT NULL,
      discount_amount TEXT NOT NULL DEFAULT '0.00',
      tax_amount TEXT NOT NULL,
      round_off TEXT NOT NULL DEFAULT '0.00',
      total TEXT NOT NULL,
      amount_paid TEXT NOT NULL DEFAULT '0.00',
      invoice_date TEXT,
      finalized_at TEXT,
      created_at TEXT NOT NULL,
      voided_at TEXT,
      void_reason TEXT,
      restored_at TEXT,
      billed_by_name TEXT
    );
    CREATE INDEX mirror_bills_created_idx ON mirror_bills (created_at);
    CREATE INDEX mirror_bills_number_idx ON mirror_bills (number) WHERE number IS NOT NULL;
    CREATE INDEX mirror_bills_customer_idx ON mirror_bills (customer_id) WHERE customer_id IS NOT NULL;

    ${linesOf("mirror_bills", "mirror_bill_items", "bill_id")}
    CREATE INDEX mirror_bill_items_bill_idx ON mirror_bill_items (bill_id);
  `,
  "12 local_series_document_type": `
    CREATE TABLE local_series_new (
      series_code TEXT NOT NULL,
      financial_year TEXT NOT NULL,
      document_type TEXT NOT NULL,
      next_seq INTEGER NOT NULL,
      PRIMARY KEY (series_code, financial_year, document_type)
    );
    INSERT INTO local_series_new (series_code, financial_year, document_type, next_seq)
      SELECT series_code, financial_year, 'invoice', next_seq FROM local_series;
    DROP TABLE local_series;
    ALTER TABLE local_series_new RENAME TO local_series;
  `,
  "13 local_estimates": `
    CREATE TABLE local_estimates (
      id TEXT PRIMARY KEY,
      idempotency_key TEXT NOT NULL UNIQUE,
      number TEXT NOT NULL,
      series_code TEXT NOT NULL,
      financial_year TEXT NOT NULL,
      seq INTEGER NOT NULL,
      customer_id TEXT,
      customer_name TEXT,
      customer_phone TEXT,
      salesperson_id TEXT,
      salesperson_name TEXT,
      notes TEXT,
      estimate_date TEXT NOT NULL,
      valid_till TEXT,
      subtotal TEXT NOT NULL,
      discount_amount TEXT NOT NULL DEFAULT '0.00',
      tax_amount TEXT NOT NULL,
      round_off TEXT NOT NULL DEFAULT '0.00',
      total TEXT NOT NULL,
      created_at_client TEXT NOT NULL,
      synced_at TEXT
    );
    CREATE INDEX local_estimates_created_idx ON local_estimates (created_at_client);
    CREATE INDEX local_estimates_number_idx ON local_estimates (number);

    ${linesOf("local_estimates", "local_estimate_items", "estimate_id", "taxable_value TEXT NOT NULL,")}
    CREATE INDEX local_estimate_items_estimate_idx ON local_estimate_items (estimate_id);
  `,
  "14 customer_identity_fields": `
    ALTER TABLE customers ADD COLUMN gstin TEXT;
    ALTER TABLE customers ADD COLUMN billing_address TEXT;
    ALTER TABLE customers ADD COLUMN state TEXT;
  `,
  "16 customer_default_payment_mode": "ALTER TABLE customers ADD COLUMN default_payment_mode TEXT;",
  "17 print_templates": `
    CREATE TABLE templates (
      id TEXT PRIMARY KEY,
      updated_at TEXT NOT NULL,
      doc_type TEXT NOT NULL,
      medium TEXT NOT NULL,
      template_id TEXT NOT NULL,
      name TEXT NOT NULL,
      definition TEXT NOT NULL,
      preset_id TEXT,
      preset_name TEXT,
      preset_definition TEXT,
      fallback_reason TEXT
    );
  `,
  "18 discount_tax": ofBothBills(
    (bill) => `
    ALTER TABLE ${bill}s ADD COLUMN after_tax_discount TEXT NOT NULL DEFAULT '0.00';
    ALTER TABLE ${bill}s ADD COLUMN discount_after_tax INTEGER NOT NULL DEFAULT 0;
    UPDATE ${bill}s SET after_tax_discount = discount_amount;
    ALTER TABLE ${bill}_items ADD COLUMN bill_discount_share TEXT NOT NULL DEFAULT '0.00';
  `,
  ),
  "19 series_period_key": "ALTER TABLE local_series RENAME COLUMN financial_year TO period_key;",
  "20 branches": `
    CREATE TABLE IF NOT EXISTS branches (
      id TEXT PRIMARY KEY,
      name TEXT NOT NULL,
      code TEXT NOT NULL,
      invoice_code TEXT,
      is_trading INTEGER NOT NULL,
      is_active INTEGER NOT NULL,
      registration_id TEXT NOT NULL,
      gstin TEXT,
      scheme TEXT NOT NULL,
      state TEXT,
      updated_at TEXT NOT NULL
    );
  `,
  "21 saved_addresses": `
    CREATE TABLE IF NOT EXISTS saved_addresses (
      id TEXT PRIMARY KEY,
      name TEXT NOT NULL,
      phone TEXT,
      parts TEXT NOT NULL,
      updated_at TEXT NOT NULL
    );
    CREATE INDEX IF NOT EXISTS saved_addresses_name_idx ON saved_addresses (name);
  `,
  "22 branch_number_mode":
    "ALTER TABLE branches ADD COLUMN number_mode TEXT NOT NULL DEFAULT 'counter_always';",
  "23 invoice_series": `
    CREATE TABLE IF NOT EXISTS invoice_series (
      id TEXT PRIMARY KEY,
      branch_id TEXT NOT NULL,
      prefix TEXT NOT NULL,
      name TEXT NOT NULL,
      is_default INTEGER NOT NULL,
      retired INTEGER NOT NULL,
      updated_at TEXT NOT NULL
    );
  `,
  "24 bill_invoice_series": `
    ALTER TABLE mirror_bills ADD COLUMN invoice_series_id TEXT;
    ALTER TABLE bills ADD COLUMN invoice_series_id TEXT;
  `,
  "25 tax_policy": `
    ALTER TABLE branches ADD COLUMN gst_from TEXT;
    ALTER TABLE mirror_bills ADD COLUMN tax_policy TEXT;
    ALTER TABLE mirror_bills ADD COLUMN supply_kind TEXT;
    ALTER TABLE bills ADD COLUMN tax_policy TEXT;
    ALTER TABLE bills ADD COLUMN supply_kind TEXT;
  `,
  "26 tax_category": "ALTER TABLE items ADD COLUMN tax_category TEXT;",
  "27 money_accounts": `
    CREATE TABLE IF NOT EXISTS money_accounts (
      id TEXT PRIMARY KEY,
      kind TEXT NOT NULL,
      code TEXT NOT NULL,
      name TEXT NOT NULL,
      bank_name TEXT,
      account_name TEXT,
      account_number TEXT,
      ifsc TEXT,
      bank_account_type TEXT,
      upi_id TEXT,
      show_on_invoice INTEGER NOT NULL,
      is_invoice_default INTEGER NOT NULL,
      branch_id TEXT,
      is_active INTEGER NOT NULL,
      is_system INTEGER NOT NULL,
      updated_at TEXT NOT NULL
    );
  `,
  "28 loyalty_redemption": ofBothBills(
    (bill) => `
    ALTER TABLE ${bill}s ADD COLUMN points_redeemed INTEGER NOT NULL DEFAULT 0;
    ALTER TABLE ${bill}s ADD COLUMN points_discount TEXT NOT NULL DEFAULT '0.00';
    ALTER TABLE ${bill}_items ADD COLUMN points_share TEXT NOT NULL DEFAULT '0.00';
  `,
  ),
  // Holds every column that the search reads, so that 50,000 items are matched without touching their rows.
  "29 item_search": `
    CREATE INDEX items_search_idx ON items (name, alias_code, barcode, status, deleted_at);
    DROP INDEX items_name_idx;
  `,
  // Without it, each bill that is purged searches every payment.
  "30 payments_by_bill": "CREATE INDEX payments_bill_idx ON payments (bill_id);",
  // A bill waits for its estimate and for its customer. The code is the server's when it refused the document.
  "31 outbox_reasons": `
    ALTER TABLE outbox ADD COLUMN depends_on_customer TEXT REFERENCES outbox (id) ON DELETE SET NULL;
    ALTER TABLE outbox ADD COLUMN refused_with TEXT;
  `,
  // What was printed here, and how far the server knows the series to have run: the next pull brings that anew.
  "32 series_marks": `
    CREATE TABLE series_marks (
      series_code TEXT NOT NULL,
      period_key TEXT NOT NULL,
      document_type TEXT NOT NULL,
      printed_seq INTEGER NOT NULL DEFAULT 0,
      server_next_seq INTEGER NOT NULL DEFAULT 1,
      PRIMARY KEY (series_code, period_key, document_type)
    );
    INSERT INTO series_marks (series_code, period_key, document_type, printed_seq)
      SELECT series_code, period_key, document_type, next_seq - 1 FROM local_series;
    DELETE FROM sync_state WHERE table_name = 'series';
  `,
  "33 sold_lines": `
    CREATE TABLE sold_lines (
      line_id TEXT NOT NULL,
      document_type TEXT NOT NULL,
      document_id TEXT NOT NULL,
      number TEXT NOT NULL,
      PRIMARY KEY (line_id, document_type)
    );
    CREATE INDEX outbox_entity_idx ON outbox (entity_id);
  `,
  "34 billed_estimates": "ALTER TABLE local_estimates ADD COLUMN converted_bill_id TEXT;",
  // Of items that are here already, too: the next pull brings them all.
  "35 display_name": `
    ALTER TABLE items ADD COLUMN display_name TEXT;
    UPDATE sync_state SET cursor = NULL WHERE table_name = 'items';
  `,
  // A counter may come to another shop with documents that only the former one can book.
  "36 former_shop": `
    ALTER TABLE outbox ADD COLUMN former_tenant_id TEXT;
    ALTER TABLE outbox ADD COLUMN former_shop TEXT;
  `,
  "37 password_proofs": "CREATE TABLE password_proofs (user_id TEXT PRIMARY KEY, proof TEXT NOT NULL);",
  // The name that receipts print is typed to find an item, too.
  "38 search_by_display_name": `
    DROP INDEX items_search_idx;
    CREATE INDEX items_search_idx ON items (name, alias_code, barcode, display_name, status, deleted_at);
  `,
  "39 whole_papers": `
    CREATE TABLE kept_bills (bill_id TEXT PRIMARY KEY, body TEXT NOT NULL, kept_at TEXT NOT NULL);
    ALTER TABLE items ADD COLUMN print_note TEXT;
    UPDATE sync_state SET cursor = NULL WHERE table_name = 'items';
  `,
  // Known also where the shop allows no copy of its staff list: they say which server is the shop's.
  "40 managers": `
    CREATE TABLE managers (
      id TEXT PRIMARY KEY,
      tenant_id TEXT NOT NULL,
      name TEXT NOT NULL,
      failed_attempts INTEGER NOT NULL DEFAULT 0,
      locked_until TEXT
    );
  `,
  "41 own_numbers": `
    CREATE TABLE own_numbers (document_id TEXT PRIMARY KEY, number TEXT NOT NULL, given_at TEXT NOT NULL);
  `,
  // As the server last showed it here: it may have been changed since it was made.
  "42 shown_estimates": "ALTER TABLE local_estimates ADD COLUMN shown TEXT;",
  "43 twin_bills":
    "CREATE TABLE twin_bills (id TEXT NOT NULL, other_id TEXT NOT NULL, PRIMARY KEY (id, other_id));",
  // Each pull from the beginning has a number of its own, and the last row of a page tells whether the next one goes on from it.
  "44 restored_server": `
    CREATE TABLE doubtful_rows (
      table_name TEXT NOT NULL,
      id TEXT NOT NULL,
      PRIMARY KEY (table_name, id)
    ) WITHOUT ROWID;
    ALTER TABLE sync_state ADD COLUMN pull_id INTEGER NOT NULL DEFAULT 0;
    ALTER TABLE sync_state ADD COLUMN last_row_at TEXT;
  `,
  "45 kept_answers": "CREATE TABLE kept_answers (path TEXT PRIMARY KEY, data TEXT NOT NULL);",
  // What a bill left unpaid is in its customer's balance when that has come again after its delivery.
  "46 unread_debts": `
    ALTER TABLE bills ADD COLUMN is_in_dues INTEGER NOT NULL DEFAULT 0;
    UPDATE bills SET is_in_dues = 1 WHERE synced_at IS NOT NULL;
    CREATE INDEX bills_unread_debts_idx ON bills (customer_id) WHERE is_in_dues = 0;
  `,
  // What was handed in again is not, each time that the server does not list it, once more.
  "47 handed_in_again": "ALTER TABLE series_marks ADD COLUMN handed_in_from INTEGER;",
};

/**
 * Worked out once, when the module loads, and not sorted by number: migrateLocalDb filters this
 * list and runs what is left as it stands. On a new file every step is pending, and the first has
 * to be the one that creates schema_migrations, since runMigration writes its record there right
 * after the SQL of the step. On a file that has run everything up to 44, the steps 45, 46 and 47
 * remain. Should 46 fail, 45 stays recorded, 47 is not tried, and the next opening begins with 46.
 */
export const LOCAL_MIGRATIONS: readonly Migration[] = Object.entries(MIGRATIONS).map(([key, sql]) => {
  // Splits at every space and takes the first two pieces, so a key needs exactly one space: "12
  // local_series_document_type" gives "12" and "local_series_document_type", while "48 add notes"
  // would be recorded under the name add. Words within a name are therefore joined by underscores.
  // The defaults make both pieces strings even where a key lacks one.
  const [version = "", name = ""] = key.split(" ");
  // The version has to be a number by now. appliedVersions reads the INTEGER column into a Set of
  // numbers, and has compares without converting: the text "12" would not be found beside a
  // recorded 12. Every step would then count as pending at each opening, and the first would fail
  // because its tables exist. Leading zeros are lost here, so keys that begin with "07" and "7"
  // would mean the same version.
  return { version: Number(version), name, sql };
});
