/**
 * What happens when the user taps the button on the introduction of a class, or of an activity, which is one run of the
 * class.
 */

import { INTRO_STATUS } from '@/apis/records/classSignUp'

interface ShowNotice {
  type: 'showNotice'
  text: string
  /** Whether the home tab opens after the notice. */
  opensHome?: boolean
}

/** The user has no assistant, and can call customer service to get one. */
interface OfferPhone {
  type: 'offerPhone'
}
interface SignUp {
  type: 'signUp'
  /** If true, a dialog first asks the user whether they accept the assistant who has invited them. */
  asksAboutAssistant?: boolean
}
type IntroAction = ShowNotice | OfferPhone | SignUp

/**
 * The action for each `INTRO_STATUS` that the server can send. With any other status, a tap on the button does nothing.
 */
export type ActionsByStatus = Partial<Record<number, IntroAction>>

const createNotice = (text: string): IntroAction => ({ type: 'showNotice', text })
const closedNotice: IntroAction = { type: 'showNotice', text: '活动已关闭', opensHome: true }
const phoneOffer: IntroAction = { type: 'offerPhone' }
const signUp: IntroAction = { type: 'signUp' }
const signUpAfterQuestion: IntroAction = { type: 'signUp', asksAboutAssistant: true }

/**
 * The actions for a presale, in which users pay before the date of the next activity is fixed. They either pay a
 * deposit, which is a part of the price, or buy a voucher, which they later exchange for a ticket.
 */
export const PRESALE_ACTIONS: ActionsByStatus = {
  [INTRO_STATUS.PRESALE_CLOSED]: closedNotice,
  [INTRO_STATUS.ATTENDED]: createNotice('您已参与过该类型活动，如需复训请联系助教咨询'),
  [INTRO_STATUS.DEPOSIT_PAID]: createNotice('您已支付过该活动订金，如需支付尾款，请联系助教咨询'),
  [INTRO_STATUS.VOUCHER_BOUGHT]: createNotice('您已支付该活动预售，请等待报名开启或咨询助教'),
  [INTRO_STATUS.PRESALE_NO_ASSISTANT]: phoneOffer,
  [INTRO_STATUS.NO_DEPOSIT_NEEDED]: createNotice('当前活动无需支付订金'),
  [INTRO_STATUS.PAY_DEPOSIT]: signUpAfterQuestion,
  [INTRO_STATUS.BUY_VOUCHER]: signUpAfterQuestion,
  [INTRO_STATUS.PAY_VOUCHER_BALANCE]: signUp,
}

/** The actions for an activity. */
export const ACTIVITY_ACTIONS: ActionsByStatus = {
  [INTRO_STATUS.PRESALE_NO_ASSISTANT]: phoneOffer, // The server also sends this status for activities.
  [INTRO_STATUS.ACTIVITY_CLOSED]: closedNotice,
  [INTRO_STATUS.NOT_ELIGIBLE]: createNotice('您的身份不符合报名条件，请联系助教咨询报名'),
  [INTRO_STATUS.RETRAIN_SOLD_OUT]: createNotice('复训门票已售罄'),
  [INTRO_STATUS.TOO_FEW_CREDITS]: createNotice('学分不足，无法报名'),
  [INTRO_STATUS.BUY_TICKET]: signUpAfterQuestion,
  [INTRO_STATUS.PAY_TICKET_BALANCE]: signUp,
  [INTRO_STATUS.RETRAIN]: signUp,
  [INTRO_STATUS.EXCHANGE_VOUCHER]: signUp,
  [INTRO_STATUS.NO_ASSISTANT]: phoneOffer,
  [INTRO_STATUS.SIGNED_UP]: createNotice('您已报名，无需重复操作'),
}
