import { expect, test } from '../support/app.ts'

test('an address that names no page shows a notice with a way home', async ({ start }) => {
  const page = await start({ path: '/pages/no/Where', member: 0 })
  await expect(page.getByText('没有找到这个页面')).toBeVisible()
  await page.getByRole('button', { name: '回到首页' }).last().click()
  await expect(page).toHaveURL(/pages\/index\/Index/)
})
