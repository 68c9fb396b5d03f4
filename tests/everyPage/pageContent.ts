import { expect, type Page } from '@playwright/test'
import { getTopPage } from '../support/pageActions.ts'
import { findMaliciousElements } from './maliciousHtml.ts'

/** Matches what only appears if the app shows a raw value, or the code of an error (`ZV_…`) instead of its message. */
const RAW_VALUE = /\bundefined\b|\bNaN\b|\bnull\b|\[object \w+\]|Invalid Date|\bZV_[A-Z_]+/

/** January 1970 appears if the app takes seconds for milliseconds, and a year with five digits in the opposite case. */
const DATE_IN_WRONG_UNIT = /\b1970\D0?1\b|\b\d{5}(-\d\d-|年)/

/**
 * Expects that the top page shows something, and nothing that users must never see. `situation` is for the message of a
 * failed test.
 */
export async function expectValidContent(page: Page, situation: string) {
  const hasContent = () =>
    getTopPage(page)
      .locator('.scroller')
      .evaluate((element: HTMLElement) => {
        return element.innerText.trim() !== '' || element.querySelector('iframe, video, img') !== null
      })
  await expect.poll(hasContent, `the page has content ${situation}`).toBe(true)
  await expect(page.locator('#app > .cover'), `a loading overlay ${situation}`).toHaveCount(0)
  const text = await page.locator('#app').innerText()
  expect(text, situation).not.toMatch(RAW_VALUE)
  expect(text, situation).not.toMatch(DATE_IN_WRONG_UNIT)
  expect(await findMaliciousElements(page), `malicious HTML ${situation}`).toEqual([])
}
