import { configureHttp, RESPONSE_CODE } from '@/apis/http'
import { getCurrentPath, relaunch } from '@/navigation'
import { HOME_PAGE } from '@/navigation/appConfig'
import { whenAppInForeground } from '@/platform/appState'
import { toast, MESSAGE_READING_MS } from '@/platform/feedback'
import { isIos } from '@/platform/system'
import { clearCurrentCampaign } from '@/services/campaign'
import { setCircleTabVisible } from '@/services/circleTab'
import { openLogin } from '@/store/loginPage'
import { markLoginVerified } from '@/store/lastLogin'
import { endSession, isLoggedIn, session } from '@/store/session'
import { wait } from '@/utils/wait'

const COOLING_OFF_PAGE = 'pages/profile/logoutCalmTime/LogoutCalmTime'
const GOALS_PAGE = 'pages/home/smallTarget/SmallTarget'
/** In spite of its name, this page tells the user that the server is down for maintenance. */
const MAINTENANCE_PAGE = 'pages/notFound/NotFound'

/** On iOS these pages work without a login, so they stay open when the login has ended. */
const IOS_GUEST_PAGES = new Set([
  HOME_PAGE,
  'pages/home/swiperVideoList/SwiperVideoList',
  'pages/home/videoList/videoList',
  'pages/circle/Circle',
  'pages/mine/mine',
  'pages/profile/mySetting/mySetting',
])

/**
 * Tells `apis/http.ts` where to find the login, and what to do about app-wide codes: codes that the response to any
 * request may contain, and to which the app as a whole reacts.
 */
export function connectRequestLayer() {
  configureHttp({
    getToken: () => session.token,
    onAppWideCode: (code, message, requestedAt) => codeHandlers[code]?.(message, requestedAt),
    onTokenAccepted: markLoginVerified,
    onSilencedMessage(message) {
      // The app reports the user's steps in a campaign silently. These messages say that the campaign has ended.
      if (/任务时间已截止|活动已关闭/.test(message)) clearCurrentCampaign()
    },
  })
}

/** `requestedAt` is when the request was sent, in ms. */
type CodeHandler = (message: string, requestedAt?: number) => void

const codeHandlers: Record<number | string, CodeHandler> = {
  [RESPONSE_CODE.UNAUTHORIZED](_message, requestedAt) {
    if (isLoggedIn()) endSession('expired')
    const staysAsGuest = isIos() && IOS_GUEST_PAGES.has(getCurrentPath())
    // After the user has declined to log in, only a request that follows a new tap opens the login page again.
    if (!staysAsGuest) void openLogin(requestedAt)
  },
  [RESPONSE_CODE.PHONE_BOUND]: () => endSessionAndAskForLogin('你已绑定手机号，请返回查看'),
  [RESPONSE_CODE.USER_LOGOUT]: (message) => endSessionAndAskForLogin(message),
  [RESPONSE_CODE.LOGOUT_CALM]() {
    // The user has deleted the account. On this page, they can still undo that.
    if (getCurrentPath() !== COOLING_OFF_PAGE) relaunchOnce(COOLING_OFF_PAGE)
  },
  [RESPONSE_CODE.CIRCLE_CLOSED]() {
    setCircleTabVisible(false)
    showMessageAndRelaunch('学习圈已关闭', HOME_PAGE)
  },
  [RESPONSE_CODE.GOAL_EXPIRED](message) {
    const notice = message || '目标已失效'
    // The page with all goals stays open.
    if (getCurrentPath() === GOALS_PAGE) toast(notice)
    else showMessageAndRelaunch(notice, HOME_PAGE)
  },
  maintenance() {
    if (getCurrentPath() !== MAINTENANCE_PAGE) relaunchOnce(MAINTENANCE_PAGE)
  },
}

async function endSessionAndAskForLogin(message: string) {
  endSession('replaced')
  await whenAppInForeground()
  toast(message)
  void runOnce('login', MESSAGE_READING_MS, () => openLogin())
}

function showMessageAndRelaunch(message: string, page: string) {
  if (pendingActions.has(page)) return
  toast(message)
  relaunchOnce(page, MESSAGE_READING_MS)
}

function relaunchOnce(page: string, delayMs = 0) {
  void runOnce(page, delayMs, () => relaunch(page))
}

/** Keys of the actions that will run soon, or are running. */
const pendingActions = new Set<string>()

/**
 * Several requests often get the same code at once. While an action is pending, further calls with its key do nothing.
 * The action opens a page, so it never rejects.
 */
async function runOnce(key: string, delayMs: number, action: () => Promise<unknown>) {
  if (pendingActions.has(key)) return
  pendingActions.add(key)
  await wait(delayMs)
  await action()
  pendingActions.delete(key)
}
