/** The page of a promotion, also inside a mini program. */

import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { getButton, getTopPage, readLocalStorage } from '../support/pageActions.ts'

const PROMOTION_PAGE = '/pages/meet/promotion/PromotionDetail'

/** This promotion shouldn't be shared. But a mini program always has a share button. */
const PRIVATE_PROMOTION_ID = 2

test.use({ ...WITHOUT_ANIMATIONS, os: 'ios' })

test('a mini program that shows the page of a promotion learns how to share it', async ({ page, startApp, server }) => {
  // The script runs before the page's own scripts, so it must be added before the app starts. The
  // bridge reports a mini program, and the posted message goes to the local storage, where the
  // test can read it.
  await page.addInitScript(() => {
    Object.assign(window, {
      hostBridge: {
        getEnv: (callback: (environment: object) => void) => callback({ miniprogram: true }),
        postMessage: (message: object) => localStorage.setItem('postedMessage', JSON.stringify(message)),
      },
    })
  })
  await startApp({ path: `${PROMOTION_PAGE}?id=${PRIVATE_PROMOTION_ID}`, user: 'main' })
  // The mini program needs the full address, including the promotion's id.
  const sharePath = `${server.url}${PROMOTION_PAGE}?id=${PRIVATE_PROMOTION_ID}`
  await expect
    .poll(() => readLocalStorage(page, 'postedMessage'))
    .toMatchObject({ data: { callback: 'setShareData', params: { sharePath } } })
})

test('an invalid id shows that the promotion was withdrawn', async ({ startApp }) => {
  // A promotion with the id 2 exists, so rounding 2.5 down would wrongly show that one instead of
  // the message.
  const page = await startApp({ path: `${PROMOTION_PAGE}?id=2.5`, user: 'main' })
  await expect(getTopPage(page)).toContainText('内容已下架')
  await expect(getButton(page, '返回').last()).toBeVisible()
})
