import { getAnswerResultList, getLotteryResultList } from '@/apis/study'

export type Look = 'lottery' | 'lantern'

/** What differs between the two campaigns that end in a draw. */
export interface DrawKind {
  look: Look
  page: string
  /** Its tasks begin anew every day. */
  daily: boolean
  shareType: number
  /** The picture that a new ticket's number stands on. */
  ticketCard: string
  winners: typeof getLotteryResultList
  allWinnersPage: string
  /** From so many winners on, a prize links to all of them. */
  linkFrom: number
  arrow: string
  /** So many prizes may show their few winners large. */
  largePrizes: number
  notDrawnYet: string
}

export const LOTTERY: DrawKind = {
  look: 'lottery',
  page: '/pages/home/newDayActivity/NewDayActivity',
  daily: true,
  shareType: 24,
  ticketCard: '/static/growth/new_activity_modal.png',
  winners: getLotteryResultList,
  allWinnersPage: '/pages/home/newDayActivity/AllResult',
  linkFrom: 12,
  arrow: '/static/growth/new_activity_arrow.png',
  largePrizes: Infinity,
  notDrawnYet: '喝杯茶休息一下，大奖马上揭晓~',
}

export const LANTERN: DrawKind = {
  look: 'lantern',
  page: '/pages/grow/lanternFestival/LanternFestival',
  daily: false,
  shareType: 26,
  ticketCard: '/static/growth/new_modal.png',
  winners: getAnswerResultList,
  allWinnersPage: '/pages/grow/lanternFestival/AllPrizeReasult',
  linkFrom: 13,
  arrow: '/static/growth/yxiao.png',
  largePrizes: 3,
  notDrawnYet: '喝杯茶休息一下，大奖马上揭晓',
}
