import { requireData, type Fields } from '@/apis/http'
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

const AUTHORIZATION_PAGE = '/pages/profile/appletAuth/AppletAuth'
const HOME_PAGE = '/pages/index/Index'
const TAB_PAGES = [HOME_PAGE, '/pages/growth/Growth', '/pages/circle/Circle', '/pages/mine/mine']

/** Returns an action that logs the user in with their WeChat account. Only for the mini program inside WeChat. */
export function useWechatLogin() {
  const runLater = usePageTimeout()
  const runWhenOnTop = useRunWhenOnTop()
  let isLoggedIn = false

  return useAction(async () => {
    if (isLoggedIn) return
    const supportsUserProfile = await undefinedOnError(supportsWechatUserProfile())
    const wechatFields = supportsUserProfile ? await requestProfileFields() : await requestUserInfoFields()
    if (!wechatFields) return

    const response = requireData(await appletLogin({ ...wechatFields, returnUrl: AUTHORIZATION_PAGE }))
    requireData(response.token) // Without a token, the login has failed.
    isLoggedIn = true
    const hasPhone = Boolean(response.userinfo?.telephone)
    if (hasPhone) {
      toast('授权成功', MESSAGE_READING_MS, 'success')
      runLater(MESSAGE_READING_MS, openPageThatRequiredLogin)
    } else {
      runWhenOnTop(() => replace('pages/profile/login/Login', BIND_PHONE_QUERY))
    }
    // Comes last, because it may show a warning, which has to replace the message above.
    completeLogin(response)
  })
}

/**
 * Asks the user for their name and avatar. If the user declines, the home tab opens and the promise resolves with
 * `undefined`.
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
  return { encryptedData, iv, code, nickName, headImgUrl: avatarUrl, version: 'new' }
}

/** For older versions of WeChat, in which the app receives neither the name nor the avatar. */
async function requestUserInfoFields(): Promise<Fields | undefined> {
  const code = await undefinedOnError(getWechatLoginCode())
  if (!code) return undefined
  const userInfo = await undefinedOnError(requestWechatUserInfo())
  if (!userInfo) return undefined
  return { encryptedData: userInfo.encryptedData, iv: userInfo.iv, code, nickName: '', headImgUrl: '' }
}

/** The mini program stores the route of the page that required the login. Without it, the home page opens. */
function openPageThatRequiredLogin() {
  const route = storage.get<string>('appletAppBackUrl')
  if (!route) return goHome()
  const isTabPage = TAB_PAGES.some((tabPage) => route.includes(tabPage))
  // `replace` can't open tab pages, and `switchTab` would ignore the query of the route.
  return isTabPage ? relaunch(route) : replace(route)
}
