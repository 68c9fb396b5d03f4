import type { Page } from '@playwright/test'
import type { SeedUserKey } from '../../server/core/users.ts'
import type { Database } from '../../server/core/database.ts'

/**
 * An entry of `tests/<subject>/submissions.ts`: a form or button of the app that sends something to the server.
 * `tests/submissions` submits each of them while something goes wrong.
 */
export interface SubmissionCase {
  /** What the user submits, for the title of the tests: `a new address`. */
  title: string
  /** The route of the page with its query. It can be a function, for ids from the database. */
  path: string | ((db: Database) => string)
  /** The user who is logged in, by default `main`. */
  user?: SeedUserKey
  /** What a previous page would have stored in local storage. */
  localStorage?: Record<string, unknown>
  /** Changes the seed data before the app starts. */
  prepareDatabase?(db: Database): unknown
  /** Does everything that comes before `submit`. */
  fillForm(page: Page): Promise<unknown>
  /** The tap that submits the form. */
  submit(page: Page): Promise<unknown>
  /** The end of the path to which the app sends the submission, such as `saveAddress`. */
  endpoint: string
  /**
   * Whether users may submit this form several times, as with comments. If the response to a text is lost, and the user
   * submits another text, the app then has to ask whether to send it. Requires `draftText`.
   */
  isRepeatable?: boolean
  /**
   * Returns how many such submissions the database contains. The tests only compare the numbers before and after, so any
   * number will do that increases by 1 when the server has processed the submission. For a changed record, return 0
   * before the change and 1 after it.
   */
  countSubmissions(db: Database): number
  /**
   * Text in the form that the app stores as a draft. The tests expect it to be there after a login, and after the user
   * has left the page and come back.
   *
   * Leave this out if the app must not store the input, such as pictures and phone numbers. The tests then expect that
   * the app asks before the user leaves the page.
   */
  draftText?: string
  /**
   * Whether the form is only a button. Users then lose nothing when they leave the page, so the tests don't expect a
   * draft or a question. For forms with input that users needn't keep, skip the test `leavingPage` instead.
   */
  hasNoInput?: true
  /** Makes `draftText` visible again after a reload, if the page doesn't show it when it opens. */
  reopenForm?(page: Page): Promise<unknown>
  /**
   * Tests that make no sense for this form, each with the reason.
   *
   * - `expiredLogin`: the login has expired when the user submits the form.
   * - `leavingPage`: the user leaves the page without submitting the form.
   * - `resubmitAfterReload`: the response is lost, the user reloads the page, and submits the form again.
   */
  skippedTests?: Partial<Record<'expiredLogin' | 'leavingPage' | 'resubmitAfterReload', string>>
}

/**
 * Checks the types of a subject's submissions. The shortest one has these options:
 *
 *     export default defineSubmissions([
 *       { title: 'a vote', path: '/pages/…', fillForm, submit, endpoint: 'vote', countSubmissions, hasNoInput: true },
 *     ])
 */
export const defineSubmissions = (submissions: SubmissionCase[]) => submissions
