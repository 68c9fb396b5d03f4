import { shallowRef } from 'vue'
import { useAction } from '@/composables'
import { onReturn, push, replace, topPage, usePage } from '@/navigation'
import { storage } from '@/platform/storage'
import { goBackOrHome } from '@/services/leavePage'
import { LIVE_ENTRY_STATE_KEY } from '@/services/live/sites'
import { openLiveWebview } from '@/services/live/webview'
import { endSession, isLoggedIn } from '@/store/session'
import { readVelmoraToken } from '../token'
import { formatLiveEntryError, TRY_LATER } from './errors'
import { buildLiveRoomUrl, buildEntryState } from './liveEntry'
import { LIVE_ENTRY_ROUTE, addAppOptions } from './options'
import { validateLiveEntryToken } from './validateLogin'

interface PanelText {
  title: string
  desc: string
}
const PREPARING: PanelText = { title: '正在准备直播入口', desc: '正在生成本次观看凭证，请稍候。' }
const LOGIN_REQUIRED: PanelText = { title: '请先登录', desc: '正在前往手机号登录，登录后将自动返回直播入口。' }
const NO_DOMAIN: PanelText = { title: '直播域名未配置', desc: TRY_LATER }

/**
 * Leads the user from a link into its live room, after a login if needed. The room replaces this page. Until then, the
 * page shows `panel`. Call `start` when the page is ready, and again if the user retries.
 */
export function useLiveEntry() {
  const page = usePage()
  const options = addAppOptions(page.query)
  const panel = shallowRef(PREPARING)
  const showRetry = shallowRef(false)
  /** Whether the user has opened another page on top of this one. `onReturn` starts again when that page is closed. */
  let isWaitingForReturn = false
  let hasOpenedLogin = false

  const start = useAction(async () => {
    showRetry.value = false
    isWaitingForReturn = false
    try {
      await enterRoom()
    } catch (error) {
      showError(formatLiveEntryError(error))
    }
  })

  async function enterRoom(): Promise<void> {
    const token = readVelmoraToken()
    if (!token) return openLogin()
    const isTokenValid = await validateLiveEntryToken(options, token)
    if (!isTokenValid) {
      // The user may have logged in again in the meantime. Then the new login counts.
      if (token !== readVelmoraToken()) return enterRoom()
      endSession('expired')
      return openLogin()
    }
    const state = await buildEntryState(options, token)
    if (!state.liveDomain) return showError(NO_DOMAIN)
    if (waitIfCovered()) return
    storage.set(LIVE_ENTRY_STATE_KEY, state)
    await openLiveWebview(buildLiveRoomUrl(state), replace)
  }

  async function openLogin() {
    panel.value = LOGIN_REQUIRED
    if (waitIfCovered()) return
    // Nothing in the app reads this, because `onReturn` continues after the login.
    storage.set('returnH5Url', LIVE_ENTRY_ROUTE)
    hasOpenedLogin = true
    await push('pages/profile/login/Login')
  }

  /**
   * Returns true if the user has opened another page on top of this one, which the room and the login must neither
   * replace nor cover. `onReturn` then starts again later.
   */
  function waitIfCovered(): boolean {
    isWaitingForReturn = topPage.value !== page
    return isWaitingForReturn
  }

  function showError(text: PanelText) {
    panel.value = text
    showRetry.value = true
  }

  onReturn(() => {
    const isBackFromLogin = hasOpenedLogin
    hasOpenedLogin = false
    const hasCanceledLogin = isBackFromLogin && !isLoggedIn()
    if (hasCanceledLogin) return goBackOrHome()
    if (!isBackFromLogin && !isWaitingForReturn) return
    panel.value = PREPARING
    void start()
  })

  return { panel, showRetry, start }
}
