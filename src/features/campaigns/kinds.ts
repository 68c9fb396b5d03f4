import { getAnswerResultList, getLotteryResultList } from '@/apis/study'

export type CampaignTheme = 'lottery' | 'lantern'

/** The properties in which the two campaigns with a draw differ. */
export interface DrawKind {
  theme: CampaignTheme
  page: string
  /** The user gets the same tasks again every day. */
  hasDailyTasks: boolean
  /** The server's code for what is shared. */
  shareType: number
  /** The picture on which a new ticket shows its number. */
  ticketPicture: string
  loadWinners: typeof getLotteryResultList
  allWinnersPage: string
  /** A prize with at least so many winners has a link to the page with all of them. */
  minWinnersForLink: number
  linkArrowPicture: string
  /** How many prizes, from the first on, may show large avatars. They do so if they have few winners. */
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

/** A quiz at the lantern festival. Users who answer everything correctly take part in the draw. */
export const LANTERN: DrawKind = {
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
