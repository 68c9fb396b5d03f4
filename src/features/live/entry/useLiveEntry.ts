import { shallowRef } from 'vue'
import { useAction } from '@/habits'
import { back, onReturn, push, replace, topPage, usePage } from '@/navigation'
import { storage } from '@/platform/storage'
import { LIVE_ENTRY_STATE_KEY, openLiveWebview } from '@/services/live/address'
import { endSession, isLoggedIn } from '@/store/session'
import { readVelmoraToken } from '../token'
import { formatLiveEntryError, TRY_LATER } from './failures'
import { buildAuthorizedLiveRedirectUrl, buildEntryState, validateLiveEntryToken } from './liveEntry'
import { LIVE_ENTRY_ROUTE, normalizeLiveEntryRuntimeOptions, shouldUseDirectAppBridge } from './options'

const PREPARING = { title: '正在准备直播入口', desc: '正在生成本次观看凭证，请稍候。' }
const TO_LOGIN = { title: '请先登录', desc: '正在前往手机号登录，登录后将自动返回直播入口。' }
const NO_DOMAIN = { title: '直播域名未配置', desc: TRY_LATER }

/** Leads from a link into its room, by way of the login if need be. The page gives way to the room. */
export function useLiveEntry() {
  const page = usePage()
  const options = normalizeLiveEntryRuntimeOptions(page.query, true)
  const panel = shallowRef(PREPARING)
  const showRetry = shallowRef(false)

  /** An answer that comes when another page is on top must not replace that one. */
  let overtaken = false
  let askedToLogIn = false
  function isStillHere() {
    overtaken = topPage.value !== page
    return !overtaken
  }

  function fail(words: typeof PREPARING) {
    panel.value = words
    showRetry.value = true
  }

  async function goToLogin() {
    panel.value = TO_LOGIN
    if (!isStillHere()) return
    storage.set('returnH5Url', LIVE_ENTRY_ROUTE)
    askedToLogIn = true
    await push('pages/profile/login/Login')
  }

  async function enter() {
    const token = readVelmoraToken()
    if (!token) return goToLogin()
    if (!(await validateLiveEntryToken(options, token))) {
      if (token === readVelmoraToken()) endSession('refused')
      return goToLogin()
    }
    const directApp = shouldUseDirectAppBridge(options, true)
    const state = await buildEntryState(options, token, { directApp })
    if (!state.liveDomain) return fail(NO_DOMAIN)
    if (!isStillHere()) return
    storage.set(LIVE_ENTRY_STATE_KEY, state)
    await openLiveWebview(buildAuthorizedLiveRedirectUrl(state), replace)
  }

  const start = useAction(async () => {
    showRetry.value = overtaken = false
    await enter().catch((error) => fail(formatLiveEntryError(error)))
  })
  onReturn(() => {
    const gaveUp = askedToLogIn && !isLoggedIn()
    if (gaveUp) return back()
    if (askedToLogIn || overtaken) void start()
    askedToLogIn = false
  })

  return { panel, showRetry, start }
}
