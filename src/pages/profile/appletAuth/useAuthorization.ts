import { requireData, type Fields } from '@/apis/http'
import { appletLogin } from '@/apis/login'
import { useAction, usePageTimeout } from '@/composables'
import { relaunch, replace, switchTab } from '@/navigation'
import { toast } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import {
  supportsWechatUserProfile,
  getWechatLoginCode,
  requestWechatUserInfo,
  requestWechatUserProfile,
} from '@/platform/wechatApplet'
import { completeLogin } from '@/services/login'
import { goHome } from '@/services/leavePage'
import { undefinedOnError } from '@/utils/wait'

const AUTHORIZATION_PAGE = '/pages/profile/appletAuth/AppletAuth'
const HOME_PAGE = '/pages/index/Index'
const TAB_PAGES = [HOME_PAGE, '/pages/growth/Growth', '/pages/circle/Circle', '/pages/mine/mine']

/** Returns an action that logs the user in with their WeChat account, for the app inside WeChat. */
export function useAuthorization() {
  const runLater = usePageTimeout()
  let isLoggedIn = false

  return useAction(async () => {
    if (isLoggedIn) return
    const hasUserProfile = await undefinedOnError(supportsWechatUserProfile())
    const fields = hasUserProfile ? await requestProfileFields() : await requestUserInfoFields()
    if (!fields) return

    const response = await appletLogin({ ...fields, returnUrl: AUTHORIZATION_PAGE })
    requireData(response?.token)
    isLoggedIn = true
    if (response.userinfo?.telephone) {
      toast('授权成功', 1500, 'success')
      runLater(1500, returnToPreviousPage)
    } else {
      runLater(0, () => replace('pages/profile/login/Login', { state: 'bind', code: 1 }))
    }
    completeLogin(response)
  })
}

/** Resolves with `undefined` if the user declines. */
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

/** Older versions of WeChat tell neither the name nor the avatar. */
async function requestUserInfoFields(): Promise<Fields | undefined> {
  const code = await undefinedOnError(getWechatLoginCode())
  if (!code) return undefined
  const userInfo = await undefinedOnError(requestWechatUserInfo())
  if (!userInfo) return undefined
  return { encryptedData: userInfo.encryptedData, iv: userInfo.iv, code, nickName: '', headImgUrl: '' }
}

/** Opens the page that needed the login. */
function returnToPreviousPage() {
  const route = storage.get<string>('appletAppBackUrl')
  if (!route) return goHome()
  const isTabPage = TAB_PAGES.some((page) => route.includes(page))
  return isTabPage ? relaunch(route) : replace(route)
}
