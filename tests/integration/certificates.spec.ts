/** Exams and classes award certificates, which appear on pages of the circle and of the practical classes. */

import type { Page } from '@playwright/test'
import { getSeedUser } from '../../server/core/users.ts'
import { expect, test } from '../support/app.ts'
import { expectText, getButton, getTopPage } from '../support/pageActions.ts'

const CERTIFICATES_PAGE = '/pages/cycle/certificate/Certificate'
const LICENSE = 'Zarvic驾照'

/**
 * Resolves to the list items of the page that `getTopPage` picks; both the user's own list and the
 * wall of fame go through it.
 */
const getCertificates = (page: Page) => getTopPage(page).getByRole('listitem')

/** Opens a certificate from the list. Returns the content of its picture, which is an SVG file with text. */
async function openCertificate(page: Page, title: string): Promise<string> {
  await getCertificates(page).filter({ hasText: title }).getByRole('button', { name: '查看详情' }).click()
  await expect(getTopPage(page).getByRole('heading', { level: 1, name: title })).toBeVisible()
  const picture = getButton(page, '查看证书大图').locator('img')
  // `naturalWidth` is 0 until a picture has loaded, and stays 0 if loading fails. The assertion
  // retries, so it waits for a slow picture and fails for a broken one.
  await expect(picture, 'the picture has loaded').not.toHaveJSProperty('naturalWidth', 0)
  // Fetches the picture again, because the text inside an `img` is not part of the page's DOM.
  const response = await page.request.get((await picture.getAttribute('src'))!)
  return response.text()
}

test('users find the certificate of an exam that they have passed', async ({ startApp }) => {
  const page = await startApp({ path: CERTIFICATES_PAGE, user: 'certifiedExaminee' })
  // The returned text is not needed here: `openCertificate` itself fails if the heading is missing
  // or the picture does not load.
  await openCertificate(page, '家庭健康指导师证书')
})

test('other users see the certificates of classes, with the name of their owner', async ({ startApp, server }) => {
  const owner = getSeedUser(server.db, 'main')
  const page = await startApp({ path: `${CERTIFICATES_PAGE}?searchUserId=${owner.userId}`, user: 'learner' })
  // With an array, each text must appear in a different item, in this order. Further items in
  // between do not matter.
  await expect(getCertificates(page)).toContainText(['优秀学员', '结业证书', LICENSE, '全勤学员'])
  // The learner is logged in, so finding the owner's name proves that the picture is not made out
  // for the viewer.
  expect(await openCertificate(page, LICENSE)).toContain(`姓名：${owner.nickName}`)
})

test('the wall of fame shows the number of a license', async ({ startApp }) => {
  const page = await startApp({ path: '/pages/practicalUser/wallOfFame/WallOfFame', user: 'main' })
  await getCertificates(page).filter({ hasText: LICENSE }).getByRole('button').click()
  await expectText(page, /证书编号：ZV-\d+/)
})
