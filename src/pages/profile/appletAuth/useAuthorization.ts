import { requireData, type Fields } from '@/apis/http'
import { appletLogin } from '@/apis/login'
import { useAction, usePageTimeout, useRunWhenOnTop } from '@/composables'
import { BIND_PHONE_QUERY } from '@/features/account/phone/phonePurpose'
import { relaunch, replace, switchTab } from '@/navigation'
import { toast } from '@/platform/feedback'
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
const TOAST_MS = 1500

/** For the app inside WeChat: returns an action that logs the user in with their WeChat account. */
export function useAuthorization() {
  const runLater = usePageTimeout()
  const runWhenOnTop = useRunWhenOnTop()
  let isLoggedIn = false

  return useAction(async () => {
    if (isLoggedIn) return
    const hasUserProfile = await undefinedOnError(supportsWechatUserProfile())
    const wechatFields = hasUserProfile ? await requestProfileFields() : await requestUserInfoFields()
    if (!wechatFields) return

    const response = await appletLogin({ ...wechatFields, returnUrl: AUTHORIZATION_PAGE })
    requireData(response?.token)
    isLoggedIn = true
    const hasPhone = Boolean(response.userinfo?.telephone)
    if (hasPhone) {
      toast('授权成功', TOAST_MS, 'success')
      runLater(TOAST_MS, returnToPreviousPage)
    } else {
      runWhenOnTop(() => replace('pages/profile/login/Login', BIND_PHONE_QUERY))
    }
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

/** Opens the page that required the login. */
function returnToPreviousPage() {
  const route = storage.get<string>('appletAppBackUrl')
  if (!route) return goHome()
  const isTabPage = TAB_PAGES.some((tabPage) => route.includes(tabPage))
  return isTabPage ? relaunch(route) : replace(route)
}
