import type { Page } from '@playwright/test'
import type { SeedUserKey } from '../../server/core/users.ts'
import type { Database } from '../../server/core/database.ts'

/**
 * A row of `tests/<subject>/submissions.ts`: one form of the app, and how to tell what became of it. `tests/submissions` puts
 * every row through a lost answer, a refusal without words, an impatient finger, an expired login and the back key.
 */
export interface SubmissionCase {
  /** What the member hands in. */
  what: string
  address: string | ((db: Database) => string)
  user?: SeedUserKey
  records?: Record<string, unknown>
  /** Brings the world into the state that the form needs. */
  prepare?(db: Database): unknown
  /** Fills in the form, up to the tap that hands it in. */
  fill(page: Page): Promise<unknown>
  /** That tap. */
  send(page: Page): Promise<unknown>
  /** The call whose answer gets lost, by the end of its path. */
  call: string
  /** There can be several, as with comments: while one is in doubt, another text is asked about. */
  several?: boolean
  /** How much of it the server has: once is one more than before. For something that is changed, 1 once it stands as filled in. */
  count(db: Database): number
  /**
   * What was typed, looked for after a login and after leaving and coming back. Without it leaving has to ask first,
   * as with phone numbers and pictures; `null` where nothing was typed.
   */
  typed?: string | null
  /** Opens what the text stands in, where the page doesn't open with it. */
  open?(page: Page): Promise<unknown>
  /** Faults that can't happen to this form, each with the reason. */
  except?: Partial<Record<'login' | 'leaving' | 'twice', string>>
}

export const submissionList = (rows: SubmissionCase[]) => rows
