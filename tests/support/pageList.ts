import type { SeedUserKey } from '../../server/core/users.ts'
import type { Database } from '../../server/core/database.ts'

/** A row of `tests/<subject>/pages.ts`: how a test opens a page, with the seed data of the mock server. */
export interface PageRow {
  /** The route with its query. It can be a function, for ids from the database. */
  address: string | ((db: Database) => string)
  /** Words that stand on the page only once it has loaded. */
  shows: string | RegExp
  /** The user who is logged in, by default the first one. `null` for nobody. */
  user?: SeedUserKey | null
  /** What a previous page would have stored in local storage. `origin` is that of the mock server. */
  records?: Record<string, unknown> | ((db: Database, origin: string) => Record<string, unknown>)
  /** The page only leads on, so `shows` stands on another one. */
  leadsOn?: true
}

export const pageList = (rows: PageRow[]) => rows
