import type { SeedUserKey } from '../../server/core/users.ts'
import type { Database } from '../../server/core/database.ts'

/** An entry of `tests/<subject>/pages.ts`. `tests/everyPage` opens each of them. */
export interface PageCase {
  /** The route with its query. It can be a function, for ids from the database. */
  path: string | ((db: Database) => string)
  /** Text that the page only contains once it has loaded. */
  expectedText: string | RegExp
  /** The user who is logged in, by default `main`. */
  user?: SeedUserKey | 'guest'
  /** What a previous page would have stored in local storage. `origin` is the address of the mock server. */
  localStorage?: Record<string, unknown> | ((db: Database, origin: string) => Record<string, unknown>)
  /** Whether the page immediately opens another one. `expectedText` is then the text of that page. */
  redirects?: true
}

/** Checks the types of a subject's pages. */
export const definePages = (pages: PageCase[]) => pages
