import type { Page } from '@playwright/test'
import { expect, test } from '../support/app.ts'
import { getButton, getTopPage, expectText } from '../support/pageActions.ts'

const WALL = '/pages/cycle/certificate/Certificate'
const rows = (page: Page) => getTopPage(page).getByRole('listitem')

async function open(page: Page, title: string) {
  await rows(page).filter({ hasText: title }).getByRole('button', { name: '查看详情' }).click()
  await expect(getTopPage(page).getByRole('heading', { level: 1, name: title })).toBeVisible()
  const picture = getButton(page, '查看证书大图').locator('img')
  await expect(picture).not.toHaveJSProperty('naturalWidth', 0)
  return (await page.request.get((await picture.getAttribute('src'))!)).text()
}

test('certificates of the exam and of the programme hang on the wall, and open from there', async ({ startApp }) => {
  test.slow()
  // Neither holder has been to the exam's or the programme's pages in this world.
  await open(await startApp({ path: WALL, user: 'certifiedExaminee' }), '家庭健康指导师证书')

  const visitor = await startApp({ path: `${WALL}?searchUserId=1001`, user: 'learner' })
  await expect(rows(visitor)).toContainText(['优秀学员', '结业证书', 'Zarvic驾照', '全勤学员'])
  expect(await open(visitor, 'Zarvic驾照')).toContain('姓名：小鹿妈妈')

  const holder = await startApp({ path: '/pages/practicalUser/wallOfFame/WallOfFame', user: 'main' })
  await rows(holder).filter({ hasText: 'Zarvic驾照' }).getByRole('button').click()
  await expectText(holder, '证书编号：ZV-403001')
})
