/*
 * Logs the user in through WeChat, then opens the next page. The action gathers WeChat fields in
 * one of two ways, depending on `hasUserProfile`, and sends them with a login code to
 * `appletLogin`. Without fields, it sends nothing. An account with a telephone returns to the
 * stored route; one without goes to the login page to bind.
 */
import { required, type Fields } from '@/apis/http'
import { appletLogin } from '@/apis/login'
import { useAction, useLater } from '@/habits'
import { relaunch, replace, switchTab } from '@/navigation'
import { toast } from '@/platform/feedback'
import { storage } from '@/platform/storage'
import { hasUserProfile, wechatLoginCode, wechatUserInfo, wechatUserProfile } from '@/platform/wechatApplet'
import { takeLogin } from '@/services/signIn'
import { goHome } from '@/services/wayOut'
import { orNothing } from '@/utils/wait'

const HERE = '/pages/profile/appletAuth/AppletAuth'
const HOME = '/pages/index/Index'
const FIRST_PAGES = [HOME, '/pages/growth/Growth', '/pages/circle/Circle', '/pages/mine/mine']

async function byProfile(): Promise<Fields | undefined> {
  const profile = await orNothing(wechatUserProfile('获取用户昵称和头像'))
  // Without a profile, the home tab opens and the `undefined` result ends the login.
  if (!profile) return void switchTab(HOME)
  const code = await orNothing(wechatLoginCode())
  const { encryptedData, iv, nickName, avatarUrl } = profile
  return code ? { encryptedData, iv, code, nickName, headImgUrl: avatarUrl, version: 'new' } : undefined
}

async function byUserInfo(): Promise<Fields | undefined> {
  const code = await orNothing(wechatLoginCode())
  const user = code ? await orNothing(wechatUserInfo()) : undefined
  return user && { encryptedData: user.encryptedData, iv: user.iv, code, nickName: '', headImgUrl: '' }
}

/** To the page that needed the login. */
function goBack() {
  const route = storage.get<string>('appletAppBackUrl')
  if (!route) return goHome()
  // `includes` also matches a route with a query, so `/pages/mine/mine?a=1` is relaunched.
  return FIRST_PAGES.some((page) => route.includes(page)) ? relaunch(route) : replace(route)
}

export function useAuthorisation() {
  const later = useLater()
  // Stays false when fields are missing or the request fails, so the user can try again.
  let done = false
  return useAction(async () => {
    if (done) return
    const fields = await ((await orNothing(hasUserProfile())) ? byProfile() : byUserInfo())
    if (!fields) return
    const answer = await appletLogin({ ...fields, returnUrl: HERE })
    required(answer?.token)
    done = true
    if (answer.userinfo?.telephone) {
      toast('授权成功', 1500, 'success')
      later(1500, goBack)
    } else {
      later(0, () => replace('pages/profile/login/Login', { state: 'bind', code: 1 }))
    }
    takeLogin(answer)
  })
}
