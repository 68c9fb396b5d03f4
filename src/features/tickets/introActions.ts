import { INTRO_STATUS as STATUS } from '@/apis/records/tickets'

/** What happens when the user taps the button on the introduction of a class. */

interface ShowNotice {
  type: 'showNotice'
  text: string
  /** The home tab opens after the notice. */
  isClassClosed?: boolean
}
/** The user has no assistant, and can call customer service to get one. */
interface OfferPhone {
  type: 'offerPhone'
}
interface SignUp {
  type: 'signUp'
  /** Before the sign-up page opens, a dialog asks the user whether they accept the assistant who has invited them. */
  asksAboutAssistant?: boolean
}
type IntroAction = ShowNotice | OfferPhone | SignUp

/** The action for each `INTRO_STATUS` that the server can send. With any other status, a tap on the button does nothing. */
export type ActionsByStatus = Partial<Record<number, IntroAction>>

const showNotice = (text: string): IntroAction => ({ type: 'showNotice', text })
const showClosed: IntroAction = { type: 'showNotice', text: '活动已关闭', isClassClosed: true }
const offerPhone: IntroAction = { type: 'offerPhone' }
const signUp: IntroAction = { type: 'signUp' }
const signUpWithAssistant: IntroAction = { type: 'signUp', asksAboutAssistant: true }

/** For a presale: users can pay for a class before the date of its next activity is fixed. */
export const PRESALE_ACTIONS: ActionsByStatus = {
  [STATUS.PRESALE_CLOSED]: showClosed,
  [STATUS.ATTENDED]: showNotice('您已参与过该类型活动，如需复训请联系助教咨询'),
  [STATUS.DEPOSIT_PAID]: showNotice('您已支付过该活动订金，如需支付尾款，请联系助教咨询'),
  [STATUS.VOUCHER_BOUGHT]: showNotice('您已支付该活动预售，请等待报名开启或咨询助教'),
  [STATUS.PRESALE_NO_ASSISTANT]: offerPhone,
  [STATUS.NO_DEPOSIT_NEEDED]: showNotice('当前活动无需支付订金'),
  [STATUS.PAY_DEPOSIT]: signUpWithAssistant,
  [STATUS.BUY_VOUCHER]: signUpWithAssistant,
  [STATUS.PAY_VOUCHER_BALANCE]: signUp,
}

/** For an activity, which is one of the times at which a class takes place. */
export const ACTIVITY_ACTIONS: ActionsByStatus = {
  [STATUS.PRESALE_NO_ASSISTANT]: offerPhone,
  [STATUS.ACTIVITY_CLOSED]: showClosed,
  [STATUS.NOT_ELIGIBLE]: showNotice('您的身份不符合报名条件，请联系助教咨询报名'),
  [STATUS.RETRAIN_SOLD_OUT]: showNotice('复训门票已售罄'),
  [STATUS.TOO_FEW_CREDITS]: showNotice('学分不足，无法报名'),
  [STATUS.BUY_TICKET]: signUpWithAssistant,
  [STATUS.PAY_TICKET_BALANCE]: signUp,
  [STATUS.RETRAIN]: signUp,
  [STATUS.EXCHANGE_VOUCHER]: signUp,
  [STATUS.NO_ASSISTANT]: offerPhone,
  [STATUS.SIGNED_UP]: showNotice('您已报名，无需重复操作'),
}
