import { INTRO_STATUS as STATUS } from '@/apis/records/tickets'

/** What the button of an intro does. The server decides the status; a code of the other page does nothing. */
type Step =
  { does: 'tell'; words: string; closed?: true } | { does: 'offerPhone' } | { does: 'signUp'; askForAssistant?: true }
export type Steps = Partial<Record<number, Step>>

const tell = (words: string): Step => ({ does: 'tell', words })
const closed: Step = { does: 'tell', words: '活动已关闭', closed: true }
const offerPhone: Step = { does: 'offerPhone' }
const signUp: Step = { does: 'signUp' }
const firstSignUp: Step = { does: 'signUp', askForAssistant: true }

export const PRESALE_STEPS: Steps = {
  [STATUS.PRESALE_CLOSED]: closed,
  [STATUS.ATTENDED]: tell('您已参与过该类型活动，如需复训请联系助教咨询'),
  [STATUS.DEPOSIT_PAID]: tell('您已支付过该活动订金，如需支付尾款，请联系助教咨询'),
  [STATUS.PRESALE_PAID]: tell('您已支付该活动预售，请等待报名开启或咨询助教'),
  [STATUS.PRESALE_NO_ASSISTANT]: offerPhone,
  [STATUS.NO_DEPOSIT_NEEDED]: tell('当前活动无需支付订金'),
  [STATUS.DEPOSIT]: firstSignUp,
  [STATUS.PRESALE]: firstSignUp,
  [STATUS.PRESALE_BALANCE]: signUp,
}

export const RUN_STEPS: Steps = {
  [STATUS.PRESALE_NO_ASSISTANT]: offerPhone,
  [STATUS.CLOSED]: closed,
  [STATUS.NOT_ELIGIBLE]: tell('您的身份不符合报名条件，请联系助教咨询报名'),
  [STATUS.RETRAIN_SOLD_OUT]: tell('复训门票已售罄'),
  [STATUS.TOO_FEW_CREDITS]: tell('学分不足，无法报名'),
  [STATUS.FULL_PRICE]: firstSignUp,
  [STATUS.BALANCE]: signUp,
  [STATUS.RETRAIN]: signUp,
  [STATUS.EXCHANGE]: signUp,
  [STATUS.NO_ASSISTANT]: offerPhone,
  [STATUS.SIGNED_UP]: tell('您已报名，无需重复操作'),
}

/** Links write "undefined" or "null" for a promoter that they lack. */
export const promoterIn = ({ promoteId }: Record<string, string>) => (Number(promoteId) > 0 ? promoteId : 0)
