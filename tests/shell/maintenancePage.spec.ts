import { expect, test } from '../support/app.ts'
import { tap } from '../support/pageActions.ts'

test('the maintenance page leads back to the home tab', async ({ startApp }) => {
  // In spite of its name, `NotFound` is the maintenance page.
  const page = await startApp({ path: '/pages/notFound/NotFound', user: 'main' })
  await tap(page, '点击刷新')
  await expect(page).toHaveURL(/pages\/index\/Index/)
})
