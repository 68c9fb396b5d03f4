import type { Page } from '@playwright/test'

export const onTop = (page: Page) => page.locator('.frame:not(.off)').last()
export const tap = (page: Page, name: string | RegExp) => onTop(page).getByRole('button', { name }).last().click()
export const stored = (page: Page, key: string) =>
  page.evaluate((name) => JSON.parse(localStorage.getItem(name) ?? 'null'), key)
