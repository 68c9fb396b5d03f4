import { INTRO_STATUS } from '../../src/apis/records/tickets.ts'
import { OFFLINE_STRATEGY_ID } from '../../server/database/practice/strategies.ts'
import { profilePage } from '../support/routes.ts'

/** The introduction of an activity of the offline class. For the ids, see `OFFLINE_ACTIVITY_ID`. */
export const classIntroPage = (activityId: number, promoteId: number) =>
  profilePage(
    `offlineOpen/OfflineOpen?activityId=${activityId}&strategyId=${OFFLINE_STRATEGY_ID}&promoteId=${promoteId}`,
  )

/** The form to sign up for an activity. `payType` is one of `INTRO_STATUS`. */
export const classSignUpPage = (activityId: number, payType: number = INTRO_STATUS.BUY_TICKET) =>
  profilePage(
    `offlineSignUp/OfflineSignUp?payType=${payType}&activityId=${activityId}&strategyId=${OFFLINE_STRATEGY_ID}`,
  )

/** The older form to sign up for an activity, on which users retrain or exchange a voucher. */
export const retrainPage = (activityId: number) => profilePage(`ticketSignUp/TicketSignUp?activityId=${activityId}`)
/** The query parameter with which that form exchanges a voucher. */
export const EXCHANGE_VOUCHER = '&payType=6'

/** The page at the venue where students confirm that they have come. */
export const signInPage = (activityId: number) =>
  profilePage(`offlineSignIn/OfflineSignIn?activityId=${activityId}&activityType=1`)

/** The page on which the user adds a child to their ticket. */
export const childPage = (activityId: number) =>
  `/pages/practicalUser/addPassenger/AddPassenger?activityId=${activityId}&activiteType=1`
