import { defineTable } from '../../core/database'

interface Shares {
  /** Shares of a member's content, as `kind id`; a share of anything else counts as a blank. */
  made: Map<number, string[]>
  /** How often an item of interactive learning was shared. */
  learning: Map<string, number>
  /** Points for shares out of the shop's web pages. */
  points: Map<number, number>
}

export const shares = defineTable<Shares>(() => ({ made: new Map(), learning: new Map(), points: new Map() }))
