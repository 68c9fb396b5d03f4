import type { Mark } from './marks'
import type { Purpose } from './types'

/** Where the outcome of a payment leads, by what was bought. */

interface Step {
  /** Said at once. */
  says?: string
  /** `open`: the target, in place of the page that paid. */
  then: 'open' | 'back' | 'stay'
  /** How long the words stand before the page changes, in ms. */
  after?: number
}
interface Paid extends Step {
  /** Set to 1 for the page that shows what was bought. */
  mark?: Mark
}
interface Unpaid extends Step {
  /** The page that says so. Without one the target opens, and `again` loads the paying page afresh. */
  url?: string
  /** That page lies on top of the one that paid, whose form is still filled in when the member is back. */
  over?: boolean
}
interface Ending {
  paid: Paid
  /** What Alipay does differently; it has said itself that it was paid. */
  alipay: Partial<Paid>
  /** What an order does differently that cost nothing. */
  free?: Partial<Paid>
  unpaid: Unpaid
}

export const RESULT_PAGE = '/pages/shoping/callResult/CallResult'

const opens: Paid = { says: '购买成功', then: 'open', after: 1500 }
const silent = { says: undefined }
const afresh: Unpaid = { says: '支付未完成', then: 'open' }
const classTicket: Ending = {
  paid: opens,
  alipay: silent,
  free: { says: '报名成功' },
  unpaid: { then: 'open', url: `${RESULT_PAGE}?state=false&offlineTicket=1`, over: true },
}

export const endings: Record<Purpose, Ending> = {
  course: { paid: { ...opens, mark: 'pay' }, alipay: silent, unpaid: afresh },
  newColumn: { paid: opens, alipay: silent, unpaid: { ...afresh, url: 'again' } },
  team: { paid: opens, alipay: silent, unpaid: { then: 'open', url: '/pages/team/callResult/CallResult?state=false' } },
  postTip: { paid: { then: 'stay', mark: 'trendPaySuccess' }, alipay: {}, unpaid: afresh },
  lessonTip: {
    paid: { then: 'stay', mark: 'mutualPaySuccess' },
    alipay: {},
    unpaid: { says: '支付未完成', then: 'stay' },
  },
  ticket: { paid: opens, alipay: silent, unpaid: { then: 'open', url: `${RESULT_PAGE}?state=false&trainTicket=1` } },
  lodging: { paid: opens, alipay: silent, unpaid: { then: 'open', url: `${RESULT_PAGE}?state=false` } },
  offlineClass: classTicket,
  retrainTicket: classTicket,
  exam: {
    paid: { then: 'back', mark: 'practicalClassPaySuccess' },
    alipay: { after: 1500 },
    free: { says: '购买成功', mark: undefined, after: 1500 },
    unpaid: { says: '支付失败', then: 'back', after: 1500 },
  },
  goods: { paid: opens, alipay: silent, free: { says: undefined, after: 0 }, unpaid: { then: 'open' } },
}

/** How it was paid, as far as the ending cares; coins count as free. */
export type Way = 'paid' | 'alipay' | 'free'
export const paidEnding = (purpose: Purpose, way: Way): Paid => ({ ...endings[purpose].paid, ...endings[purpose][way] })

/** Once something is paid, most pages give way to what was bought. */
export const givesWay = (purpose: Purpose) => endings[purpose].paid.then !== 'stay'
