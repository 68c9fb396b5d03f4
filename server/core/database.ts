/**
 * The mock server's in-memory database. Every server starts with a new one, so tests don't affect each other. The tables are
 * spread over the subjects: each file defines its own with `defineTable`.
 */
export class Database {
  private lastId = 100_000
  /** Returns an unused id for a new row. Ids are unique across all tables. */
  createId = () => ++this.lastId
  /** The current time, in ms. Tests replace it to move the clock. */
  now = () => Date.now()
}

/**
 * Defines a table, or several tables that belong together. `seed` returns the initial data; it runs when the table of a
 * database is used for the first time.
 *
 *     const posts = defineTable((db): Post[] => [{ id: 1, createdAt: db.now() }])
 *     posts(db).push({ id: db.createId(), createdAt: db.now() })
 */
export function defineTable<T>(seed: (db: Database) => T): (db: Database) => T {
  const tables = new WeakMap<Database, { content: T }>()
  return (db) => {
    let table = tables.get(db)
    if (!table) {
      table = { content: seed(db) }
      tables.set(db, table)
    }
    return table.content
  }
}

/**
 * Combines rows from several subjects, for example all sources of credits, without the subjects importing each other. Each
 * subject adds its source once, in a file with endpoints.
 */
export function defineCollector<T>() {
  type Source = (db: Database, userId: number) => T[]
  const sources: Source[] = []
  return {
    addSource: (source: Source) => void sources.push(source),
    /** Returns the rows of all sources for one user. */
    collect: (db: Database, userId: number) => sources.flatMap((source) => source(db, userId)),
  }
}
