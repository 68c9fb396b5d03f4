import type { Page } from '@playwright/test'
import type { SeedUserKey } from '../../server/core/users.ts'
import type { Database } from '../../server/core/database.ts'

/**
 * An entry of `tests/<subject>/submissions.ts`: a form or button of the app that sends something to the server.
 * `tests/submissions` submits each of them while the response is lost, the server rejects it, the user taps twice, the login has
 * expired, or the user leaves the page.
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
  /** The end of the path of the endpoint that receives the submission. */
  endpoint: string
  /**
   * Users can submit several of these, such as comments. So if they submit another text while the app doesn't know whether the
   * first one has arrived, the app has to ask.
   */
  isRepeatable?: boolean
  /**
   * Returns a number that increases by 1 when the server has processed the submission. For a changed record, this is 0 before
   * the change and 1 after it.
   */
  countReceived(db: Database): number
  /**
   * Text in the form that the app keeps after a login, and after the user has left the page and come back. Without it, the app
   * has to ask before the user leaves the page, since it must not store things such as pictures and phone numbers.
   */
  draftText?: string
  /** The form consists of a button only, so nothing can be lost when the user leaves the page. */
  hasNoInput?: true
  /** Makes `draftText` visible again, if the page doesn't show it when it opens. */
  reopenForm?(page: Page): Promise<unknown>
  /** Tests that make no sense for this form, each with the reason. */
  skippedTests?: Partial<Record<'expiredLogin' | 'leavingPage' | 'resubmitAfterReload', string>>
}

/** Checks the types of a subject's submissions. */
export const submissionList = (submissions: SubmissionCase[]) => submissions
