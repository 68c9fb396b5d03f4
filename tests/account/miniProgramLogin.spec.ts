/** Tests the login in the mini program, which is the version of the app that runs inside WeChat. */

import { expect, test, WITHOUT_ANIMATIONS } from '../support/app.ts'
import { readLocalStorage, tapOnScreen, tapContaining } from '../support/pageActions.ts'

test.use(WITHOUT_ANIMATIONS)

for (const { title, isOldWechat, expectedVersion } of [
  { title: 'a current version', isOldWechat: false, expectedVersion: 'new' },
  { title: 'an old version', isOldWechat: true, expectedVersion: undefined },
]) {
  test(`with ${title} of WeChat, a user without a phone number is asked for one`, async ({ startApp, server }) => {
    const page = await startApp({
      path: '/pages/profile/appletAuth/AppletAuth',
      localStorage: { 'runtime:oldWechat': isOldWechat },
    })
    await tapContaining(page, '微信授权')
    await tapOnScreen(page, '允许')
    // The wait for this page comes before the look at the requests, because `find` doesn't wait:
    // the server must have received the login request by then.
    await expect(page).toHaveURL(/login\/Login\?state=bind&code=1/)
    const request = server.requests.find(({ path }) => path === '/appletLogin')!
    // For an old version, `undefined` means that the request must lack this field.
    expect(request.fields.version).toBe(expectedVersion)
    // The user has a token already, before a phone number is bound.
    expect(await readLocalStorage(page, 'token')).not.toBeNull()
  })
}
