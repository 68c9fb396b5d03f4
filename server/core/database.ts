/**
 * The in-memory database of a mock server. Every server starts with a new one, so tests don't affect each other. The
 * tables are defined by the subjects, with `defineTable`.
 */
export class Database {
  /** Seed data has fixed ids. The ids of new rows start higher, so that they aren't mistaken for one of those. */
  private lastId = 100_000
  /** Returns an unused id for a new row. These ids are unique across all tables. */
  createId = () => ++this.lastId
  /** The current time, in ms. Tests replace this function to change the time. */
  now = () => Date.now()
}

/**
 * Defines a table, or several tables that belong together. `createSeedData` runs when a database uses the table for the
 * first time.
 *
 *     const getPosts = defineTable((db): Post[] => [{ id: 1, createdAt: db.now() }])
 *     getPosts(db).push({ id: db.createId(), createdAt: db.now() })
 */
export function defineTable<T>(createSeedData: (db: Database) => T): (db: Database) => T {
  const contents = new WeakMap<Database, T>()
  return (db) => {
    if (!contents.has(db)) contents.set(db, createSeedData(db))
    return contents.get(db) as T
  }
}

/**
 * Collects rows from several subjects, such as everything for which users receive credits. The subject that needs the
 * rows defines the collector, so that it doesn't have to import the others. These call `addSource` once, in a file with
 * endpoints: the server loads all of these files when it starts.
 */
export function defineCollector<T>() {
  type Source = (db: Database, userId: number) => T[]
  const sources: Source[] = []
  return {
    addSource(source: Source) {
      sources.push(source)
    },
    /** Returns the rows of all sources for one user. */
    collect: (db: Database, userId: number) => sources.flatMap((getRows) => getRows(db, userId)),
  }
}
