import { configureHttp, RESPONSE_CODE } from '@/apis/http'
import { getCurrentPath, relaunch } from '@/navigation'
import { HOME_PAGE } from '@/navigation/appConfig'
import { whenAppInForeground } from '@/platform/appState'
import { toast, MESSAGE_READING_MS } from '@/platform/feedback'
import { isIos } from '@/platform/system'
import { clearCurrentCampaign } from '@/services/campaign'
import { setCircleTabVisible } from '@/services/circleTab'
import { openLogin } from '@/store/loginPage'
import { markLoginVerified } from '@/store/lastSessionEnd'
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
    onAppWideCode: (code, message, requestedAt) => responseCodeHandlers[code]?.(message, requestedAt),
    onTokenAccepted: markLoginVerified,
    onSilencedMessage(message) {
      // The app reports the user's steps in a campaign silently. These messages say that the campaign has ended.
      if (/任务时间已截止|活动已关闭/.test(message)) clearCurrentCampaign()
    },
  })
}

/** `requestedAt` is when the request was sent, in ms. */
type ResponseCodeHandler = (message: string, requestedAt?: number) => void

const responseCodeHandlers: Record<number | 'maintenance', ResponseCodeHandler> = {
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
    if (getCurrentPath() !== COOLING_OFF_PAGE) void relaunchOnce(COOLING_OFF_PAGE)
  },
  [RESPONSE_CODE.CIRCLE_CLOSED]() {
    setCircleTabVisible(false)
    void relaunchOnce(HOME_PAGE, '学习圈已关闭')
  },
  [RESPONSE_CODE.GOAL_EXPIRED](message) {
    const notice = message || '目标已失效'
    // The page with all goals stays open.
    if (getCurrentPath() === GOALS_PAGE) toast(notice)
    else void relaunchOnce(HOME_PAGE, notice)
  },
  /**
   * The server is down for maintenance. This isn't the code of a response: `apis/http.ts` detects this and reports it.
   */
  maintenance() {
    if (getCurrentPath() !== MAINTENANCE_PAGE) void relaunchOnce(MAINTENANCE_PAGE)
  },
}

async function endSessionAndAskForLogin(message: string) {
  endSession('replaced')
  await whenAppInForeground()
  toast(message)
  await wait(MESSAGE_READING_MS)
  await openLogin()
}

/** Pages that `relaunchOnce` is about to open, or is opening. */
const pendingPages = new Set<string>()

/**
 * Closes all pages and opens this one, after the user has read the message, if there is one. Several requests often get
 * the same code at once, so until the page is open, further calls for it do nothing.
 */
async function relaunchOnce(page: string, message?: string) {
  if (pendingPages.has(page)) return
  pendingPages.add(page)
  if (message) {
    toast(message)
    await wait(MESSAGE_READING_MS)
  }
  await relaunch(page)
  pendingPages.delete(page)
}
