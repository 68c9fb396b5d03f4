import type { Seeded } from '../../server/core/members.ts'
import type { World } from '../../server/core/world.ts'

/** A row of `tests/<subject>/pages.ts`: how one page is opened in the seeded world. */
export interface PageRow {
  /** With its query; a function where an id comes from the seeds. */
  address: string | ((world: World) => string)
  /** Words that stand on the page only once it has loaded. */
  shows: string | RegExp
  /** The n-th member or a special one, by default the first; `null` for nobody. */
  member?: Seeded | null
  /** What an opener would have left in local storage; `origin` is the stand-in's address. */
  records?: Record<string, unknown> | ((world: World, origin: string) => Record<string, unknown>)
  /** The page only leads on, so `shows` stands on another one. */
  leadsOn?: true
}

export const pageList = (rows: PageRow[]) => rows
