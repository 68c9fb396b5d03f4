/** Buyers of a printed book enter the code inside it to check whether the book is genuine. */

import type { Page } from '@playwright/test'
import { expect, test } from '../support/app.ts'
import { getButton, getTopPage, tap, tapBack } from '../support/pageActions.ts'

const CODE_PAGE = '/pages/home/security/Security'

/** Two codes that nobody has used yet. */
const SLEEP_BOOK_CODE = '88880001'
/**
 * The second test has a code of its own, so its result doesn't depend on whether the first one has
 * used up the other code.
 */
const FOOD_BOOK_CODE = '88880002'

async function submitCode(page: Page, code: string) {
  await getTopPage(page).getByLabel('防伪码').fill(code)
  await tap(page, '点击查询')
}

test('a code proves only once that the book is genuine', async ({ startApp }) => {
  const page = await startApp({ path: CODE_PAGE, user: 'main' })
  const codeWithSpaces = ` ${SLEEP_BOOK_CODE} `
  await submitCode(page, codeWithSpaces)
  // The `s` flag lets `.*` run across line breaks between the message and the price.
  await expect(getTopPage(page)).toContainText(/验证成功 正品保证.*49\.80元/s)

  await tapBack(page)
  // The code isn't typed again: the field still holds it after the step back.
  await tap(page, '点击查询')
  await expect(getTopPage(page)).toContainText('二维码信息已验证')
})

test('if the response is lost, the user can verify the book again', async ({ startApp, server, getToasts }) => {
  const page = await startApp({ path: CODE_PAGE, user: 'main' })
  await submitCode(page, FOOD_BOOK_CODE)
  await expect.poll(getToasts).toContain('验证成功')
  // The toast shows that the first request was answered. Only then is the response dropped, so
  // that it hits the verification that follows and not the query.
  server.overrideNextResponse('shopAntiFake', { dropResponse: true })
  await expect(getButton(page, '重新加载')).toBeVisible()

  await page.goBack()
  await submitCode(page, FOOD_BOOK_CODE)
  await expect(getTopPage(page)).toContainText('验证成功 正品保证')
})
