import { configureHttp, RESPONSE_CODE as CODE } from '@/apis/http'
import { currentRoute, relaunch } from '@/navigation'
import { whenShown } from '@/platform/appState'
import { toast } from '@/platform/feedback'
import { isIos } from '@/platform/system'
import { endCampaign } from '@/services/campaign'
import { showCircle } from '@/services/launch'
import { openLogin } from '@/store/gate'
import { trustLogin } from '@/store/lastMember'
import { endSession, isLoggedIn, session } from '@/store/session'
import { wait } from '@/utils/wait'

const HOME = 'pages/index/Index'
const COOLING_OFF = 'pages/profile/logoutCalmTime/LogoutCalmTime'
const SMALL_TARGET = 'pages/home/smallTarget/SmallTarget'
const MAINTENANCE = 'pages/notFound/NotFound'

/** Where an iOS guest keeps browsing when the server asks for a login. A member whose login has ended becomes one. */
const GUEST_PAGES = new Set([
  HOME,
  'pages/home/swiperVideoList/SwiperVideoList',
  'pages/home/videoList/videoList',
  'pages/circle/Circle',
  'pages/mine/mine',
  'pages/profile/mySetting/mySetting',
])

/** Answers that come together lead somewhere once. */
const underway = new Set<string>()
async function once(what: string, ms: number, go: () => Promise<unknown>) {
  if (underway.has(what)) return
  underway.add(what)
  await wait(ms)
  await go()
  underway.delete(what)
}

function loginRefused(_msg: string, sent?: number) {
  if (isLoggedIn()) endSession('refused')
  if (!isIos() || !GUEST_PAGES.has(currentRoute())) void openLogin(sent)
}

async function loginReplaced(words: string) {
  endSession('replaced')
  await whenShown()
  toast(words)
  void once('login', 1500, () => openLogin())
}

const unlessOn = (page: string, ms: number, target: string) => {
  if (currentRoute() !== page) void once(target, ms, () => relaunch(target))
}

const reactions: Record<number | string, (msg: string, sent?: number) => void> = {
  [CODE.UNAUTHORIZED]: loginRefused,
  [CODE.PHONE_BOUND]: () => loginReplaced('你已绑定手机号，请返回查看'),
  [CODE.USER_LOGOUT]: loginReplaced,
  [CODE.LOGOUT_CALM]: () => unlessOn(COOLING_OFF, 0, COOLING_OFF),
  [CODE.CIRCLE_CLOSED]() {
    if (!underway.has('circle')) toast('学习圈已关闭')
    showCircle(false)
    void once('circle', 1500, () => relaunch(HOME))
  },
  [CODE.GOAL_EXPIRED](words) {
    if (!underway.has(HOME)) toast(words || '目标已失效')
    unlessOn(SMALL_TARGET, 1500, HOME)
  },
  maintenance: () => unlessOn(MAINTENANCE, 0, MAINTENANCE),
}

export function answerServer() {
  configureHttp({
    token: () => session.token,
    react: (what, msg, sent) => reactions[what]?.(msg, sent),
    known: trustLogin,
    // A campaign that has ended is forgotten when one of its silent reports hears so.
    overheard(msg) {
      if (/任务时间已截止|活动已关闭/.test(msg ?? '')) endCampaign()
    },
  })
}
