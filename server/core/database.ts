/**
 * The in-memory database of a mock server. Every server creates its own, so tests don't affect each other. The rows are
 * in tables, which each subject of the mock server, such as `shop`, defines with `defineTable`.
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
 * first time. It may read other tables, as long as two tables don't need each other's seed data.
 *
 *     const getPosts = defineTable((db): Post[] => [{ id: 1, createdAt: db.now() }])
 *     getPosts(db).push({ id: db.createId(), createdAt: db.now() })
 */
export function defineTable<T>(createSeedData: (db: Database) => T): (db: Database) => T {
  const tables = new WeakMap<Database, T>()
  return (db) => {
    if (!tables.has(db)) tables.set(db, createSeedData(db))
    return tables.get(db) as T
  }
}

/**
 * Lets a subject collect rows from others without importing them. For example, the list of a user's credits contains
 * rows from every subject in which users earn credits.
 *
 * The subject that needs the rows exports the collector. Each of the others calls `addSource` at the top level of an
 * `.endpoints.ts` file, because the server imports all of these files when it starts.
 *
 *     export const derivedCredits = defineCollector<Credit>()
 *     derivedCredits.addSource((db, userId) => findCreditsForHomework(db, userId))
 *     const credits = derivedCredits.collect(db, userId)
 */
export function defineCollector<T>() {
  type GetRows = (db: Database, userId: number) => T[]
  const sources: GetRows[] = []
  return {
    addSource(getRows: GetRows) {
      sources.push(getRows)
    },
    /** Returns the rows of all sources for one user. */
    collect: (db: Database, userId: number) => sources.flatMap((getRows) => getRows(db, userId)),
  }
}
