/** What browser tests of campaigns share: storage keys, and actions on web pages and in the mock of WeChat. */

import type { Page } from '@playwright/test'
import { getTopPage, tapOnScreen } from '../support/pageActions.ts'

/** The keys under which the app stores what it knows about campaigns. */
export const STORAGE_KEY = {
  /** The id of the current campaign, to which the app reports finished tasks. */
  CURRENT_CAMPAIGN: 'newDaysActivityId',
  /** The codes of the tasks, by name. The app only reports tasks whose codes are stored. */
  TASK_CODES: 'newDaysActivityType',
  /** Whether the user has shared the lantern quiz, and may try another answer: see `QUIZ_SHARE`. */
  QUIZ_SHARE: 'shareLanternFestival',
}
export const QUIZ_SHARE = { NOT_SHARED: 0, SHARED: 1 }

/** The web page that the top page shows in a frame. */
export const getWebPage = (page: Page) => getTopPage(page).frameLocator('iframe')

/** Sends what the app shares, in the browser's mock of WeChat. */
export const confirmShare = (page: Page) => tapOnScreen(page, '确认分享')
