export interface Migration {
  version: number;
  name: string;
  sql: string;
}

// A migration that has run on a counter never runs there again: change the schema by adding one at the end.
// Ids and times (ISO, UTC) are text, money, quantities and rates decimal text, flags 0 or 1, structures JSON text.

export const LOCAL_MIGRATIONS: readonly Migration[] = [
  {
    version: 1,
    name: "mirror_outbox_cursors",
    sql: `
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

      CREATE TABLE bill_items (
        id TEXT PRIMARY KEY,
        bill_id TEXT NOT NULL REFERENCES bills (id) ON DELETE CASCADE,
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
        tax_amount TEXT NOT NULL,
        line_total TEXT NOT NULL,
        line_no INTEGER NOT NULL
      );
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
  },
  {
    version: 2,
    name: "settings_keyed_by_server_id",
    sql: `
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
  },
  {
    version: 3,
    name: "outbox_entity_pointer",
    sql: `
      ALTER TABLE outbox ADD COLUMN entity_table TEXT;
      ALTER TABLE outbox ADD COLUMN entity_id TEXT;
    `,
  },
  {
    version: 4,
    name: "local_document_series",
    sql: `
      CREATE TABLE local_series (
        series_code TEXT NOT NULL,
        financial_year TEXT NOT NULL,
        next_seq INTEGER NOT NULL,
        PRIMARY KEY (series_code, financial_year)
      );
    `,
  },
  {
    version: 5,
    name: "user_permissions",
    sql: `
      ALTER TABLE users ADD COLUMN permissions TEXT NOT NULL DEFAULT '[]';
      ALTER TABLE users ADD COLUMN role_name TEXT;
      ALTER TABLE users ADD COLUMN branch_ids TEXT NOT NULL DEFAULT '[]';
    `,
  },
  {
    version: 6,
    name: "price_tiers",
    sql: `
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
  },
  {
    version: 7,
    name: "device_session_tokens",
    sql: `
      CREATE TABLE device_tokens (
        user_id TEXT PRIMARY KEY,
        token TEXT NOT NULL,
        expires_at TEXT NOT NULL,
        updated_at TEXT NOT NULL
      );
    `,
  },
  {
    version: 10,
    name: "local_origin_customers",
    sql: `
      ALTER TABLE customers ADD COLUMN idempotency_key TEXT;
      ALTER TABLE customers ADD COLUMN synced_at TEXT;
      ALTER TABLE customers ADD COLUMN server_id TEXT;
      CREATE UNIQUE INDEX customers_idempotency_uq ON customers (idempotency_key)
        WHERE idempotency_key IS NOT NULL;
    `,
  },
  {
    version: 11,
    name: "mirror_bills",
    sql: `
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

      CREATE TABLE mirror_bill_items (
        id TEXT PRIMARY KEY,
        bill_id TEXT NOT NULL REFERENCES mirror_bills (id) ON DELETE CASCADE,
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
        tax_amount TEXT NOT NULL,
        line_total TEXT NOT NULL,
        line_no INTEGER NOT NULL
      );
      CREATE INDEX mirror_bill_items_bill_idx ON mirror_bill_items (bill_id);
    `,
  },
  {
    version: 12,
    name: "local_series_document_type",
    sql: `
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
  },
  {
    version: 13,
    name: "local_estimates",
    sql: `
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

      CREATE TABLE local_estimate_items (
        id TEXT PRIMARY KEY,
        estimate_id TEXT NOT NULL REFERENCES local_estimates (id) ON DELETE CASCADE,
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
        taxable_value TEXT NOT NULL,
        tax_amount TEXT NOT NULL,
        line_total TEXT NOT NULL,
        line_no INTEGER NOT NULL
      );
      CREATE INDEX local_estimate_items_estimate_idx ON local_estimate_items (estimate_id);
    `,
  },
  {
    version: 14,
    name: "customer_identity_fields",
    sql: `
      ALTER TABLE customers ADD COLUMN gstin TEXT;
      ALTER TABLE customers ADD COLUMN billing_address TEXT;
      ALTER TABLE customers ADD COLUMN state TEXT;
    `,
  },
  {
    version: 16,
    name: "customer_default_payment_mode",
    sql: "ALTER TABLE customers ADD COLUMN default_payment_mode TEXT;",
  },
  {
    version: 17,
    name: "print_templates",
    sql: `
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
  },
  {
    version: 18,
    name: "discount_tax",
    sql: `
      ALTER TABLE bills ADD COLUMN after_tax_discount TEXT NOT NULL DEFAULT '0.00';
      ALTER TABLE bills ADD COLUMN discount_after_tax INTEGER NOT NULL DEFAULT 0;
      UPDATE bills SET after_tax_discount = discount_amount;
      ALTER TABLE bill_items ADD COLUMN bill_discount_share TEXT NOT NULL DEFAULT '0.00';
      ALTER TABLE mirror_bills ADD COLUMN after_tax_discount TEXT NOT NULL DEFAULT '0.00';
      ALTER TABLE mirror_bills ADD COLUMN discount_after_tax INTEGER NOT NULL DEFAULT 0;
      UPDATE mirror_bills SET after_tax_discount = discount_amount;
      ALTER TABLE mirror_bill_items ADD COLUMN bill_discount_share TEXT NOT NULL DEFAULT '0.00';
    `,
  },
  {
    version: 19,
    name: "series_period_key",
    sql: "ALTER TABLE local_series RENAME COLUMN financial_year TO period_key;",
  },
  {
    version: 20,
    name: "branches",
    sql: `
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
  },
  {
    version: 21,
    name: "saved_addresses",
    sql: `
      CREATE TABLE IF NOT EXISTS saved_addresses (
        id TEXT PRIMARY KEY,
        name TEXT NOT NULL,
        phone TEXT,
        parts TEXT NOT NULL,
        updated_at TEXT NOT NULL
      );
      CREATE INDEX IF NOT EXISTS saved_addresses_name_idx ON saved_addresses (name);
    `,
  },
  {
    version: 22,
    name: "branch_number_mode",
    sql: "ALTER TABLE branches ADD COLUMN number_mode TEXT NOT NULL DEFAULT 'counter_always';",
  },
  {
    version: 23,
    name: "invoice_series",
    sql: `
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
  },
  {
    version: 24,
    name: "bill_invoice_series",
    sql: `
      ALTER TABLE mirror_bills ADD COLUMN invoice_series_id TEXT;
      ALTER TABLE bills ADD COLUMN invoice_series_id TEXT;
    `,
  },
  {
    version: 25,
    name: "tax_policy",
    sql: `
      ALTER TABLE branches ADD COLUMN gst_from TEXT;
      ALTER TABLE mirror_bills ADD COLUMN tax_policy TEXT;
      ALTER TABLE mirror_bills ADD COLUMN supply_kind TEXT;
      ALTER TABLE bills ADD COLUMN tax_policy TEXT;
      ALTER TABLE bills ADD COLUMN supply_kind TEXT;
    `,
  },
  {
    version: 26,
    name: "tax_category",
    sql: "ALTER TABLE items ADD COLUMN tax_category TEXT;",
  },
  {
    version: 27,
    name: "money_accounts",
    sql: `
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
  },
  {
    version: 28,
    name: "loyalty_redemption",
    sql: `
      ALTER TABLE bills ADD COLUMN points_redeemed INTEGER NOT NULL DEFAULT 0;
      ALTER TABLE bills ADD COLUMN points_discount TEXT NOT NULL DEFAULT '0.00';
      ALTER TABLE bill_items ADD COLUMN points_share TEXT NOT NULL DEFAULT '0.00';
      ALTER TABLE mirror_bills ADD COLUMN points_redeemed INTEGER NOT NULL DEFAULT 0;
      ALTER TABLE mirror_bills ADD COLUMN points_discount TEXT NOT NULL DEFAULT '0.00';
      ALTER TABLE mirror_bill_items ADD COLUMN points_share TEXT NOT NULL DEFAULT '0.00';
    `,
  },
  {
    version: 29,
    name: "item_search",
    // Holds every column that the search reads, so that 50,000 items are matched without touching their rows.
    sql: `
      CREATE INDEX items_search_idx ON items (name, alias_code, barcode, status, deleted_at);
      DROP INDEX items_name_idx;
    `,
  },
  {
    version: 30,
    name: "payments_by_bill",
    // Without it, each bill that is purged searches every payment.
    sql: "CREATE INDEX payments_bill_idx ON payments (bill_id);",
  },
  {
    version: 31,
    name: "outbox_reasons",
    // A bill waits for its estimate and for its customer. The code is the server's when it refused the document.
    sql: `
      ALTER TABLE outbox ADD COLUMN depends_on_customer TEXT REFERENCES outbox (id) ON DELETE SET NULL;
      ALTER TABLE outbox ADD COLUMN refused_with TEXT;
    `,
  },
  {
    version: 32,
    name: "series_marks",
    // What was printed here, and how far the server knows the series to have run: the next pull brings that anew.
    sql: `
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
  },
  {
    version: 33,
    name: "sold_lines",
    sql: `
      CREATE TABLE sold_lines (
        line_id TEXT NOT NULL,
        document_type TEXT NOT NULL,
        document_id TEXT NOT NULL,
        number TEXT NOT NULL,
        PRIMARY KEY (line_id, document_type)
      );
      CREATE INDEX outbox_entity_idx ON outbox (entity_id);
    `,
  },
  {
    version: 34,
    name: "billed_estimates",
    sql: "ALTER TABLE local_estimates ADD COLUMN converted_bill_id TEXT;",
  },
];
