import { shallowRef } from 'vue'
import { useAction } from '@/composables'
import { back, onReturn, push, replace, topPage, usePage } from '@/navigation'
import { storage } from '@/platform/storage'
import { LIVE_ENTRY_STATE_KEY } from '@/services/live/sites'
import { openLiveWebview } from '@/services/live/webview'
import { endSession, isLoggedIn } from '@/store/session'
import { readVelmoraToken } from '../token'
import { formatLiveEntryError, TRY_LATER } from './errors'
import { buildAuthorizedLiveRedirectUrl, buildEntryState } from './liveEntry'
import { LIVE_ENTRY_ROUTE, normalizeLiveEntryRuntimeOptions, shouldUseDirectAppBridge } from './options'
import { validateLiveEntryToken } from './validateLogin'

interface PanelText {
  title: string
  desc: string
}
const PREPARING: PanelText = { title: '正在准备直播入口', desc: '正在生成本次观看凭证，请稍候。' }
const LOGIN_REQUIRED: PanelText = { title: '请先登录', desc: '正在前往手机号登录，登录后将自动返回直播入口。' }
const NO_DOMAIN: PanelText = { title: '直播域名未配置', desc: TRY_LATER }

/**
 * Leads the user from a link into its live room, after a login if needed. The room replaces this page. `panel` contains
 * what the page shows meanwhile. Call `start` when the page is ready, and again if the user retries.
 */
export function useLiveEntry() {
  const page = usePage()
  const options = normalizeLiveEntryRuntimeOptions(page.query, { isInApp: true })
  const panel = shallowRef(PREPARING)
  const showRetry = shallowRef(false)
  /** The room or the login was ready to open, but the user had already opened another page on top of this one. */
  let wasInterrupted = false
  let hasOpenedLogin = false

  // During a retry, the panel still shows the last error.
  const start = useAction(async () => {
    showRetry.value = false
    wasInterrupted = false
    try {
      await enterRoom()
    } catch (error) {
      showError(formatLiveEntryError(error))
    }
  })

  async function enterRoom() {
    const token = readVelmoraToken()
    if (!token) return openLogin()
    const isTokenValid = await validateLiveEntryToken(options, token)
    if (!isTokenValid) {
      // The user may have logged in again meanwhile. That login must not end.
      if (token === readVelmoraToken()) endSession('expired')
      return openLogin()
    }
    const directApp = shouldUseDirectAppBridge(options, { isInApp: true })
    const state = await buildEntryState(options, token, { directApp })
    if (!state.liveDomain) return showError(NO_DOMAIN)
    if (checkInterrupted()) return
    storage.set(LIVE_ENTRY_STATE_KEY, state)
    await openLiveWebview(buildAuthorizedLiveRedirectUrl(state), replace)
  }

  async function openLogin() {
    panel.value = LOGIN_REQUIRED
    if (checkInterrupted()) return
    // The app doesn't read this itself. `onReturn` continues after the login.
    storage.set('returnH5Url', LIVE_ENTRY_ROUTE)
    hasOpenedLogin = true
    await push('pages/profile/login/Login')
  }

  /**
   * Returns true if the user has opened another page on top of this one. The room and the login must neither replace
   * nor cover that page, so `onReturn` starts again later.
   */
  function checkInterrupted(): boolean {
    wasInterrupted = topPage.value !== page
    return wasInterrupted
  }

  function showError(text: PanelText) {
    panel.value = text
    showRetry.value = true
  }

  onReturn(() => {
    const isBackFromLogin = hasOpenedLogin
    hasOpenedLogin = false
    const hasCanceledLogin = isBackFromLogin && !isLoggedIn()
    if (hasCanceledLogin) return back()
    if (isBackFromLogin) panel.value = PREPARING
    if (isBackFromLogin || wasInterrupted) void start()
  })

  return { panel, showRetry, start }
}
