import type { Page } from '@playwright/test'
import { expect } from '../support/app.ts'
import { getTopPage } from '../support/pageActions.ts'

export const TAB = '/pages/home/swiperVideoList/SwiperVideoList'

/** The video on screen: its neighbours are drawn too, but inert. */
export const cell = (page: Page) => getTopPage(page).locator('.pager article:not([inert])')
export const standsOn = (page: Page, title: string) => expect(cell(page)).toContainText(title)
