import { createInvalidResponseError, requireData, type Fields } from '@/apis/http'
import { appletLogin } from '@/apis/login'
import { useAction, usePageTimeout, useRunWhenOnTop } from '@/composables'
import { BIND_PHONE_QUERY } from '@/features/account/phone/phonePurpose'
import { relaunch, replace, switchTab } from '@/navigation'
import { MESSAGE_READING_MS, toast } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import {
  getWechatLoginCode,
  requestWechatUserInfo,
  requestWechatUserProfile,
  supportsWechatUserProfile,
} from '@/platform/wechatApplet'
import { goHome } from '@/services/leavePage'
import { completeLogin } from '@/services/login'
import { undefinedOnError } from '@/utils/wait'

/** The page that uses this composable. The server expects its path in each login request. */
const AUTHORIZATION_PAGE = '/pages/profile/appletAuth/AppletAuth'
const HOME_PAGE = '/pages/index/Index'
const TAB_PAGES = [HOME_PAGE, '/pages/growth/Growth', '/pages/circle/Circle', '/pages/mine/mine']

/** Returns an action that logs the user in with their WeChat account. Only for the mini program inside WeChat. */
export function useWechatLogin() {
  const runLater = usePageTimeout()
  const runWhenOnTop = useRunWhenOnTop()
  /**
   * Whether the user is logged in, and the next page opens. Prevents a second login meanwhile. The option
   * `lockAfterSuccess` of `useAction` can't do this: it would also lock the button after the user has declined.
   */
  let isLoggedIn = false

  return useAction(async () => {
    if (isLoggedIn) return
    const supportsUserProfile = await undefinedOnError(supportsWechatUserProfile())
    const wechatFields = supportsUserProfile ? await requestProfileFields() : await requestUserInfoFields()
    if (!wechatFields) return

    const response = requireData(await appletLogin({ ...wechatFields, returnUrl: AUTHORIZATION_PAGE }))
    if (!response.token) throw createInvalidResponseError()
    isLoggedIn = true
    const hasPhone = Boolean(response.userinfo?.telephone)
    // This message comes before `completeLogin`, which may show a warning in its place.
    if (hasPhone) toast('授权成功', MESSAGE_READING_MS, 'success')
    completeLogin(response)
    if (hasPhone) runLater(MESSAGE_READING_MS, openPageThatRequiredLogin)
    else runWhenOnTop(() => replace('pages/profile/login/Login', BIND_PHONE_QUERY))
  })
}

/**
 * Asks the user for their name and avatar, and returns the fields of the login request. Returns `undefined` if the user
 * declines, which also opens the home tab, or if WeChat sends no login code.
 */
async function requestProfileFields(): Promise<Fields | undefined> {
  const profile = await undefinedOnError(requestWechatUserProfile('获取用户昵称和头像'))
  if (!profile) {
    void switchTab(HOME_PAGE)
    return undefined
  }
  const code = await undefinedOnError(getWechatLoginCode())
  if (!code) return undefined
  const { encryptedData, iv, nickName, avatarUrl } = profile
  // `version` tells the server that the request contains a name and an avatar.
  return { encryptedData, iv, code, nickName, headImgUrl: avatarUrl, version: 'new' }
}

/**
 * Does the same as `requestProfileFields` for older versions of WeChat, which return neither the name nor the avatar.
 * If the user declines, the login page stays open.
 */
async function requestUserInfoFields(): Promise<Fields | undefined> {
  const code = await undefinedOnError(getWechatLoginCode())
  if (!code) return undefined
  const userInfo = await undefinedOnError(requestWechatUserInfo())
  if (!userInfo) return undefined
  return { encryptedData: userInfo.encryptedData, iv: userInfo.iv, code, nickName: '', headImgUrl: '' }
}

/**
 * Returns to the page that required the login. The mini program has stored its route under `appletAppBackUrl`. Without
 * one, the home page opens.
 */
function openPageThatRequiredLogin() {
  const route = storage.get<string>('appletAppBackUrl')
  if (!route) return goHome()
  const isTabPage = TAB_PAGES.some((tabPage) => route.includes(tabPage)) // The route may contain a query as well.
  // `replace` can't open tab pages, and `switchTab` would ignore the query of the route.
  return isTabPage ? relaunch(route) : replace(route)
}
