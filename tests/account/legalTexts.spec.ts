/** Tests the legal texts, and the user's consent to them. */

import type { Page } from '@playwright/test'
import { expect, test } from '../support/app.ts'
import { getButton, readLocalStorage, tap, tapOnScreen } from '../support/pageActions.ts'
import { HOME_URL } from './loginActions.ts'

/**
 * The locator searches at each use. It can be kept while the user opens a text and returns, and
 * then finds the dialog again.
 */
const getConsentDialog = (page: Page) => page.getByRole('dialog', { name: '服务协议及隐私政策' })
const CONSENT_KEY = 'agreePrivacy'
/**
 * With a stored 0 the app asks for consent at its start. Agreeing changes the value to 1, refusing
 * leaves it at 0.
 */
const NO_CONSENT = { localStorage: { [CONSENT_KEY]: 0 } }

test.describe('at the first start', () => {
  test('the user can read the legal texts before they consent', async ({ startApp }) => {
    const page = await startApp(NO_CONSENT)
    const dialog = getConsentDialog(page)
    // The dialog may link to the same text more than once, and a click on several matches would
    // throw an error.
    await dialog.getByRole('link', { name: '《免责声明》' }).first().click()
    await expect(page.getByRole('heading', { name: '免责声明' })).toBeVisible()
    await page.goBack()
    await dialog.getByRole('button', { name: '同意' }).click()
    // Waits until the dialog has left the document. One that is merely hidden would still be
    // counted.
    await expect(dialog).toHaveCount(0)
    await expect(page.getByRole('checkbox')).toBeChecked()
    expect(await readLocalStorage(page, CONSENT_KEY)).toBe(1)
  })

  test('the app closes if the user does not consent to the legal texts', async ({ startApp }) => {
    const page = await startApp(NO_CONSENT)
    await tap(page, '拒绝')
    await expect(page.getByText('应用已退出')).toBeVisible()
    expect(await readLocalStorage(page, CONSENT_KEY)).toBe(0)
  })
})

test('each route shows its own text, and only the privacy policy has a button to withdraw the consent', async ({
  startApp,
  server,
}) => {
  // Any page will do here, because each text is opened by its URL.
  const page = await startApp({ path: '/pages/notFound/NotFound' })
  // Some routes differ only in `type`, so one page has to show different texts. An omitted
  // `canWithdrawConsent` counts as no button, which also holds for the page of the privacy policy
  // when it is opened with `type=7`.
  const TEXTS = [
    { route: 'agreement/agreement', heading: 'Velmora服务使用协议' },
    { route: 'privacy/privacy', heading: 'Velmora用户注册协议' },
    { route: 'privacy/privacy?type=6', heading: '快捷支付服务协议' },
    { route: 'newPrivacy/NewPrivacy', heading: 'Velmora隐私协议', canWithdrawConsent: true },
    { route: 'newPrivacy/NewPrivacy?type=7', heading: '平台资质' },
    { route: 'disclaimers/Disclaimers', heading: '免责声明' },
  ]
  for (const { route, heading, canWithdrawConsent } of TEXTS) {
    // The query only serves to change the URL before the "#". Otherwise the browser wouldn't start the app again.
    await page.goto(`${server.url}/?text=${heading}#/pages/${route}`)
    await expect(page.getByRole('heading', { name: heading, level: 2 })).toBeVisible()
    // Must come after the check of the heading. A count of 0 is also true while the page is still
    // empty, so on its own it would pass before the text has loaded.
    await expect(page.getByRole('button', { name: '撤回同意' })).toHaveCount(canWithdrawConsent ? 1 : 0)
  }
})

test("HTML from the server can't run scripts or cover the page, and its links open in the app", async ({
  startApp,
  server,
}) => {
  // `top` is the outermost window, even for code inside the frame. One flag is therefore enough to
  // notice a script that runs in any of the places below.
  const SCRIPT = 'top.hasRunScript=1'
  // Each element tries another way to run the script or to cover the page. The texts 甲, 乙 and 免责声明
  // let the test find the elements that it clicks or inspects.
  const content = `
    <p>好</p>
    <script>${SCRIPT}</script>
    <img src=x onerror="${SCRIPT}">
    <svg onload="${SCRIPT}"></svg>
    <iframe srcdoc="<script>${SCRIPT}</script>"></iframe>
    <a href="javascript:${SCRIPT}">甲</a>
    <p style="position:fixed;inset:0;width:300rpx">乙</p>
    <a href="/pages/disclaimers/Disclaimers">免责声明</a>`
  server.overrideNextResponse('agreementSetting', { data: { agreementVo: { content } } })
  const page = await startApp({ path: '/pages/agreement/agreement' })
  // This address would run its script only when clicked, whereas the other attempts need no action
  // by the user.
  await page.getByText('甲').click()
  // The position is gone, and the app's unit `rpx` is converted.
  expect(await page.getByText('乙').getAttribute('style')).toBe('width:3rem')
  await page.getByText('免责声明').click()
  await expect(page).toHaveURL(/disclaimers\/Disclaimers/)
  // Checked last, after both clicks, so that a script started by any of the steps above is
  // noticed. `in` looks for the property itself, whatever its value.
  expect(await page.evaluate(() => 'hasRunScript' in window)).toBe(false)
})

test('a text that could not be loaded can be loaded again', async ({ startApp, server }) => {
  // Only the first request fails. The one sent by 重新加载 gets the real text.
  server.overrideNextResponse('agreementSetting', { status: 500 })
  const page = await startApp({ path: '/pages/agreement/agreement' })
  await tap(page, '重新加载')
  await expect(page.getByRole('heading', { name: 'Velmora服务使用协议' })).toBeVisible()
})

test('the consent is withdrawn once the server has confirmed it, and the next start asks for it again', async ({
  startApp,
  server,
}) => {
  const page = await startApp({ path: '/pages/newPrivacy/NewPrivacy', user: 'main' })
  // Withdrawing takes two taps, the button on the page and then the confirmation. The test goes
  // through both twice, once for the refused attempt and once for the accepted one.
  async function withdrawConsent() {
    await getButton(page, '撤回同意').click()
    await tapOnScreen(page, '确认撤回')
  }

  const INVALID_CONFIRMATION = { data: 1 } // The app only accepts `true`.
  server.overrideNextResponse('withdrawPrivacyConsent', INVALID_CONFIRMATION)
  await withdrawConsent()
  await expect(page.getByText('撤回失败，请检查网络后重试')).toBeVisible()
  // This check does not retry. It comes after the message, when the app has already handled the
  // response, and shows that a failed attempt leaves the consent in place.
  expect(await readLocalStorage(page, CONSENT_KEY)).toBe(1)

  // The override is used up, so this attempt gets the server's ordinary confirmation.
  await withdrawConsent()
  await expect(page.getByText('已撤回，即将退出应用')).toBeVisible()
  await expect(page.getByText('应用已退出')).toBeVisible()
  expect(await readLocalStorage(page, CONSENT_KEY)).toBe(0)

  // Reloading stands for the next start. The browser's storage survives it, including the
  // withdrawn consent and the login, so the dialog appears and agreeing leads straight to the home
  // page.
  await page.reload()
  await getConsentDialog(page).getByRole('button', { name: '同意' }).click()
  await expect(page, 'the user is still logged in').toHaveURL(HOME_URL)
})
