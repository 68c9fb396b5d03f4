/**
 * There are two kinds of campaigns with a draw. In the lottery (做任务抽奖), users get tickets for daily tasks. In the
 * lantern quiz (元宵猜灯谜), they get a ticket for answering everything correctly.
 */

import { getAnswerResultList, getLotteryResultList } from '@/apis/campaigns'

/** Decides about the colors and pictures of the pages. */
export type CampaignTheme = 'lottery' | 'lantern'

/** What differs between the two kinds. The small differences in texts and limits are intended. */
export interface DrawKind {
  theme: CampaignTheme
  /** The path of the campaign's page. */
  path: string
  /** Whether the tasks start again every day. */
  hasDailyTasks: boolean
  /** The id under which the server stores the title and the picture for sharing. */
  shareType: number
  /** The picture on which a new ticket shows its number. */
  ticketPicture: string
  loadWinners: typeof getLotteryResultList
  /** The path of the page with all winners of one prize. */
  allWinnersPath: string
  /** A prize has a link to `allWinnersPath` if it has at least this many winners. */
  minWinnersForLink: number
  linkArrowPicture: string
  /** Only the highest prizes can show their winners with large avatars. This is the number of these prizes. */
  maxPrizesWithLargeAvatars: number
  /** Shown if the time of the draw has come, but the server has no winners yet. */
  notDrawnYetText: string
}

export const LOTTERY: DrawKind = {
  theme: 'lottery',
  path: '/pages/home/newDayActivity/NewDayActivity',
  hasDailyTasks: true,
  shareType: 24,
  ticketPicture: '/static/growth/new_activity_modal.png',
  loadWinners: getLotteryResultList,
  allWinnersPath: '/pages/home/newDayActivity/AllResult',
  minWinnersForLink: 12,
  linkArrowPicture: '/static/growth/new_activity_arrow.png',
  maxPrizesWithLargeAvatars: Infinity,
  notDrawnYetText: '喝杯茶休息一下，大奖马上揭晓~',
}

export const LANTERN_QUIZ: DrawKind = {
  theme: 'lantern',
  path: '/pages/grow/lanternFestival/LanternFestival',
  hasDailyTasks: false,
  shareType: 26,
  ticketPicture: '/static/growth/new_modal.png',
  loadWinners: getAnswerResultList,
  allWinnersPath: '/pages/grow/lanternFestival/AllPrizeReasult', // Spelled like the route.
  minWinnersForLink: 13,
  linkArrowPicture: '/static/growth/yxiao.png',
  maxPrizesWithLargeAvatars: 3,
  notDrawnYetText: '喝杯茶休息一下，大奖马上揭晓',
}
