/*
 * Follows the consent to the legal texts from the first start to its withdrawal, and checks how
 * the texts themselves are loaded, cleaned and shown. The consent is the entry `agreePrivacy` in
 * the browser's storage: 0 makes the app ask at its start, and 同意 turns it into 1. Tests set it
 * through `startApp` and read it back with `consent`. Responses are overridden before the action
 * that requests them, and the tests that try again rely on an override answering a single request.
 */
import { expect, test } from '../support/app.ts'

/**
 * Runs in the browser through `page.evaluate`, so it can't use variables of this file. A missing
 * entry gives `null`, which differs from a stored 0.
 */
const consent = () => JSON.parse(localStorage.getItem('agreePrivacy') ?? 'null')

test('the first start asks for consent, and its texts can be read before', async ({ startApp }) => {
  const page = await startApp({ localStorage: { agreePrivacy: 0 } })
  const asked = page.getByRole('dialog', { name: '服务协议及隐私政策' })
  await asked.getByRole('link', { name: '《免责声明》' }).first().click()
  await expect(page.getByRole('heading', { name: '免责声明' })).toBeVisible()
  // Reading a text does not count as an answer: after going back, the dialog must still be there.
  await page.goBack()
  await asked.getByRole('button', { name: '同意' }).click()
  await expect(asked).toHaveCount(0)
  await expect(page.getByRole('checkbox')).toBeChecked()
  expect(await page.evaluate(consent)).toBe(1)
})

test('without consent the app ends', async ({ startApp }) => {
  const page = await startApp({ localStorage: { agreePrivacy: 0 } })
  await page.getByRole('button', { name: '拒绝' }).click()
  await expect(page.getByText('应用已退出')).toBeVisible()
  expect(await page.evaluate(consent)).toBe(0)
})

test('each route shows its text', async ({ startApp, server }) => {
  const page = await startApp({ path: '/pages/notFound/NotFound' })
  const texts = [
    ['agreement/agreement', 'Velmora服务使用协议'],
    ['privacy/privacy', 'Velmora用户注册协议'],
    ['privacy/privacy?type=6', '快捷支付服务协议'],
    ['newPrivacy/NewPrivacy', 'Velmora隐私协议'],
    ['newPrivacy/NewPrivacy?type=7', '平台资质'],
    ['disclaimers/Disclaimers', '免责声明'],
  ]
  for (const [route, heading] of texts) {
    await page.goto(`${server.url}/?${heading}#/pages/${route}`) // another address, so that the app starts afresh
    await expect(page.getByRole('heading', { name: heading, level: 2 })).toBeVisible()
    // Compares the whole route including its query. `newPrivacy/NewPrivacy?type=7` therefore
    // counts as a different text, for which the button must be missing.
    await expect(page.getByRole('button', { name: '撤回同意' })).toHaveCount(route === 'newPrivacy/NewPrivacy' ? 1 : 0)
  }
})

test('what the server sends as HTML runs nothing, and its links open inside the app', async ({ startApp, server }) => {
  // Each way to run a script would set the title to 1, so the title checked at the end covers them
  // together. The frame has a document of its own and needs `parent.` to reach this one.
  const run = 'document.title=1'
  server.overrideResponse('agreementSetting', {
    data: {
      agreementVo: {
        content: `<p>好</p><script>${run}</script><img src=x onerror="${run}"><svg onload="${run}"></svg><iframe srcdoc="<script>parent.${run}</script>"></iframe>
    <a href="javascript:${run}">甲</a><p style="position:fixed;inset:0;width:300rpx">乙</p><a href="/pages/disclaimers/Disclaimers">免责声明</a>`,
      },
    },
  })
  const page = await startApp({ path: '/pages/agreement/agreement' })
  // The `javascript:` address could only run on a click, so the link has to be clicked before the
  // title is checked.
  await page.getByText('甲').click()
  // Of the three declarations only the width remains, converted from 300rpx to 3rem, which is
  // 100rpx for each rem.
  expect(await page.getByText('乙').getAttribute('style')).toBe('width:3rem')
  await page.getByText('免责声明').click()
  await expect(page).toHaveURL(/disclaimers\/Disclaimers/)
  await expect(page).toHaveTitle('Velmora')
})

test('a text that does not come can be asked for again', async ({ startApp, server }) => {
  server.overrideResponse('agreementSetting', { status: 500 })
  const page = await startApp({ path: '/pages/agreement/agreement' })
  await page.getByRole('button', { name: '重新加载' }).click()
  await expect(page.getByRole('heading', { name: 'Velmora服务使用协议' })).toBeVisible()
})

test('consent is taken back only when the server confirms it, and asked for at the next start', async ({
  startApp,
  server,
}) => {
  const page = await startApp({ path: '/pages/newPrivacy/NewPrivacy', user: 'main' })
  const withdraw = async () => {
    await page.getByRole('button', { name: '撤回同意' }).click()
    await page.getByRole('button', { name: '确认撤回' }).click()
  }
  // The number 1 is truthy but must not pass as a confirmation, so the stored consent stays 1
  // after the first attempt.
  server.overrideResponse('withdrawPrivacyConsent', { data: 1 })
  await withdraw()
  await expect(page.getByText('撤回失败，请检查网络后重试')).toBeVisible()
  expect(await page.evaluate(consent)).toBe(1)
  await withdraw()
  await expect(page.getByText('已撤回，即将退出应用')).toBeVisible()
  await expect(page.getByText('应用已退出')).toBeVisible()
  expect(await page.evaluate(consent)).toBe(0)
  // Starts the app again with the stored 0. After the user agrees, the home page opens without a
  // login, so the withdrawal has not logged them out.
  await page.reload()
  await page.getByRole('dialog', { name: '服务协议及隐私政策' }).getByRole('button', { name: '同意' }).click()
  await expect(page).toHaveURL(/pages\/index\/Index/)
})

test('maintenance ends with a tap', async ({ startApp }) => {
  const page = await startApp({ path: '/pages/notFound/NotFound', user: 'main' })
  await page.getByRole('button', { name: '点击刷新' }).click()
  await expect(page).toHaveURL(/pages\/index\/Index/)
})
