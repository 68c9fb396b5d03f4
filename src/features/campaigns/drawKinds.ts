import { getAnswerResultList, getLotteryResultList } from '@/apis/campaigns'

/**
 * There are two kinds of campaigns with a draw. In the lottery (做任务抽奖), users get tickets for daily tasks. In the
 * lantern quiz (元宵猜灯谜), they get a ticket for answering everything correctly.
 */

export type CampaignTheme = 'lottery' | 'lantern'

/** What differs between the two kinds. */
export interface DrawKind {
  theme: CampaignTheme
  page: string
  /** The tasks start again every day. */
  hasDailyTasks: boolean
  /** The number of the server's share settings. */
  shareType: number
  /** The picture on which a new ticket shows its number. */
  ticketPicture: string
  loadWinners: typeof getLotteryResultList
  /** The page with all winners of one prize. */
  allWinnersPage: string
  /** A prize has a link to `allWinnersPage` if it has at least this many winners. */
  minWinnersForLink: number
  linkArrowPicture: string
  /** How many prizes can have large avatars, counted from the highest prize. Prizes with many winners never do. */
  maxPrizesWithLargeAvatars: number
  notDrawnYetText: string
}

export const LOTTERY: DrawKind = {
  theme: 'lottery',
  page: '/pages/home/newDayActivity/NewDayActivity',
  hasDailyTasks: true,
  shareType: 24,
  ticketPicture: '/static/growth/new_activity_modal.png',
  loadWinners: getLotteryResultList,
  allWinnersPage: '/pages/home/newDayActivity/AllResult',
  minWinnersForLink: 12,
  linkArrowPicture: '/static/growth/new_activity_arrow.png',
  maxPrizesWithLargeAvatars: Infinity,
  notDrawnYetText: '喝杯茶休息一下，大奖马上揭晓~',
}

export const LANTERN_QUIZ: DrawKind = {
  theme: 'lantern',
  page: '/pages/grow/lanternFestival/LanternFestival',
  hasDailyTasks: false,
  shareType: 26,
  ticketPicture: '/static/growth/new_modal.png',
  loadWinners: getAnswerResultList,
  allWinnersPage: '/pages/grow/lanternFestival/AllPrizeReasult',
  minWinnersForLink: 13,
  linkArrowPicture: '/static/growth/yxiao.png',
  maxPrizesWithLargeAvatars: 3,
  notDrawnYetText: '喝杯茶休息一下，大奖马上揭晓',
}
