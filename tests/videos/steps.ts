import type { Page } from '@playwright/test'
import type { StandIn } from '../../server/core/standIn.ts'
import { expect } from '../support/app.ts'

export const TAB = '/pages/home/swiperVideoList/SwiperVideoList'

export const onTop = (page: Page) => page.locator('.frame:not(.off)').last()
/** The video on screen: its neighbours are drawn too, but inert. */
export const cell = (page: Page) => onTop(page).locator('.pager article:not([inert])')
export const standsOn = (page: Page, title: string) => expect(cell(page)).toContainText(title)
export const tap = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).last().click()
export const sent = ({ requests }: StandIn, path: string) =>
  requests.filter((one) => one.path.endsWith(`/${path}`)).map(({ fields }) => fields)
