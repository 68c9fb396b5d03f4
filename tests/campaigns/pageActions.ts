import type { Page } from '@playwright/test'
import { getTopPage, tapAnywhere } from '../support/pageActions.ts'

/** The web page that the top page shows in a frame. */
export const getWebPage = (page: Page) => getTopPage(page).frameLocator('iframe')

/** Sends what the app shares, in the browser's mock of WeChat. */
export const confirmShare = (page: Page) => tapAnywhere(page, '确认分享')
